// The steps from a row of the song list to the play.
#include "engine/app/Analytics.h"
#include "engine/base/Log.h"
#include "engine/motion/TransformTweens.h"
#include "engine/object/Time.h"
#include "engine/scene/Scenes.h"
#include "game/ads/AdsManager.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongEntry.h"
#include "game/levels/SongRun.h"
#include "game/menus/freeplay/ListSongController.h"
#include "game/menus/freeplay/SongUI.h"
#include "game/progress/BoostEffectState.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/loading/SceneLoading.h"

namespace rvx {

using namespace engine;

/// Number of the scene in which a song is being started. A new scene has another number, so songs can always be started
/// there, whatever happened in the old one.
static int busyScene = -1;

bool SongUI::LockSongChoice()
{
    return std::exchange(busyScene, World::Get().SceneNumber()) != World::Get().SceneNumber();
}

void SongUI::UnlockSongChoice() { busyScene = -1; }

bool SongUI::Choose()
{
    if (!LockSongChoice())
        return false;
    chosen = {song, gameMode, song->GetCoinUnlockPrice(), totalNumAdsToUnlock};
    return true;
}

void SongUI::ReturnToList()
{
    UnlockSongChoice();
    SceneLoading::Instance()->EndLoading();
    AudioManager2::Instance().ResumeDefaultBGM();
}

/// Returns the component that runs the row's routines. This is the list if it is active, because a row's own routines
/// end when the row scrolls out of view.
Ref<Component> SongUI::RoutineOwner()
{
    if (listSongController && listSongController->IsRunning())
        return listSongController;
    return this;
}

void SongUI::OnBtnPlayClick()
{
    onClickSong();
    Sequence(songNameTxt)
        .Append(Scale(songNameTxt, Vec3{1.5f, 0.2f, 0}, 0.2f).Ease(Ease::InOutBounce))
        .Append(Scale(songNameTxt, Vec3{1, 1, 1}, 0.2f).Ease(Ease::InOutBounce));
}

void SongUI::Play() { PlaySong(song); }

void SongUI::PlaySong(SongRef wanted)
{
    if (wanted->songType == SongType::ADS)
        return ListSongController::OpenAdsSongLink(*wanted);
    if (!Choose())
        return;
    chosen.song = std::move(wanted);
    ComingPlay::ins->timeStartLoadGame = float(Time::RealNow());
    Start(RoutineOwner(), PrepareSongRoutine(&SongUI::OnSongPrepared));
}

/// Downloads the song if needed, then calls `onPrepared`. If the song can't be downloaded, returns to the list.
Routine SongUI::PrepareSongRoutine(void (SongUI::*onPrepared)())
{
    const SongRef wanted = chosen.song;
    if (wanted->isIncludeInBuild) {
        (this->*onPrepared)();
        co_return;
    }
    SceneLoading::Instance()->StartLoading();
    co_await Seconds(0.5f);

    // An advertisement makes the download seem shorter.
    auto fetch = std::make_shared<SongFetch>();
    if (GameConfig::IS_SHOW_ADS_WHEN_DOWNLOAD_SONG >= 1 && !wanted->HasCachedAsset()) {
        fetch->isAdOver = false;
        AdsManager::ShowBefore(true, {RoutineOwner(), [fetch] { fetch->isAdOver = true; }});
    }
    co_await FetchSong(wanted, fetch);
    if (!fetch->isThere) {
        ReturnToList();
        co_return;
    }
    (this->*onPrepared)();
    if (EndLoadingAfterPrepare())
        SceneLoading::Instance()->EndLoading();
}

void SongUI::OnSongPrepared()
{
    DebugLog::Log("Time CheckAndDownloadMapData : {}", float(Time::RealNow()) - ComingPlay::ins->timeStartLoadGame);
    PlayLoadedSong();
}

void SongUI::PlayLoadedSong()
{
    if (!chosen.song) {
        LogError("Song :: {} undefined!!!", songID);
        return ReturnToList();
    }
    ModeChoice::ins->RestoreDifficulty(); // on a result screen, it may still be the difficulty of the last song
    StartSong();
}

void SongUI::StartSong() { BeginPlay("FreePlay:PlaySong:"); }

/// Stores the order of the list, in which the songs then follow one another. On a result screen the row has no list, so
/// the order of the mode applies.
void SongUI::StoreSongOrder()
{
    std::vector<std::string>& inTurn = ComingPlay::ins->songsInTurn;
    inTurn.clear();
    if (listSongController)
        for (const SongRef& listed : listSongController->listSongs)
            inTurn.push_back(listed->id);
}

void SongUI::BeginPlay(std::string_view eventName)
{
    StoreSongOrder();
    if (selectMode)
        ModeChoice::ins->SetDifficultyForNextPlay(selectMode->currentDifficultMode);
    SongRun::ins->StartGame(chosen.mode, chosen.song->id, false);
    if (listSongController) // result screens show no boosts
        BoostEffectState::TakeChosen();
    AudioManager2::Instance().StopBGM();
    AudioManager2::Instance().PlaySFX("confirmMenu");
    SceneLoading::Instance()->StartLoading();
    Start(RoutineOwner(), GoToPlay(RoutineOwner(), [this] { LoadGameScene(); }));
    Analytics::Design(std::string(eventName) + chosen.song->id);
}

void SongUI::LoadGameScene() { Start(RoutineOwner(), LoadSceneRoutine()); }

Routine SongUI::LoadSceneRoutine()
{
    co_await LoadPlayScene();
    if (!SceneExists(SongRun::ins->GetSceneGameName()))
        ReturnToList();
}

} // namespace rvx
