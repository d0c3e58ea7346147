/// The lines of a conversation. A text has one of two forms:
///
///     :bram:happy:You can't beat me on an empty stomach.
///     {"dialogue":[{"portrait":"bram","expression":"happy","text":"Soup first.","boxState":"loud","sound":"cough"}]}
///
/// In the first form, lines can be for some players only. "keys:bram:happy:Press {keys}!" is shown to players who use
/// keys and the mouse, with the lanes' keys in place of {keys}. "fingers:bram:happy:Tap!" is shown to players who touch
/// the screen.
/// The player's character is called bf. Expressions can be left out, but only in all lines of a text.
#pragma once

#include "engine/base/Result.h"

#include <optional>
#include <string>
#include <vector>

namespace rvx {

enum class Listener { Anybody, WithKeys, WithFingers };

struct DialogLine {
    std::optional<std::string> speaker;
    std::string expression, text;
    std::string boxState, sound; ///< only in the second form
    bool isSaid = true;          ///< false for lines that are too short; they are skipped
    Listener listener = Listener::Anybody;
};

struct DialogText {
    std::vector<DialogLine> lines;
    bool hasExpression = false; ///< only set for the first form

    /// If `isRandom` is true, a text in the first form results in a single line, chosen at random.
    static engine::Result<DialogText> Read(const std::string& text, bool isRandom = false);
};

} // namespace rvx
