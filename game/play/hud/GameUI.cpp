/*
 * Decides which parts of the display are visible at the start of a play, around the animations of
 * the stage and after a change of the settings. StartAnimation clears the display, the notes and
 * the tap areas, and EndAnimation brings them back. RefreshHudVisibility derives the visibility of
 * the objects in listStartGame from the settings, so it serves both EndAnimation and ApplySetting.
 * The functions that hide or show notes need an existing GameController::THIS, while ApplySetting
 * also works without a play.
 */
#include "game/play/hud/GameUI.h"

#include "engine/object/Describe.h"
#include "engine/video/VideoPlayer.h"
#include "game/ads/AdsManager.h"
#include "game/core/IFpsCounter.h"
#include "game/core/SetShown.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/SettingController.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/play/GameController.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/hud/HealthBarAnimation.h"
#include "game/play/hud/MusicTimeBar.h"
#include "game/play/music/MusicController.h"
#include "game/progress/LuckyItems.h"
#include "game/stage/MapData.h"

namespace rvx {

using namespace engine;

DESCRIBE(GameUI)
{
    FIELDS(gStartGameCountDown, listCountDown, gReplayScreen, gReplayAutoScreen, textInfo, gButtonSkip)
    FIELDS(textScore, textOthers, textSong, tellsSinger, tellsMisses, beyondLine)
    FIELDS(gButtonSkipTutorial, skipLessonInPause, listStartGame, gGameResult, gGameOver, gWeekClear, buttonPause,
           introData, hudContainer)
    CALLABLE(ShowAdsRewardToRevival, ShowResultScreen, OnPauseButtonClick, OnPauseScreenPlayButtonClick)
    CALLABLE(OnPauseScreenExitButtonClick, OnBtnReplayClick, OnBtnHomeClick)
}

void GameUI::OnStarted()
{
    OfferToSkipLesson();
    // While the button is hidden, CanBePaused returns false during the preparation, but still true
    // as soon as notes move.
    if (PlayerDataPrefs::isFirstRunTutorial)
        SetShown(buttonPause, false);
}

void GameUI::OfferToSkipLesson()
{
    // Both skip buttons need story mode and the tutorial song together. If the catalogue, the mode
    // or the song is missing, they are hidden.
    const SongRef song = SongCatalog::ins ? SongCatalog::ins->GetCurrentSong() : nullptr;
    const bool isStory = ModeChoice::ins && ModeChoice::ins->gameMode == GameMode::StoryMode;
    const bool isLesson = isStory && song && song->id == Song::TutorialId;
    SetShown(gButtonSkipTutorial, isLesson);
    SetShown(skipLessonInPause, isLesson);
}

// Visibility of the display, which the player can set

void GameUI::RefreshHudVisibility()
{
    for (const ObjectRef& object : listStartGame) {
        if (!object)
            continue;
        // The time bar depends on the setting for the song length, health displays depend on
        // IsShowHUD, and other objects are shown regardless. An object that is both would need
        // both settings.
        bool isShown = !object->Get<MusicTimeBar>() || SettingController::IsShowSongLengthStatus();
        if (object->Get<HealthBar>() || object->Get<HealthBarAnimation>())
            isShown = isShown && SettingController::IsShowHUD;
        object->SetActive(isShown);
    }
    // Runs after the loop, so this decides about textInfo even if it is also in listStartGame.
    // With two singers it stays hidden whatever the setting says.
    const bool isForTwo = GameController::THIS && GameController::THIS->isTwoJivlerMode;
    if (textInfo)
        textInfo->GetObject().SetActive(SettingController::IsShowHUD && !isForTwo);
}

void GameUI::HideStartGame()
{
    for (const ObjectRef& object : listStartGame)
        SetShown(object, false);
}

void GameUI::ApplySetting()
{
    RefreshHudVisibility();
    if (IFpsCounter::current)
        IFpsCounter::current->ShowFPS(SettingController::IsShowFPSStatus());
    // The counter above doesn't need a play, but the score and the music below do.
    if (!GameController::THIS || !GameController::THIS->musicController)
        return;
    UpdateScoreInfo(); // the language may have changed
    if (Ref<MusicPlayer> music = GameController::THIS->musicController->musicPlayer) {
        music->SetVolume(true, 1);
        music->SetVolume(false, 1);
    }
}

// Hidden parts of the display while the stage shows animations before or after the song

/// Shows or hides the notes and the lucky stars, which would otherwise cover dialogs.
static void ShowNotes(GameController& play, bool isShown)
{
    for (const bool isDownToUp : {false, true})
        SetShown(play.GetBoxsContainer(isDownToUp), isShown);
    SetShown(ILuckyItems::current.As<Component>(), isShown);
}

void GameUI::HideNotes()
{
    GameController& play = *GameController::THIS;
    SetShown(play.tTapArea, false);
    SetShown(play.tTapArea2, false);
    if (play.isGameStarted) // before that, the notes are still being created
        ShowNotes(play, false);
}

void GameUI::StartAnimation()
{
    SetShown(gButtonSkip, true);
    // players could confuse the two buttons, or skip a lesson that is already finished
    SetShown(gButtonSkipTutorial, false);
    HideStartGame();
    HideNotes();
    GameController& play = *GameController::THIS;
    // The video is moved far out of view and stays active. EndAnimation must put it back.
    if (play.mapData && play.mapData->videoPlayer)
        play.mapData->videoPlayer->GetTransform().SetPosition({999, 999, 999});
}

// Undoes StartAnimation, except that the button for skipping the lesson stays hidden.
void GameUI::EndAnimation()
{
    HideSkipButton();
    RefreshHudVisibility();
    ShowNotesAgain();
    GameController& play = *GameController::THIS;
    if (play.mapData && play.mapData->videoPlayer)
        play.mapData->ResetVideoPlayerPositionToDefault();
    if (AdsManager::ins)
        AdsManager::ins->hideBannerView(false);
}

void GameUI::ShowNotesAgain()
{
    GameController& play = *GameController::THIS;
    ShowNotes(play, true);
    for (const ObjectRef& area : {play.tTapArea, play.tTapArea2}) {
        // An area that is still active keeps its place, so a repeated call doesn't make it jump.
        if (!area || area->IsActive())
            continue;
        const Vec3 place = area->transform.LocalPosition();
        // Changes just the height: an area at (2, -3, 0) starts again from (2, -10, 0), the second
        // area from (2, 10, 0). UpdateTapAreaPosition is called afterwards, because it has to
        // follow these start places.
        area->transform.SetLocalPosition({place.x, area == play.tTapArea2 ? 10.0f : -10.0f, place.z});
        area->SetActive(true);
    }
    play.UpdateTapAreaPosition(0.5f);
}

void GameUI::HideSkipButton() { SetShown(gButtonSkip, false); }

} // namespace rvx
