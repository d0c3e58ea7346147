/// Two play one song against each other. At an upright screen they sit face to face: at the lower edge notes fall, at
/// the upper one they rise. Before a lying one they sit side by side, and whatever is called the upper player's is on
/// the right. Each has one singer's part. Nobody can lose before the end; then the scores decide.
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

    // The upper half, or the right one. It has the same lanes, in the same order
    Objects defaulBoxPos2;
    ObjectRef boxsContainer2;
    ObjectRef bottom2Transform; ///< where its notes leave
    engine::Vec3 bottom2Position;
    engine::Vec3 boxsContainer2Position;
    engine::Ref<engine::SpriteMask> spriteMask; ///< only here are its notes seen, and no others
    engine::Ref<engine::Camera> mapCamera2;     ///< shows the upper player the same stage, upright for him
    ObjectRef lanes, lanes2;                    ///< their pictures. Face to face the first ones serve both
    Objects onlyOpposite, onlyBeside;           ///< what is there while they sit so
    engine::Ref<HealthBar> otherBar;            ///< of the other way to sit; so is the pause
    ObjectRef otherPause;

    std::shared_ptr<TwoPlayerMatchResult> matchResult; ///< once the song is loaded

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
    bool HasSingersBesideLanes() override { return false; } ///< a half has no room for a near stage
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

    // Fingers
    PressedLane GetPressedLane(engine::Vec3 position) override;
    bool IsPressLine(float, float) override { return true; }
    bool CanSlideToNote() override { return false; }
    bool IsTouchBlocked(const Colliders& colliders, engine::Vec3 position) override;
    bool IsForFinger(NoteRef note, const PressedLane& pressed) override;
    bool IsTouchNearBox(const PressedLane& pressed, NoteRef note, bool isLong, bool forRelease) override;
    void HandleEmptyPress(const PressedLane& pressed, const Objects& touchedNotes, bool isSlide) override;
    void StartLoopTouchAnim(int lane, bool isUpper) override;
    void StopLoopTouchAnime(int lane, bool isUpper) override;

    // What follows from hits and misses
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
    void SitDown();
    void MoveApart(float distance);
    std::shared_ptr<TwoPlayerMatchResult> NewMatch() const;
    IPlayerScoreCounter& PlayerOf(bool isUpper) const;
    void CountMiss(int lane, bool isUpper);
    void ShowMatch();
    void UpdateMatchBar();
    void ShowJudgement(const BoxBase& note, JudgementKind state, int combo);
    bool HasPassedBoxOnSide(bool isUpper);
    void CountForFirstPlayer();
    /// Who plays a half: the first player sings the player's part.
    static bool IsSecondPlayers(bool isUpper);

    bool wereSideBySide = false; ///< as the field lies
    float apart = 0;             ///< from the middle of the screen to that of their lanes
};

} // namespace rvx
