/// The shooting mode. A sight moves along the line. While a finger is down, all notes under the sight are hit. Shots
/// that hit nothing cost nothing.
#pragma once

#include "game/play/GameController.h"

namespace engine {
class SpriteRenderer;
}

namespace rvx {

class GunController;

class ShottingGameController : public GameController {
public:
    void Describe(engine::Describer&);

    ObjectRef gunContainerTrans;
    ObjectRef stall;                                   ///< the objects below the line
    ObjectRef dragHint;                                ///< visible until the sight is moved
    engine::Ref<engine::SpriteRenderer> tapAreaSprite; ///< the line, which pulses
    /// Units beside a note at which it is still hit, at the default speed.
    float nearNoteMarginRatio = 0.3f;
    engine::Ref<GunController> gunController; ///< null if no gun could be loaded; then nothing can be hit

    void OnFirstFrame() override;
    engine::Routine PrepareLevel(SongRef song) override;
    engine::Routine LoadNoteTheme() override;
    engine::Routine PlayStartAnimations() override;
    engine::Routine PlayEndAnimations() override;
    engine::Routine PlayLoseAnimations() override;
    void OnStartAnimationsFinished() override;
    void ShowGameOver() override;
    void Revival(bool half) override;

    // The line has a fixed height
    float CalculateTapAreaPositionY() override;
    void LoadTapAreaPositionConfig() override;
    bool IsHasNoteDownToUp() override { return true; }
    void UpdateTapAreaPosition(float duration) override;

    void HandleTouch() override;
    void PlayTouchAnim(int, bool) override {}
    void StartLoopTouchAnim(int, bool) override {}
    void StopLoopTouchAnime(int, bool) override {}

    int GetDefaultCoinBonus(Difficulty difficulty) override;
    engine::Routine GoToHomeRoutine() override;

private:
    void PlaceGun();
    void ShowGun(bool isShown);
    void ShowStall(bool isShown);
    void FitStall();

    // Shooting.cpp
    void ShootAtNotes();
    void Shoot(BoxBase& note);
    void ReleaseLeftNotes();
    void ReleaseHeldNotes();
    bool IsSightOnNote(const BoxBase& note) const;
    bool IsSightNearNote(const BoxBase& note) const;
    bool IsCovered(const BoxBase& note, float side, float margin) const;

    NoteList targets;
    std::int64_t shotUntil = 0; ///< the last step that was checked
    float sightX = 0;
    bool isFiring = false; ///< holds a long note
};

} // namespace rvx
