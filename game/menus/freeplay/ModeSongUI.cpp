/*
 * Implements the song rows that ask something before a song or keep their own records about it. In
 * the rows that ask, StartSong first releases the song choice and may open a dialog, and
 * StartPlaySong takes the choice again before the song begins. The row of the singer test keeps
 * the base class's flow, but replaces price, progress and best score with values stored for the
 * singer.
 */
#include "game/menus/freeplay/ModeSongUI.h"

#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "game/data/GameRecords.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongOwnership.h"
#include "game/menus/freeplay/SelectGameNoteDirection.h"
#include "game/menus/freeplay/SelectTapAreaControlMode.h"
#include "game/menus/freeplay/SongServices.h"
#include "game/progress/SongUnlocking.h"

namespace rvx {

using namespace engine;

DESCRIBE(ShottingGameSongUI) { BASES(SongUI) }
DESCRIBE(TwoJivlerSongUI) { BASES(SongUI) }
DESCRIBE(GameLandscapeSongUI) { BASES(SongUI) }
DESCRIBE(CharacterTestSongUI) { BASES(SongUI) }
DESCRIBE(CharacterTestSongUIV2) { BASES(SongUI) }

// Rows that ask before they start a song. Until the player has answered, other songs can be chosen.

/// Hides the best score, because two players share the song.
void TwoJivlerSongUI::SetInfo(std::string number, SongRef newSong, int stars, int adsLeft, bool isFavourite,
                              bool unlocked, int adsToUnlock, Ref<ListSongController> list)
{
    // The base fills the row first, so the hiding below has the last word on the score.
    SongUI::SetInfo(std::move(number), newSong, stars, adsLeft, isFavourite, unlocked, adsToUnlock, list);
    if (highScore)
        highScore->GetObject().SetActive(false);
}

void TwoJivlerSongUI::StartSong()
{
    UnlockSongChoice();
    if (ITwoPlayerChoice::current)
        ITwoPlayerChoice::current->Show(chosen.song, [row = Ref<TwoJivlerSongUI>(this)] {
            // The row may be destroyed while the dialog is open. The reference is then null, and
            // the answer is ignored.
            if (row)
                row->StartPlaySong();
        });
    else
        StartPlaySong();
}

void TwoJivlerSongUI::StartPlaySong()
{
    // Fails if another song has taken the choice in the meantime. Then nothing is started.
    if (LockSongChoice())
        BeginPlay("TwoJivlerFreePlay:PlaySong:");
}

/// Returns false for loop music and web games. They have no lanes, so the player has nothing to choose for them.
static bool HasLanes(const Song& song) { return song.gameType == SongGameType::RVX; }

void GameLandscapeSongUI::StartSong()
{
    UnlockSongChoice();
    const Song& song = *chosen.song;
    const bool usesFingers = Input::Get().UsesFingers();
    if (!usesFingers)
        ComingPlay::ins->tapAreaControlMode = 1; // keys need their lanes side by side
    // True if the player wants rising notes and the song has them, but they are still locked for
    // this mode. The dialog is then shown even to players with keys, who otherwise start at once.
    const bool mustOpenRising =
        SelectGameNoteDirection::IsUpwardWanted() && song.hasNoteUpMode && !song.IsNoteUpUnlocked(gameMode);
    if (SelectTapAreaControlMode::ins && HasLanes(song) && (usesFingers || mustOpenRising))
        return SelectTapAreaControlMode::ins->Show(this);
    StartPlaySong();
}

void GameLandscapeSongUI::StartPlaySong()
{
    if (!LockSongChoice())
        return;
    // The direction is read only now, because it may have been changed or unlocked in the dialog.
    // Notes that are still locked make the song fall.
    const bool isUpward = HasLanes(*chosen.song) && SelectGameNoteDirection::IsUpward(*chosen.song, gameMode);
    chosen.mode = isUpward ? GameMode::FreePlayNoteUpLandscape : GameMode::FreePlayLandscape;
    BeginPlay("FreePlayLandscape:PlaySong:");
}

// Songs of the singer test

void CharacterTestSongUI::SetInfo(std::string number, SongRef newSong, int stars, int, bool isFavourite, bool, int,
                                  Ref<ListSongController> list)
{
    // The caller's values for advertisements and unlocking are ignored, because they don't belong
    // to this singer. With a price of 3 and 1 advertisement watched, 2 are left.
    const int price = AdsNeededToUnlock(*newSong);
    const bool isOpen = IsSongOpenTo(testCharacter, *newSong);
    const int left =
        newSong->unlock ? 0 : price - PlayerDataPrefs::GetCharacterTestSongAdsUnlock(newSong->id, testCharacter);
    SongUI::SetInfo(std::move(number), newSong, stars, left, isFavourite, isOpen, price, list);
    // The singer's id is part of the key, so that two singers don't share a best score.
    if (highScore)
        highScore->RefreshInfo(gameMode, testCharacter + "_" + songID);
    if (favoriteStar)
        favoriteStar->GetObject().SetActive(false);
}

int CharacterTestSongUI::CountAdOf(const Choice& watched)
{
    const std::string& id = watched.song->id;
    // Counts the advertisement that has just ended. With 2 stored and 3 needed, the count becomes
    // 3, the song is unlocked, and 0 is returned.
    const int count = PlayerDataPrefs::GetCharacterTestSongAdsUnlock(id, testCharacter) + 1;
    PlayerDataPrefs::SetCharacterTestSongAdsUnlock(id, testCharacter, count);
    if (count >= watched.adsToUnlock) {
        PlayerDataPrefs::SetCharacterTestSongUnlocked(id, testCharacter, 1);
        GameRecords::setLastSongsUnlock(id);
        GameRecords::countTotalNumberSongUnlock();
    }
    return watched.adsToUnlock - count;
}

void CharacterTestSongUIV2::StartSong()
{
    ModeChoice::ins->SetDifficultyForNextPlay(Difficulty::hard);
    BeginPlay("CharacterTestV2FreePlay:PlaySong:");
}

} // namespace rvx
