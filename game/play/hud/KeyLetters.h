/// Names the keys beside it on the shapes that they play, for who uses keys. Until the player has finished the story's
/// first week they stay all the time, later until a song's first note, and while it stands. Keys of a mode that opens
/// later are never learned there.
#pragma once

#include "engine/object/Component.h"

#include <span>
#include <string>

namespace engine {
class TextElement;
}

namespace rvx {

class GameController;

/// What this keyboard has at the key's place. Beside letters that the label's faces lack it has Latin ones.
std::string LetterOn(const std::string& key, const engine::TextElement& label);
/// Of several keys, as a sentence names them.
std::string LettersOn(std::span<const std::string> keys, const engine::TextElement& label);

class KeyLetters : public engine::Component {
public:
    void Describe(engine::Describer&);

    bool areNeverLearned = false; ///< the letters stay for good

    void OnStarted() override;
    void OnFrame() override;

private:
    bool AreNeeded(const GameController& play) const;
    void Write();

    bool areLearned = false;
    engine::Ref<engine::Object> letters; ///< on the tap area, and gone with it
};

} // namespace rvx
