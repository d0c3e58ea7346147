/// A play on a lying screen: the player's lanes and the opponent's side by side. One of four ways to control it, chosen
/// before the song, decides where the lanes are and how a finger finds its own.
///
/// | ComingPlay::tapAreaControlMode | |
/// |---|---|
/// | 1, 2 | fingers on the lanes themselves |
/// | 3 | the whole screen in four bands |
/// | 4 | four buttons |
#pragma once

#include "game/play/GameController.h"

namespace rvx {

class LandscapeGameController : public GameController {
public:
    void Describe(engine::Describer&);

    // Where notes begin, by way of control. Those in use are `defaulBoxPos` and `defaultBoxPos2`.
    Objects defaultBoxPos1_control1, defaultBoxPos1_control2, defaultBoxPos1_control3, defaultBoxPos1_control4;
    Objects defaultBoxPos2; ///< of the opponent
    Objects defaultBoxPos2_control1, defaultBoxPos2_control2, defaultBoxPos2_control3, defaultBoxPos2_control4;
    ObjectRef tapAreaControl3, tapAreaControl4; ///< shown in these ways of control
    ObjectRef buttonLeftControl4, buttonDownControl4, buttonRightControl4, buttonUpControl4;

    float laneButtonHalfWidth = 0.74f;
    float laneTouchHalfWidth = 0.79f;
    float halfScreenWidth = 0; ///< of what the camera sees

    // Lanes and touches
    const Objects& GetDefaultBoxPos(bool isDownToUp, bool isOpponent) override;
    int GetLanePress(float x, bool isOpponent) override;
    bool IsTouchBlocked(const Colliders& colliders, engine::Vec3 position) override;
    bool IsPressLine(float, float y) override;
    engine::Vec3 GetPressPoint(int lane, bool isOpponent) override;
    PressedLane GetPressedLane(engine::Vec3 position) override;
    bool CanSlideToNote() override { return false; }

    // Tap areas
    engine::Routine LoadNoteTheme() override;
    void ChangeTapArea(ObjectRef tapAreaTemplate) override;
    void SetTapAreaTransparent() override;
    bool UsesSecondTapArea() override { return true; }
    float CalculateTapAreaPositionY() override;
    void UpdateTapAreaPosition(float duration) override;

    // What a touch looks like: only the player's tap area answers
    void PlayTouchAnim(int lane, bool isDownToUp) override;
    void PlayTouchAnimMiss(int lane, bool isDownToUp) override;
    void StartLoopTouchAnim(int lane, bool isDownToUp) override;
    void StopLoopTouchAnime(int lane, bool isDownToUp) override;
    void StartLoopTouchEffect(int lane, bool isDownToUp) override;
    void StopLoopTouchEffect(int lane, bool isDownToUp) override;
    engine::Ref<TextScoreBonusEffect> SpawnTextScoreBonusEffect(engine::Ref<TextScoreBonusEffect> source) override;

    // The wide screen: LandscapeStage.cpp
    void FitCameras() override;
    void OnCameraSizeChanged(float oldSize, float newSize) override;
    void SetUpMapLayers() override;
    void FocusCharacter(CharacterRef character) override;
    engine::Routine PlayIntroZoom() override;

    // The banner keeps out of the way: LandscapeStage.cpp
    void OnStartAnimationsFinished() override;
    void ResumeGame() override;
    void Revival(bool half) override;
    void ShowGameOver() override;
    void OnSceneDestroyed() override;
    void GoToResultScreen(PlayResult result) override;

private:
    void SelectControlLayout();
    void FindButtons();
    void SpreadLanes();
    void AlignTapAreas();
    void PlaceButtonPanel();
    void MoveButton(int lane, float depth);
    engine::Ref<engine::Object> ButtonOf(int lane) const;

    static bool IsBannerAllowedInLandscape();
    static void ApplyLandscapeBannerRule();
    void KeepThingsAboveTapArea();
    void PlaceWords();
    engine::Routine GoToResultRoutine(PlayResult result);

    std::array<float, LaneCount> buttonX{};
    Objects words;       ///< where those of the song stand
    float wordsLift = 0; ///< because of a banner
};

} // namespace rvx
