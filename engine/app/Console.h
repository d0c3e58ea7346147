/// Short commands for testers. They are typed in the console, or written behind `console` in drive scripts.
///
///     Console::Add("dsc", "Debug Set Player Coin", [](int coins) { PlayerDataPrefs::SetPlayerCoin(coins); });
///
/// Members of described classes need no command: `GameController.combo` writes the value to the log, and
/// `GameController.PauseGame` calls the method.
#pragma once

#include "engine/base/Result.h"

#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace engine::Console {

using Handler = std::variant<void (*)(), void (*)(int), void (*)(float), void (*)(const std::string&)>;

struct Command {
    std::string code, label;
    Handler handler;

    std::string_view ArgumentName() const; ///< kind of its argument; empty if it takes none
};

/// Adds a command. It replaces an earlier command with the same code.
void Add(std::string code, std::string label, Handler handler);
const std::vector<Command>& Commands(); ///< in the order in which they were added

/// Runs a typed line. If the line is wrong, returns an error and runs nothing. A text argument extends to the end of
/// the line.
Outcome Run(std::string_view line);

} // namespace engine::Console
