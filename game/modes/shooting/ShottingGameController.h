/// Songs as a shooting stall: a sight goes along the line, and while a finger is down all notes that it covers are hit.
/// Shots that meet nothing cost nothing.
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
    ObjectRef stall;                                   ///< what stands below the line
    ObjectRef dragHint;                                ///< there until the sight has been moved
    engine::Ref<engine::SpriteRenderer> tapAreaSprite; ///< of the line; it pulses
    float nearNoteMarginRatio = 0.3f;                  ///< how far beside a note still hits it, at the usual speed
    engine::Ref<GunController> gunController;          ///< none when there is no such gun: then nothing can be hit

    void OnFirstFrame() override;
    engine::Routine PrepareLevel(SongRef song) override;
    engine::Routine LoadNoteTheme() override;
    engine::Routine PlayStartAnimations() override;
    engine::Routine PlayEndAnimations() override;
    engine::Routine PlayLoseAnimations() override;
    void OnStartAnimationsFinished() override;
    void ShowGameOver() override;
    void Revival(bool half) override;

    // The line stays where it is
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
    std::int64_t shotUntil = 0; ///< the last step of the notes' time that was looked at
    float sightX = 0;
    bool isFiring = false; ///< at a long note
};

} // namespace rvx
