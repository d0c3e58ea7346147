/// What is drawn over a song besides notes and singers, and the screens that follow when it is paused, lost or won.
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
    std::vector<ObjectRef> listStartGame;      ///< there while notes fall: the health bar, the time bar
    engine::Ref<engine::TextElement> textInfo; ///< all of the song and the score in one
    engine::Ref<engine::TextElement> textScore, textOthers, textSong; ///< or its parts, where there is room
    bool tellsSinger = true, tellsMisses = true;
    std::vector<ObjectRef> beyondLine; ///< from the screen's edge: nearer to it where the line isn't there
    ObjectRef buttonPause;
    ObjectRef gButtonSkip;                            ///< passes over the stage's first animation
    ObjectRef gButtonSkipTutorial, skipLessonInPause; ///< keys press lanes, and reach only the second one
    ObjectRef gReplayScreen;                          ///< offers a revival
    ObjectRef gReplayAutoScreen;                      ///< the same with an advertisement that is ready
    ObjectRef gGameOver, gGameResult, gWeekClear;

    void OnCreated() override { RefreshHudVisibility(); }
    void OnStarted() override;

    /// Singer, song and speed; in a play that counts also score, misses and accuracy: ScoreInfo.cpp.
    void UpdateScoreInfo();
    /// After the settings were closed.
    void ApplySetting();

    // Around the stage's first animation
    void StartAnimation();
    void EndAnimation();
    /// With the places where they are pressed.
    void HideNotes();
    void ShowNotesAgain();
    void HideSkipButton();
    void OfferToSkipLesson(); ///< in the story's only

    // The countdown: StartCount.cpp

    ObjectRef gStartGameCountDown;        ///< of the set for stages that bring none
    std::vector<ObjectRef> listCountDown; ///< its pictures: go, set, ready
    engine::Ref<IntroData> introData;     ///< the set in use
    engine::RoutineRef countDownRoutine;
    void StartGameCount(float untilMusic = 0); ///< seconds; 0: a beat a step, whenever the music comes
    void StopGameCount();

    // Other screens: GameScreens.cpp

    void OnPauseButtonClick(ObjectRef panel);
    void OnPauseScreenPlayButtonClick(ObjectRef panel);
    void OnPauseScreenExitButtonClick();
    void OnPaused(bool isPaused) override;
    void OnFrame() override;
    /// From the player, who is in another program or behind an advertisement.
    bool IsHidden() const;

    void ShowReplayScreen();
    void ShowAdsRewardToRevival();
    /// The advertisement for it could not be shown. Nobody loses a song by that.
    void OfferRevivalAgain();
    /// With the stage's own animation, if it has one.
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

    bool isAway = false;    ///< the player, in another program
    bool hasPaused = false; ///< since the song is hidden from the player
    engine::RoutineRef leaving;

    std::string about, figures, fact; ///< of the song; of the score; one of either
    bool isInParts = false;
    std::map<const char*, std::string> patterns; ///< as they were translated last
    int patternLanguage = -1;
};

} // namespace rvx
