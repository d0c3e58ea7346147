/// Names the keys beside it on the shapes that they play, until the player has finished the story's first week.
/// Keys of a mode that opens later are never learned there.
#pragma once

#include "engine/object/Component.h"

#include <span>
#include <string>

namespace engine {
class TextElement;
}

namespace rvx {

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
    void Write();

    bool areNeeded = false;
    engine::Ref<engine::Object> letters; ///< on the tap area, and gone with it
};

} // namespace rvx
