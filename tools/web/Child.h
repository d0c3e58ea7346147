/// A child process. It ends at the latest when this program ends, even if this program crashes.
#pragma once

#include <string>
#include <sys/types.h>
#include <vector>

namespace web {

class Child {
public:
    Child() = default;
    ~Child() { End(0); }
    Child(const Child&) = delete;
    Child& operator=(const Child&) = delete;

    /// Starts the program. `files` become its file descriptors 3, 4 and so on. `endSignal` is the signal that ends it,
    /// also when this program dies.
    bool Start(const std::vector<std::string>& command, const std::vector<int>& files, int endSignal);
    bool IsRunning();
    /// Waits up to `seconds` for the program to end by itself, then ends it.
    void End(double seconds);

private:
    pid_t id = 0;
    int endSignal = 0;
};

} // namespace web
