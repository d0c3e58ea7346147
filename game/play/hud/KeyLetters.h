/// Shows on the tap area which key plays which lane, if the player uses keys. The keys are those of the LaneKeys on the
/// same object. Until the player has finished the first week of the story, the letters are always visible. Later they
/// are only visible until the first note of a song has passed, and while the play is paused.
#pragma once

#include "engine/object/Component.h"

#include <span>
#include <string>

namespace engine {
class TextElement;
}

namespace rvx {

class GameController;

/// Returns the letter that the player's keyboard has on this key. If the label's font lacks this letter, returns `key`,
/// because such keyboards have Latin letters too.
std::string LetterOn(const std::string& key, const engine::TextElement& label);
/// Returns the letters of several keys, separated by spaces.
std::string LettersOn(std::span<const std::string> keys, const engine::TextElement& label);

class KeyLetters : public engine::Component {
public:
    void Describe(engine::Describer&);

    bool areAlwaysShown = false; ///< always shows the letters, for modes that are played with other keys

    void OnStarted() override;
    void OnFrame() override;

private:
    bool AreNeeded(const GameController& play) const;
    void Write();

    bool areLearned = false;
    engine::Ref<engine::Object> letters; ///< child of the tap area, and destroyed with it
};

} // namespace rvx
