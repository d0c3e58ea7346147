/// Collects the problems in a content file, each with its position: `ui/Row.template:2:28: unknown field ...`.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct Node;

class Problems {
public:
    explicit Problems(std::string file) : file(std::move(file)) {}

    void Add(int line, int column, std::string_view text);
    void Add(const Node& where, std::string_view text);
    /// Adds a problem without a position, for example that the file can't be read.
    void Add(std::string_view text);

    /// Returns true after 50 problems. The rest of the file is then skipped, because broken files repeat the same
    /// problems.
    bool AreTooMany() const { return lines.size() >= 50; }
    bool IsEmpty() const { return lines.empty(); }
    const std::vector<std::string>& Lines() const { return lines; }
    void Log() const;

private:
    std::string file;
    std::vector<std::string> lines;
};

} // namespace engine
