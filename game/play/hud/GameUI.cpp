#include "game/play/hud/GameUI.h"

#include "engine/object/Describe.h"
#include "engine/video/VideoPlayer.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "game/ads/AdsManager.h"
#include "game/content/characters/AutoPlaySkill.h"
#include "game/core/IFpsCounter.h"
#include "game/core/SetShown.h"
#include "game/core/TextUtil.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/SettingController.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/Scores.h"
#include "game/levels/SongCatalog.h"
#include "game/play/GameController.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/hud/HealthBarAnimation.h"
#include "game/play/hud/MusicTimeBar.h"
#include "game/play/music/MusicController.h"
#include "game/progress/LuckyItems.h"
#include "game/stage/MapData.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(GameUI)
{
    FIELDS(gStartGameCountDown, listCountDown, gReplayScreen, gReplayAutoScreen, textInfo, gButtonSkip)
    FIELDS(textScore, textOthers, textSong)
    FIELDS(gButtonSkipTutorial, listStartGame, gGameResult, gGameOver, gWeekClear, buttonPause, introData, hudContainer)
    CALLABLE(ShowAdsRewardToRevival, ShowResultScreen, OnPauseButtonClick, OnPauseScreenPlayButtonClick)
    CALLABLE(OnPauseScreenExitButtonClick, OnBtnReplayClick, OnBtnHomeClick)
}

void GameUI::OnStarted()
{
    const SongRef song = SongCatalog::ins ? SongCatalog::ins->GetCurrentSong() : nullptr;
    const bool isStory = ModeChoice::ins && ModeChoice::ins->gameMode == GameMode::StoryMode;
    SetShown(gButtonSkipTutorial, isStory && song && song->id == Song::TutorialId);
    if (PlayerDataPrefs::isFirstRunTutorial)
        SetShown(buttonPause, false);
}

// The line of figures. It changes with every hit, so it is put together in place.

void GameUI::UpdateScoreInfo()
{
    Ref<GameController> play = GameController::THIS;
    const SongRef song = SongCatalog::ins->GetCurrentSong();
    if (!textInfo || !play || !song)
        return;
    const bool isLying = ModeChoice::ins->gameMode == GameMode::FreePlayLandscape;
    const std::string score = TextUtil::FormatScore(double(Scores::ins->currentScore) + play->score);
    const std::string accuracy = TextUtil::InLanguage(Text(play->GetAccuracy()));
    const std::string speed = TextUtil::InLanguage(Format("{0:0.#}", play->GetSpeedRate()));
    const std::string singer = Translated(song->singer);
    const FormatArgument values[] = {score, play->missCount,       accuracy, singer, song->songName,
                                     speed, isLying ? " | " : "\n"};
    const bool playsItself =
        AutoPlaySkill::TRIGGERED_AUTO_PLAY && !ComingPlay::ins->isBotPlay && !ModeChoice::ins->IsPracticeMode();
    ShowInfo(InfoPattern(), values, playsItself ? "<color=#00ff00>AUTO PLAY</color>\n" : "");
}

const char* GameUI::InfoPattern() const
{
    if (ComingPlay::ins->isBotPlay)
        return "BOT PLAY\n{3} | {4} | Speed:x{5:0.#}";
    if (ModeChoice::ins->IsPracticeMode())
        return "PRACTICE MODE\n{3} | {4} | Speed:x{5:0.#}";
    if (Scores::ins->currentScore > 0) // of the week's songs before this one
        return "{3} | {4} | Speed:x{5:0.#}{6}Total:{0} | Misses:{1} | Accuracy:{2}%";
    return "{3} | {4} | Speed:x{5:0.#}{6}Score:{0} | Misses:{1} | Accuracy:{2}%";
}

/// For the figures, beside the lanes of an upright play.
bool GameUI::HasRoomBeside()
{
    return Screen::Width() < Screen::Height() && Camera::ShownBeside().x > 0.36f * float(Screen::Width());
}

static constexpr std::string_view Between = " | ";

void GameUI::ShowInfo(const char* english, std::span<const FormatArgument> arguments, std::string_view before)
{
    const std::string& translated = Pattern(english);
    FormatListInto(infoLine, translated, arguments);
    if (infoLine == translated)
        FormatListInto(infoLine, english, arguments);
    infoLine.insert(0, before);
    isWide = HasRoomBeside();
    textInfo->SetText(isWide ? std::string_view() : infoLine);
    std::string_view song = isWide ? infoLine : std::string_view(), others;
    if (isWide && std::string_view(english).find("{0}") != std::string_view::npos) {
        others = song.substr(std::min(song.rfind('\n'), song.size())); // the figures; the score comes first
        song.remove_suffix(others.size());
        others.remove_prefix(std::min(others.find(Between) + Between.size(), others.size()));
    }
    ShowInLines(*textSong, song);
    ShowInLines(*textOthers, others);
    FormatListInto(facts, others.empty() ? "" : "{0}", arguments);
    textScore->SetText(facts);
}

void GameUI::ShowInLines(TextElement& text, std::string_view line)
{
    facts = line;
    for (size_t at = 0; (at = facts.find(Between, at)) != std::string::npos;)
        facts.replace(at, Between.size(), "\n");
    text.SetText(facts);
}

const std::string& GameUI::Pattern(const char* english)
{
    const int language = SettingController::CurrentLanguage;
    if (patternText != english || patternLanguage != language) {
        pattern = Translated(english);
        patternText = english;
        patternLanguage = language;
    }
    return pattern;
}

// What the player wants to see

void GameUI::RefreshHudVisibility()
{
    for (const ObjectRef& object : listStartGame) {
        if (!object)
            continue;
        bool isShown = !object->Get<MusicTimeBar>() || SettingController::IsShowSongLengthStatus();
        if (object->Get<HealthBar>() || object->Get<HealthBarAnimation>())
            isShown = isShown && SettingController::IsShowHUD;
        object->SetActive(isShown);
    }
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
    if (!GameController::THIS || !GameController::THIS->musicController)
        return;
    UpdateScoreInfo(); // maybe in another language
    if (Ref<MusicPlayer> music = GameController::THIS->musicController->musicPlayer) {
        music->SetVolume(true, 1);
        music->SetVolume(false, 1);
    }
}

// What a stage shows before the song and after it has the screen for itself

/// They lie above all that talks, and so do the stars.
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
    if (play.isGameStarted) // before it they are still being made
        ShowNotes(play, false);
}

void GameUI::StartAnimation()
{
    SetShown(gButtonSkip, true);
    HideStartGame();
    HideNotes();
    GameController& play = *GameController::THIS;
    if (play.mapData && play.mapData->videoPlayer)
        play.mapData->videoPlayer->GetTransform().SetPosition({999, 999, 999});
}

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
        if (!area || area->IsActive())
            continue;
        const Vec3 place = area->transform.LocalPosition();
        area->transform.SetLocalPosition({place.x, area == play.tTapArea2 ? 10.0f : -10.0f, place.z});
        area->SetActive(true);
    }
    play.UpdateTapAreaPosition(0.5f);
}

void GameUI::HideSkipButton() { SetShown(gButtonSkip, false); }
void GameUI::HideTutorialSkipButton() { SetShown(gButtonSkipTutorial, false); }

} // namespace rvx
