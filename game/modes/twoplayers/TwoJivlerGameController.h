/// Two players play a song against each other, each for one singer. At an upright screen they sit face to face: notes
/// fall to the lower player and rise to the upper one. At a wide screen they sit side by side, and "upper" means the
/// right player. Nobody can lose before the end of the song, when the scores decide.
#pragma once

#include "game/play/GameController.h"

namespace engine {
class SpriteMask;
}

namespace rvx {

class IPlayerScoreCounter;
class TwoPlayerMatchResult;

class TwoJivlerGameController : public GameController {
public:
    void Describe(engine::Describer&);

    // The upper or right half. It has the same lanes as the other one, in the same order
    Objects defaulBoxPos2;
    ObjectRef boxsContainer2;
    ObjectRef bottom2Transform; ///< where the notes of this half disappear
    engine::Vec3 bottom2Position;
    engine::Vec3 boxsContainer2Position;
    engine::Ref<engine::SpriteMask> spriteMask; ///< rising notes are only visible inside it, others outside
    /// Shows the same stage to the second player, turned if they sit face to face.
    engine::Ref<engine::Camera> mapCamera2;
    /// Pictures of the lanes; face to face, both players use the first ones.
    ObjectRef lanes, lanes2;
    Objects onlyOpposite, onlyBeside; ///< visible only while the players sit face to face, or side by side
    engine::Ref<HealthBar> otherBar;  ///< the bar for the other way to sit; the same holds for otherPause
    ObjectRef otherPause;

    std::shared_ptr<TwoPlayerMatchResult> matchResult; ///< null until the song is loaded

    void OnReplayButtonClicked();

    // Start
    MatchRecord CreateGameActivity(std::string songId, int week, std::string weekId, Difficulty difficulty) override;
    void OnLevelLoaded() override;
    void OnStartAnimationsFinished() override;
    void ResumeGame() override;
    engine::Routine LoadCustomHealthBar(MapRef) override;
    void SetUpTimeBar() override {}

    // The halves: Halves.cpp
    bool AreSideBySide() const;
    float FieldAspect(float screenAspect) override;
    void FitCameras() override;
    void OnCameraSizeChanged(float oldSize, float newSize) override;
    bool HasSingersBesideLanes() override { return false; } ///< a half of the screen has no room for them
    void OnLateFrame() override;
    float CalculateTapAreaPositionY() override;
    void LoadTapAreaPositionConfig() override;
    void UpdateTapAreaPosition(float duration) override;
    void ResetTapAreaRenderLayer() override;
    ObjectRef GetPerfectArea(bool isUpper) override { return isUpper ? tTapArea2 : tTapArea; }
    engine::Vec3 GetPerfectAreaPosition(bool isUpper) override
    {
        return isUpper ? tTapArea2Position : tTapAreaPosition;
    }
    ObjectRef GetBoxsContainer(bool isUpper) override { return isUpper ? boxsContainer2 : boxsContainer; }
    engine::Vec3 GetBoxesContainerPosition(bool isUpper) override;
    const Objects& GetDefaultBoxPos(bool isUpper, bool) override { return isUpper ? defaulBoxPos2 : defaulBoxPos; }
    void MoveNoteContainer() override;
    void ResetNoteState(bool destroy) override;
    bool isTriggerExitBottom1(NoteRef note) override;
    bool IsOpNoteSameWithPlayer() override { return true; }
    bool IsHasNoteDownToUp() override { return !AreSideBySide(); }
    bool DoNotesRise(bool isUpper) override { return isUpper && !AreSideBySide(); }
    bool IsBoxDownToUp(NoteRef note) override;

    // Touches
    PressedLane GetPressedLane(engine::Vec3 position) override;
    bool IsPressLine(float, float) override { return true; }
    bool CanSlideToNote() override { return false; }
    bool IsTouchBlocked(const Colliders& colliders, engine::Vec3 position) override;
    bool IsForFinger(NoteRef note, const PressedLane& pressed) override;
    bool IsTouchNearBox(const PressedLane& pressed, NoteRef note, bool isLong, bool forRelease) override;
    void HandleEmptyPress(const PressedLane& pressed, const Objects& touchedNotes, bool isSlide) override;
    void StartLoopTouchAnim(int lane, bool isUpper) override;
    void StopLoopTouchAnime(int lane, bool isUpper) override;

    // Effects of hits and misses
    void TruePressButton(bool isOpponent) override;
    void HandleTouchSuccessNote(NoteRef note) override;
    void HandleMissNote(NoteRef note) override;
    void TakeMissBack(NoteRef note) override;
    void MissPressButton(int lane, bool isUpper) override;
    void OnBoxReachedPerfectLine(NoteRef note) override;
    void CheckFocusCharacterChange(NoteRef note) override;

    // End
    void GoToResultScreen(PlayResult result) override;
    void RecordGameResult(PlayResult) override;

private:
    float LineDistance() const;
    void ArrangeHalves();
    void MoveApart(float distance);
    std::shared_ptr<TwoPlayerMatchResult> NewMatch() const;
    IPlayerScoreCounter& PlayerOf(bool isUpper) const;
    void CountMiss(int lane, bool isUpper);
    void ShowMatch();
    void UpdateMatchBar();
    void ShowJudgement(const BoxBase& note, JudgementKind state, int combo);
    bool HasPassedBoxOnSide(bool isUpper);
    void CountForFirstPlayer();
    /// Returns true if the second player of the match plays this half. The first player is the one who sings the
    /// player's part.
    static bool IsSecondPlayers(bool isUpper);

    bool wereSideBySide = false; ///< the way to sit for which the field is arranged
    float apart = 0;             ///< distance from the middle of the screen to the middle of each player's lanes
};

} // namespace rvx
