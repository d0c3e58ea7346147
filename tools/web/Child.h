/// A program that this one has started. It never outlives this one, however that ends.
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

    /// `files` become its files 3, 4 and so on. `farewell` is the signal that it gets when this program has died.
    bool Start(const std::vector<std::string>& command, const std::vector<int>& files, int farewell);
    bool IsRunning();
    /// Gives it so many seconds to end by itself.
    void End(double seconds);

private:
    pid_t id = 0;
    int farewell = 0;
};

} // namespace web
