/// The game's keys as pages know them.
#pragma once

#include <string>

namespace web {

struct KeyNames {
    std::string key, code;
    int number = 0; ///< the old "keyCode"
};
/// By the numbers of engine/input/Input.h.
KeyNames NamesOfKey(int key);

} // namespace web
