/*
 * Finds a key's names first in a table of special keys and otherwise works them out from its ASCII
 * character.
 */
#include "tools/web/Keys.h"

#include <algorithm>
#include <iterator>

namespace web {

namespace {

struct Special {
    int from;
    const char* key;
    const char* code;
    int number;
};

constexpr Special Specials[] = {
    {8, "Backspace", "Backspace", 8},
    {9, "Tab", "Tab", 9},
    {13, "Enter", "Enter", 13},
    {27, "Escape", "Escape", 27},
    {32, " ", "Space", 32},
    {127, "Delete", "Delete", 46},
    {0x4000004a, "Home", "Home", 36},
    {0x4000004b, "PageUp", "PageUp", 33},
    {0x4000004d, "End", "End", 35},
    {0x4000004e, "PageDown", "PageDown", 34},
    {0x4000004f, "ArrowRight", "ArrowRight", 39},
    {0x40000050, "ArrowLeft", "ArrowLeft", 37},
    {0x40000051, "ArrowDown", "ArrowDown", 40},
    {0x40000052, "ArrowUp", "ArrowUp", 38},
    {0x400000e0, "Control", "ControlLeft", 17},
    {0x400000e1, "Shift", "ShiftLeft", 16},
    {0x400000e2, "Alt", "AltLeft", 18},
    {0x400000e4, "Control", "ControlRight", 17},
    {0x400000e5, "Shift", "ShiftRight", 16},
    {0x400000e6, "Alt", "AltRight", 18},
};

} // namespace

KeyNames NamesOfKey(int key)
{
    // The table comes first because it also has keys inside the ASCII range, such as space (32).
    const auto* special = std::ranges::find(Specials, key, &Special::from);
    if (special != std::end(Specials))
        return {special->key, special->code, special->number};
    if (key < 32 || key > 126)
        return {};
    const char letter = char(key);
    // 'a' is 97 and gives "a", "KeyA" and 65, since capital letters are 32 lower.
    if (letter >= 'a' && letter <= 'z')
        return {{letter}, std::string("Key") + char(letter - 32), letter - 32};
    // '7' gives "7", "Digit7" and its character code, 55.
    if (letter >= '0' && letter <= '9')
        return {{letter}, std::string("Digit") + letter, letter};
    // Other characters, such as ';', have only a key; their code stays empty and their number 0.
    return {{letter}, "", 0};
}

} // namespace web
