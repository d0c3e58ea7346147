/// Converts the game's keys to the names that web pages use.
#pragma once

#include <string>

namespace web {

struct KeyNames {
    std::string key, code;
    int number = 0; ///< the old "keyCode"
};
/// Takes a key's number in engine/input/Input.h. Returns empty names if there are none for the key.
KeyNames NamesOfKey(int key);

} // namespace web
