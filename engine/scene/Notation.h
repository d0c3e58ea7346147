/// The notation by indentation in which scenes, templates and data assets are written. docs/scenes.md shows it.
#pragma once

#include "engine/scene/Problems.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// A line of a file, or a value in it, with its place.
struct Node {
    enum class Kind : uint8_t {
        Word,   ///< bare: a number, a flag, a path, a name
        Text,   ///< in quotes
        List,   ///< [a b]
        Record, ///< {a=1 b=2}, or a line
    };

    Kind kind = Kind::Word;
    std::string text;           ///< the word or text; of a record its class, of a line its first word
    std::string key;            ///< its name in the record that holds it
    std::vector<Node> fields;   ///< of a record; the elements of a list; the argument of `Name(argument)`
    std::vector<Node> children; ///< the lines that belong to a line
    int line = 0, column = 0;

    const Node* Field(std::string_view name) const;
};

/// Files from outside get tight limits, so that none can cost much time or memory.
struct NotationLimits {
    size_t bytes = 8 << 20;
    size_t nodes = 500'000;
};

/// A record whose children are the file's outermost lines. What can't be read is reported and left out.
Node ReadNotation(std::string_view text, Problems& problems, const NotationLimits& limits = {});

} // namespace engine
