/// Short commands for testers: typed in the console's window, and in drive scripts behind `console`.
///
///     Console::Add("dsc", "Debug Set Player Coin", [](int coins) { PlayerDataPrefs::SetPlayerCoin(coins); });
///
/// Members of described classes need no command: `GameController.combo` is written to the log,
/// `GameController.PauseGame` is called.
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

    std::string_view ArgumentName() const; ///< of its kind; empty for none
};

/// Takes the place of an earlier one with this code.
void Add(std::string code, std::string label, Handler handler);
const std::vector<Command>& Commands(); ///< as they were added

/// Runs a typed line, or tells what is wrong with it and runs nothing. A text reaches to the end of the line.
Outcome Run(std::string_view line);

} // namespace engine::Console
