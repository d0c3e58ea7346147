/// The game mode in which notes rise from below the screen to a line near its top. The fingers stay on the lower tap
/// area.
#pragma once

#include "game/play/GameController.h"

namespace rvx {

class DTUGameController : public GameController {
public:
    void Describe(engine::Describer&);

    ObjectRef GetPerfectArea(bool) override { return tTapArea2; }
    engine::Vec3 GetPerfectAreaPosition(bool) override { return tTapArea2Position; }
    void UseTapAreaAsPerfectArea() override { perfectArea = tTapArea2; }
    void ResetTapAreaRenderLayer() override;
    void SetTapAreaTransparent() override;
    bool IsBoxDownToUp(NoteRef note) override;

    const NoteList& FindBoxesAtTouch(const PressedLane& pressed, bool onlyLong, bool forRelease) override;
    bool IsTouchOnBox(const PressedLane& pressed, NoteRef note, bool isLong, bool forRelease) override;
    bool IsTouchNearBox(const PressedLane& pressed, NoteRef note, bool isLong, bool forRelease) override;

    engine::Routine GoToHomeRoutine() override;
};

} // namespace rvx
