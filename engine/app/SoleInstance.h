/// Ensures that only one running program uses a folder of player files, because two would overwrite each other's
/// progress. A second start passes its text, such as a link, to the running program and ends.
#pragma once

#include "engine/base/Result.h"

#include <memory>
#include <optional>
#include <string>

namespace engine {

class SoleInstance {
public:
    /// Returns null if a program already runs with this folder. That program has then received the text. Waits for a
    /// program that is about to end. Fails if the running program can't be reached.
    static Result<std::unique_ptr<SoleInstance>> Claim(const std::string& folder, const std::string& text = "");
    ~SoleInstance();

    /// Returns the text of the next start that was refused, or nothing if there was none.
    std::optional<std::string> TakeTextOfSecondStart();
    /// Call this when the program is about to end. A new start then waits for the files and runs itself, instead of
    /// passing its text to this program.
    void StopAnswering();

    static inline double patience = 10; ///< seconds that a start waits for a program that is ending

private:
    SoleInstance() = default;
    void Listen(const std::string& folder);

    int lock = -1, calls = -1;
};

} // namespace engine
