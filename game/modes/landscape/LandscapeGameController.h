/// The play in a wide window, where the lanes of the player and the opponent are side by side. Players choose one of
/// four control modes before the song. It decides where the lanes are, and which lane a touch plays:
///
/// | ComingPlay::tapAreaControlMode | Players touch |
/// |---|---|
/// | 1, 2 | the lanes themselves |
/// | 3 | one of four bands that cover the whole screen |
/// | 4 | one of four buttons |
#pragma once

#include "game/play/GameController.h"

namespace rvx {

class LandscapeGameController : public GameController {
public:
    void Describe(engine::Describer&);

    // Start positions of the notes for each control mode. Those of the current mode are `defaulBoxPos` and
    // `defaultBoxPos2`.
    Objects defaultBoxPos1_control1, defaultBoxPos1_control2, defaultBoxPos1_control3, defaultBoxPos1_control4;
    Objects defaultBoxPos2; ///< of the opponent
    Objects defaultBoxPos2_control1, defaultBoxPos2_control2, defaultBoxPos2_control3, defaultBoxPos2_control4;
    ObjectRef tapAreaControl3, tapAreaControl4; ///< visible only in these control modes
    ObjectRef buttonLeftControl4, buttonDownControl4, buttonRightControl4, buttonUpControl4;

    float laneButtonHalfWidth = 0.74f;
    float laneTouchHalfWidth = 0.79f;
    float halfScreenWidth = 0; ///< half the width that the camera shows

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

    // Touch effects. They are only shown at the player's tap area
    void PlayTouchAnim(int lane, bool isDownToUp) override;
    void PlayTouchAnimMiss(int lane, bool isDownToUp) override;
    void StartLoopTouchAnim(int lane, bool isDownToUp) override;
    void StopLoopTouchAnime(int lane, bool isDownToUp) override;
    void StartLoopTouchEffect(int lane, bool isDownToUp) override;
    void StopLoopTouchEffect(int lane, bool isDownToUp) override;
    engine::Ref<TextScoreBonusEffect> SpawnTextScoreBonusEffect(engine::Ref<TextScoreBonusEffect> source) override;

    // Cameras and stage: LandscapeStage.cpp
    void FitCameras() override;
    void OnCameraSizeChanged(float oldSize, float newSize) override;
    void SetUpMapLayers() override;
    void FocusCharacter(CharacterRef character) override;
    engine::Routine PlayIntroZoom() override;

    // When the banner is visible: LandscapeStage.cpp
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
    Objects words;       ///< the lyrics of the song, or the groups that contain them
    float wordsLift = 0; ///< height by which a banner has lifted them
};

} // namespace rvx
