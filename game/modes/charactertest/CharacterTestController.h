/// Tries a singer out. The notes wait at the tap area until somebody presses, anywhere on the screen, so the tune is
/// sung at the player's own pace and nobody can fail.
#pragma once

#include "game/play/GameController.h"

namespace engine {
struct Touch;
}

namespace rvx {

class CharacterTestController : public GameController {
public:
    CharacterTestController();
    void Describe(engine::Describer&);

    void FocusCharacter(CharacterRef) override {} ///< there is only one
    void HandleTouch() override;
    int GetSongCoinBonus(PlayResult result) override;
    int GetDefaultCoinBonus(Difficulty difficulty) override;

protected:
    float waitBelowLine = 0; ///< units; how far below the line notes stop
    float earlyPress = 0;    ///< seconds; one that is earlier brings its note to the line

private:
    NoteRef NextNote();
    void Press(const engine::Touch& touch);
    void Hold(const engine::Touch& touch);
    void AdviseWhoHurries(bool isEarly);
    void BringToLine(const BoxBase& note);

    int earlyPresses = 0; ///< in a row
};

} // namespace rvx
