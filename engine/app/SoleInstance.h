/// One folder of player's files, one running program: two would overwrite each other's progress. A second start hands
/// over what it was started with, and ends.
#pragma once

#include "engine/base/Result.h"

#include <memory>
#include <optional>
#include <string>

namespace engine {

class SoleInstance {
public:
    /// Null when a program runs with this folder already, and has got the text. Waits for one that is about to end.
    /// Fails when that one can't be called.
    static Result<std::unique_ptr<SoleInstance>> Claim(const std::string& folder, const std::string& text = "");
    ~SoleInstance();

    /// What the next other start has handed over; nothing when there was none.
    std::optional<std::string> TakeCall();
    /// The program is about to end: who starts it again meanwhile gets a new one, as soon as the files are free.
    void StopAnswering();

    static inline double patience = 10; ///< seconds for that end

private:
    SoleInstance() = default;
    void Listen(const std::string& folder);

    int lock = -1, calls = -1;
};

} // namespace engine
