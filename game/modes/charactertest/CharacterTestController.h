/// Lets players try a singer. The notes wait at the tap area until the player presses anywhere on the screen. So
/// players can take their time and can't fail.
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

    void FocusCharacter(CharacterRef) override {} ///< there is only one singer
    void HandleTouch() override;
    int GetSongCoinBonus(PlayResult result) override;
    int GetDefaultCoinBonus(Difficulty difficulty) override;

protected:
    float waitBelowLine = 0; ///< units by which notes go below the line before they wait; negative: above it
    float earlyPress = 0;    ///< seconds; if a note is hit earlier than this, the song jumps ahead to it

private:
    NoteRef NextNote();
    void Press(const engine::Touch& touch);
    void Hold(const engine::Touch& touch);
    void ShowHintAfterEarlyPresses(bool isEarly);
    void BringToLine(const BoxBase& note);

    int earlyPresses = 0; ///< number of early presses in a row
};

} // namespace rvx
