/// Collects what is wrong with a file of content, each with its place: `ui/Row.template:2:28: unknown field ...`.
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
    /// Something that has no place: the file can't be read, or is too big.
    void Add(std::string_view text);

    /// Broken files repeat themselves: after so many nobody reads on, and the file is given up.
    bool AreTooMany() const { return lines.size() >= 50; }
    bool IsEmpty() const { return lines.empty(); }
    const std::vector<std::string>& Lines() const { return lines; }
    void Log() const;

private:
    std::string file;
    std::vector<std::string> lines;
};

} // namespace engine
