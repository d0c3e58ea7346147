/// Parses the notation in which scenes, templates and data assets are written. docs/scenes.md describes it.
#pragma once

#include "engine/scene/Problems.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// A line of a file, or a value in it, with its position.
struct Node {
    enum class Kind : uint8_t {
        Word,   ///< without quotes: a number, a flag, a path, a name
        Text,   ///< in quotes
        List,   ///< [a b]
        Record, ///< {a=1 b=2}, or a line
    };

    Kind kind = Kind::Word;
    std::string text;           ///< the word or text; the class of a record; the first word of a line
    std::string key;            ///< the name of the field that has this value
    std::vector<Node> fields;   ///< the fields of a record, the elements of a list, or the argument of `Name(argument)`
    std::vector<Node> children; ///< the lines below a line that belong to it
    int line = 0, column = 0;

    const Node* Field(std::string_view name) const;
};

/// Limits for the size of a file. Files from outside get lower ones, so that they can't use much time or memory.
struct NotationLimits {
    size_t bytes = 8 << 20;
    size_t nodes = 500'000;
};

/// Returns a record whose children are the root lines of the file. Reports and skips what can't be read.
Node ReadNotation(std::string_view text, Problems& problems, const NotationLimits& limits = {});

} // namespace engine
