/// What is said in a conversation, one line after the other. A text has one of two forms:
///
///     :bram:happy:You can't beat me on an empty stomach.
///     {"dialogue":[{"portrait":"bram","expression":"happy","text":"Soup first.","boxState":"loud","sound":"cough"}]}
///
/// The first one may have lines for only some players: "keys:bram:happy:Press {keys}!" is said to who uses keys and the
/// mouse, and names those of the lanes; "fingers:bram:happy:Tap!" to who touches the screen.
/// The player's side is called bf. Expressions may be left out, but only in all lines of a text.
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
    std::string boxState, sound; ///< only the second form has them
    bool isSaid = true;          ///< too short ones are passed over
    Listener listener = Listener::Anybody;
};

struct DialogText {
    std::vector<DialogLine> lines;
    bool hasExpression = false; ///< of the first form

    /// Of the first form only one line may be wanted, any of them.
    static engine::Result<DialogText> Read(const std::string& text, bool isRandom = false);
};

} // namespace rvx
