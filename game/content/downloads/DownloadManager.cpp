/*
 * Keeps a queue of items to download and works through it one at a time. Each entry carries a
 * function that loads the item and a list of functions to call at the end. OnFrame starts the
 * first entry when nothing is running, and DownloadFirst loads it, removes it, and then tells the
 * player, the callers and the watchers. The entry stays in the queue while it loads, so a repeated
 * request still finds it.
 */
#include "game/content/downloads/DownloadManager.h"

#include "engine/object/Describe.h"
#include "game/content/characters/CharacterFetching.h"
#include "game/content/songs/AssetDeliveryDownload.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/DebugLog.h"
#include "game/stage/PlayUnderWay.h"
#include "game/ui/dialogs/ToastManager.h"
#include "game/ui/loading/ScreenReady.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(DownloadManager) { RUNTIME(isDownloading) }

bool DownloadManager::IsQueued(const void* item) const
{
    return std::ranges::any_of(listItemDownloads, [item](const auto& each) { return each.item.get() == item; });
}

void DownloadManager::Add(ItemDownloadInfo info)
{
    // Items are equal if they are the same object. If two callers ask for one song, there is one
    // entry with two ends, and both are called in the order of the requests.
    const auto queued = std::ranges::find(listItemDownloads, info.item, &ItemDownloadInfo::item);
    if (queued == listItemDownloads.end())
        listItemDownloads.push_back(std::move(info));
    else
        queued->ends.push_back(std::move(info.ends.front()));
}

template<class T> static auto EndWith(T item, std::function<void(T)> onSuccess, std::function<void(T)> onFailure)
{
    // Copies the item and both callbacks, since this runs long after the caller has returned. A
    // callback that isn't set is skipped.
    return [=](bool isThere) {
        if (const auto& answer = isThere ? onSuccess : onFailure)
            answer(item);
    };
}

void DownloadManager::DownloadSong(SongRef song, OnItem<SongRef> onSuccess, OnItem<SongRef> onFailure)
{
    // isThere starts as false and only success sets it, so a failure needs no function of its own.
    auto load = [song](std::shared_ptr<bool> isThere) {
        auto succeed = [isThere] { *isThere = true; };
        return AssetDeliveryDownload::Instance().DownloadMap(song, true, succeed, {});
    };
    Add({song, song->songName, load, {EndWith(song, std::move(onSuccess), std::move(onFailure))}});
}

void DownloadManager::DownloadCharacter(Singer character, OnItem<Singer> onSuccess, OnItem<Singer> onFailure)
{
    auto load = [character, host = Ref<Component>(this)](std::shared_ptr<bool> isThere) {
        return FetchCharacter(character, host, isThere);
    };
    Add({character, character->Id(), load, {EndWith(character, std::move(onSuccess), std::move(onFailure))}});
}

void DownloadManager::Watch(Ref<Managed> listener, std::function<void()> look)
{
    itemEnded.Remove(listener);
    itemEnded.Add(listener, std::move(look));
}

void DownloadManager::OnFrame()
{
    // The order matters: with an empty queue, the flag isn't touched. Otherwise it is set here and
    // stays set until DownloadFirst has removed the entry.
    if (listItemDownloads.empty() || std::exchange(isDownloading, true))
        return;
    DebugLog::Log("START DOWNLOAD :: {}", listItemDownloads.front().name);
    Start(this, DownloadFirst());
}

/// Shows the message, but not before the end of a song, because it would cover the notes.
static Routine TellBehindSong(std::string text)
{
    if (IsPlayUnderWay()) {
        co_await Until([] { return !IsPlayUnderWay(); });
        co_await ScreenSeen();
    }
    ToastManager::Instance().showToast(text);
}

Routine DownloadManager::DownloadFirst()
{
    auto isThere = std::make_shared<bool>(false);
    // New entries may be added during this wait. They go to the back of the deque, which leaves
    // references to the first entry valid.
    co_await listItemDownloads.front().load(isThere);
    // The ends are moved out and the entry is removed before any of them is called, so a callback
    // can queue the same item again and no longer sees it as downloading.
    const std::vector<End> ends = std::move(listItemDownloads.front().ends);
    listItemDownloads.pop_front();
    isDownloading = false;
    const TextTranslator& texts = TextTranslator::Instance();
    // Runs as a routine of its own, so that the callbacks and the next download don't wait for the
    // end of a song.
    Start(this, TellBehindSong(*isThere ? texts.GetCurrentLanguageText("text_3005", "Downloaded successfully")
                                        : texts.GetCurrentLanguageText("text_3006", "Download failed")));
    for (const End& end : ends)
        end(*isThere);
    itemEnded();
}

} // namespace rvx
