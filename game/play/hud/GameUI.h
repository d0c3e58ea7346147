/// The display of a play, such as the health bar, the score and the countdown. Also opens the screens for pause,
/// revival, game over and result.
#pragma once

#include "engine/base/Numbers.h"
#include "engine/motion/Animator.h"
#include "engine/object/Routine.h"
#include "engine/ui/Label.h"
#include "game/chart/Song.h"
#include "game/stage/IntroData.h"

#include <map>
#include <string>
#include <vector>

namespace rvx {

class GameController;

class GameUI : public engine::Component {
public:
    using ObjectRef = engine::Ref<engine::Object>;

    void Describe(engine::Describer&);

    ObjectRef hudContainer;                    ///< zoomed by events of the song
    std::vector<ObjectRef> listStartGame;      ///< visible during the song: health bar, time bar ...
    engine::Ref<engine::TextElement> textInfo; ///< song and score in one text
    /// The contents of textInfo in separate texts, used if there is room.
    engine::Ref<engine::TextElement> textScore, textOthers, textSong;
    bool tellsSinger = true, tellsMisses = true;
    std::vector<ObjectRef> beyondLine; ///< objects that move closer to the edge of the screen while textInfo is empty
    ObjectRef buttonPause;
    ObjectRef gButtonSkip; ///< skips the animations before and after the song
    /// Both skip the lesson. With keys, only the one in the pause menu can be reached, because keys play the lanes.
    ObjectRef gButtonSkipTutorial, skipLessonInPause;
    ObjectRef gReplayScreen; ///< offers a revival
    /// Offers a revival too, but starts an advertisement if the player doesn't answer.
    ObjectRef gReplayAutoScreen;
    ObjectRef gGameOver, gGameResult, gWeekClear;

    void OnCreated() override { RefreshHudVisibility(); }
    void OnStarted() override;

    /// Updates the texts about singer, song and speed. If the play has a score, also those about score, misses and
    /// accuracy. See ScoreInfo.cpp.
    void UpdateScoreInfo();
    /// Called after the settings were closed.
    void ApplySetting();

    // Animations of the stage before and after the song
    void StartAnimation();
    void EndAnimation();
    /// Hides the notes and the tap areas.
    void HideNotes();
    void ShowNotesAgain();
    void HideSkipButton();
    void OfferToSkipLesson(); ///< only in the story

    // The countdown: StartCount.cpp

    ObjectRef gStartGameCountDown;        ///< the default countdown, for stages without one
    std::vector<ObjectRef> listCountDown; ///< its pictures: go, set, ready
    engine::Ref<IntroData> introData;     ///< the countdown in use
    engine::RoutineRef countDownRoutine;
    /// The argument is the time until the music starts, in seconds. If it is 0, each step takes one beat.
    void StartGameCount(float untilMusic = 0);
    void StopGameCount();

    // Other screens: GameScreens.cpp

    void OnPauseButtonClick(ObjectRef panel);
    void OnPauseScreenPlayButtonClick(ObjectRef panel);
    void OnPauseScreenExitButtonClick();
    void OnPaused(bool isPaused) override;
    void OnFrame() override;
    /// Returns true if the player can't see the play, because of another program or an advertisement.
    bool IsHidden() const;

    void ShowReplayScreen();
    void ShowAdsRewardToRevival();
    /// Shows the revival offer again after its advertisement could not be shown, so that the player doesn't lose the
    /// song.
    void OfferRevivalAgain();
    /// Shows the game over screen, with the stage's own animation if it has one.
    void ShowGameOverScreen(engine::Ref<engine::Animator> animCustomGameOver);
    void OnBtnReplayClick();
    void OnBtnHomeClick();

    void ShowResultScreen();
    void ShowWeekClearScreen();

protected:
    virtual SongRef ShownSong() const;

private:
    void RefreshHudVisibility();
    void HideStartGame();

    static bool Counts();
    static bool HasRoomForParts();
    void TellInParts(bool inParts);
    void WriteAbout(const Song& song, float speed);
    void WriteFigures(const std::string& score, const GameController& play);
    void Tell(std::string& line, const char* english, const engine::FormatArgument& value);
    const std::string& Pattern(const char* english);

    engine::Ref<IntroData> TakeCountdown();
    engine::Ref<IntroData> DefaultCountdown();
    engine::Routine CountDown(float untilMusic);

    bool CanBePaused() const;
    void OnRevivalAdRewarded();
    void ShowNoAds();
    void LeaveGameOver(bool isReplay);
    engine::Routine ConfirmAndLeave(bool isReplay);

    bool isAway = false;    ///< the player is in another program
    bool hasPaused = false; ///< the play was paused since it is hidden
    engine::RoutineRef leaving;

    std::string about, figures, fact; ///< texts about the song and the score, and a single value
    bool isInParts = false;
    std::map<const char*, std::string> patterns; ///< translations by their English text
    int patternLanguage = -1;
};

} // namespace rvx
