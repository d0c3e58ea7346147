#include "game/content/downloads/DownloadManager.h"

#include "engine/object/Describe.h"
#include "game/content/songs/AssetDeliveryDownload.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/DebugLog.h"
#include "game/ui/dialogs/ToastManager.h"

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
    if (!IsQueued(info.item.get()))
        listItemDownloads.push_back(std::move(info));
}

template<class T> static auto EndWith(T item, std::function<void(T)> onSuccess, std::function<void(T)> onFailure)
{
    return [=](bool isThere) {
        if (const auto& answer = isThere ? onSuccess : onFailure)
            answer(item);
    };
}

void DownloadManager::DownloadSong(SongRef song, OnItem<SongRef> onSuccess, OnItem<SongRef> onFailure,
                                   OnProgress onProgress)
{
    auto load = [song, onProgress](std::shared_ptr<bool> isThere) {
        auto succeed = [isThere] { *isThere = true; };
        return AssetDeliveryDownload::Instance().DownloadMap(song, true, succeed, {}, onProgress);
    };
    Add({song, song->songName, load, EndWith(song, std::move(onSuccess), std::move(onFailure))});
}

static Routine LoadCharacter(DownloadManager::Singer character, Ref<Component> host, std::shared_ptr<bool> isThere)
{
    Routine load = character->LoadRoutine(host);
    while (load.Step()) {
        if (load.Current().As<LoadedAssetResult>())
            *isThere = true;
        co_yield load.Current();
    }
}

void DownloadManager::DownloadCharacter(Singer character, OnItem<Singer> onSuccess, OnItem<Singer> onFailure)
{
    auto load = [character, host = Ref<Component>(this)](std::shared_ptr<bool> isThere) {
        return LoadCharacter(character, host, isThere);
    };
    Add({character, character->Id(), load, EndWith(character, std::move(onSuccess), std::move(onFailure))});
}

void DownloadManager::OnFrame()
{
    if (listItemDownloads.empty() || std::exchange(isDownloading, true))
        return;
    DebugLog::Log("START DOWNLOAD :: {}", listItemDownloads.front().name);
    Start(this, Download(listItemDownloads.front()));
}

Routine DownloadManager::Download(ItemDownloadInfo info)
{
    auto isThere = std::make_shared<bool>(false);
    co_await info.load(isThere);
    listItemDownloads.pop_front();
    isDownloading = false;
    const TextTranslator& texts = TextTranslator::Instance();
    ToastManager::Instance().showToast(*isThere ? texts.GetCurrentLanguageText("text_3005", "Downloaded successfully")
                                                : texts.GetCurrentLanguageText("text_3006", "Download failed"));
    info.end(*isThere);
}

} // namespace rvx
