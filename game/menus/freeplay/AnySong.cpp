// The button of the song list that plays a random song.
#include "engine/base/Numbers.h"
#include "engine/base/Random.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/SongOwnership.h"
#include "game/menus/freeplay/ListSongController.h"
#include "game/progress/Purchases.h"
#include "game/progress/SongUnlocking.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/dialogs/ToastManager.h"

#include <algorithm>

namespace rvx {

using namespace engine;

// The pointer leads into `songs`, so it is valid only while that list stays unchanged. It is null
// for an empty list.
static const SongRef* AnyOf(const ListSongController::Songs& songs)
{
    return songs.empty() ? nullptr : &songs[size_t(SharedRandom().Int(0, int(songs.size())))];
}

/// Returns false for promoted songs, which only open a link, for the hint row, and for loop music.
static bool CanBePlayed(const Song& song)
{
    return song.songType != SongType::ADS && song.id != ListSongController::NoticeId &&
           song.gameType != SongGameType::TUVO;
}

// Tries three things in turn: a random song that is open, an offer to buy one, and at last a
// random row of the list.
void ListSongController::OnClickPlayRandomSong()
{
    Songs open;
    // A price of -1 counts as open without asking `IsSongOpen`.
    for (const SongRef& song : listSongs)
        if (CanBePlayed(*song) && (song->NumCoinUnlockRuntime == -1 || IsSongOpen(gameMode, *song)))
            open.push_back(song);
    if (const SongRef* any = AnyOf(open))
        return StartHidden(*any);

    auto isAffordable = [](const SongRef& song) {
        return CanBePlayed(*song) && song->NumCoinUnlockRuntime <= PlayerDataPrefs::GetPlayerCoin();
    };
    // Takes the first match in the order of the list, not the cheapest. With 50 coins and prices
    // of 80, 40 and 30, the song for 40 is offered.
    if (auto found = std::ranges::find_if(listSongs, isAffordable); found != listSongs.end()) {
        const SongRef offered = *found;
        return CommonPopup::ins()->Ask(
            offered->songName,
            Format(Translated("None of these songs is open yet. Buy this one for {0} coins?"),
                   offered->NumCoinUnlockRuntime),
            this, [this, offered] { BuyAndStart(offered); });
    }
    // Draws from the whole list, now with promoted songs, whose link is opened. An empty list
    // gives null, and nothing happens.
    const SongRef* any = AnyOf(listSongs);
    if (any && (*any)->songType == SongType::ADS)
        OpenAdsSongLink(**any);
    else if (any)
        TellPlayer("Not enough coin!");
}

void ListSongController::BuyAndStart(const SongRef& wanted)
{
    // The price and the open state are read when the player agrees, not when the question is
    // asked.
    if (!BuyForCoins(wanted->NumCoinUnlockRuntime, IsSongOpen(gameMode, *wanted), [&] {
            UnlockSong(gameMode, *wanted);
            TellPlayer("Unlocked successfully");
        }))
        return;
    reload(); // shows it as bought, because the player may cancel the download that follows
    StartHidden(wanted);
}

void ListSongController::StartHidden(SongRef song)
{
    // One row scaled to zero is created at the first use and kept, so a song can be played through
    // a `SongUI` that isn't visible.
    if (!hiddenPlaySongUI) {
        hiddenPlaySongUI = Instantiate(songPrefab);
        hiddenPlaySongUI->GetTransform().SetLocalScale({0, 0, 0});
    }
    // Set each time, because the mode may have changed since the row was created.
    hiddenPlaySongUI->gameMode = gameMode;
    hiddenPlaySongUI->SetInfo("", std::move(song), 0, 0, false, true, 0, this);
    if (hiddenPlaySongUI->selectMode)
        hiddenPlaySongUI->selectMode->ShowChosen();
    hiddenPlaySongUI->Play();
    onSongSelected();
}

} // namespace rvx
