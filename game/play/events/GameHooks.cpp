// Functions of AnimationTool that go beyond the stage: songs and screens, the player's progress, sounds,
// advertisements.
#include "engine/object/NamedCall.h"
#include "engine/object/World.h"
#include "game/ads/AdsManager.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/GameActivity.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/play/events/AnimationTool.h"
#include "game/play/events/HookTools.h"
#include "game/progress/GameActivityCenter.h"
#include "game/sound/AudioManager2.h"

namespace rvx {

using namespace engine;

void AnimationTool::NextLevel()
{
    // A running play handles the step to the next level itself. Only without one is the next level
    // worked out here, as the current id plus one.
    if (const Ref<GameController> play = PresentPlay())
        play->NextLevel();
    else if (SongRun::ins)
        SongRun::ins->GoToLevel(SongCatalog::ins->currentSongId + 1);
}

void AnimationTool::GoToHome()
{
    // Does nothing outside a play, because WithPlay then has nothing to call.
    WithPlay([](GameController& play) { play.GoToHome(); });
}

void AnimationTool::GoToLevel(int index)
{
    // Goes straight to SongRun even while a play is running, unlike NextLevel.
    if (SongRun::ins)
        SongRun::ins->GoToLevel(index);
}

void AnimationTool::GoToLevel(Text songId)
{
    if (SongRun::ins)
        SongRun::ins->GoToLevel(songId);
}

void AnimationTool::SetGameModeFreePlay()
{
    if (SongCatalog::ins)
        SongCatalog::ins->SetGameMode(GameMode::FreePlay);
}

void AnimationTool::UnlockWeekStoryMode(Text weekId)
{
    PlayerDataPrefs::SetWeekUnlocked(GameMode::StoryMode, weekId, 1);
}

void AnimationTool::UnlockWeekStoryModeNoteUp(Text weekId)
{
    PlayerDataPrefs::SetWeekUnlocked(GameMode::StoryModeNoteUp, weekId, 1);
}

void AnimationTool::ChangeListSongWeekStoryMode(Text weekAndSongs)
{
    // Free play and other modes keep their list, so a clip with this call can be shared between
    // modes.
    if (!ModeChoice::ins || !ModeChoice::ins->IsStoryMode())
        return;
    SongCatalog::ins->ChangeListSongWeek(weekAndSongs);
    // Set only after the list has been changed, so whoever reacts to the flag finds the new songs.
    SongCatalog::ins->needUpdateListSong = true;
}

void AnimationTool::FireActionEvent(AssetRef<ActionEvent> event)
{
    // An empty reference is dropped here, so no activity without an event gets into the queue of
    // the activity center.
    if (event)
        GameActivityCenter::Instance().PushActivity(std::make_shared<ActionEventActivity>(std::move(event)));
}

void AnimationTool::PlaySound(AudioClipRef clip) { AudioManager2::Instance().PlaySFX(std::move(clip), ""); }

void AnimationTool::PlayBGMusic(AudioClipRef clip)
{
    // An empty clip is a request for silence: it stops the music instead of being ignored.
    if (clip)
        AudioManager2::Instance().PlayBGMusic(std::move(clip), true);
    else
        StopBGMusic();
}

void AnimationTool::StopBGMusic() { AudioManager2::Instance().StopBGM(); }

void AnimationTool::ShowAds(bool isMain)
{
    if (AdsManager::ins)
        AdsManager::ins->ShowAdsAndLoading(isMain);
}

/// Finds the word game by the name of its class, because this folder can't include game/modes. Does nothing if the
/// scene has no word game.
void AnimationTool::ShowTextGameController(int value)
{
    // Class and function are given as text, so the compiler won't notice if either is renamed. The
    // call would then just stop having an effect.
    if (const ClassInfo* mode = FindClass("TextGameController"))
        if (const Ref<Component> controller = FindFirst(*mode))
            CallByName(controller->GetObject(), "Play", value);
}

} // namespace rvx
