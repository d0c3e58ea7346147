/*
 * Turns a pattern, written as text with bars between | signs, into events with a start and a
 * length in ticks. ParsePattern takes one bar after the other, Reader turns it into a tree of
 * nodes, and Place gives the nodes their times and appends them to the events of the bars before.
 * Rests stay among the events until all bars are placed, because a "-" extends whatever comes
 * before it. The first error ends the parsing and is reported with the number of its bar.
 */
#include "tools/songs/Pattern.h"

#include <charconv>
#include <fmt/format.h>
#include <memory>

namespace rvx::songs {

namespace {

struct Node {
    std::string text; // empty for a group
    std::vector<Node> children;
    int repeats = 1;
};

class Reader {
public:
    explicit Reader(std::string_view text) : rest(text) {}

    // Reads nodes up to the end of the text or, in a group, up to its closing bracket, which is
    // consumed. ReadNode calls it again for each inner group, so groups can be nested.
    engine::Result<std::vector<Node>> ReadList(bool inGroup)
    {
        std::vector<Node> nodes;
        while (true) {
            SkipBlanks();
            if (rest.empty()) {
                if (inGroup)
                    return engine::Error{"a group without its ]"};
                return nodes;
            }
            if (rest.front() == ']') {
                if (!inGroup)
                    return engine::Error{"a ] without its ["};
                rest.remove_prefix(1);
                return nodes;
            }
            engine::Result<Node> node = ReadNode();
            if (!node)
                return engine::Error{node.Message()};
            nodes.push_back(std::move(*node));
        }
    }

private:
    void SkipBlanks()
    {
        while (!rest.empty() && rest.front() == ' ')
            rest.remove_prefix(1);
    }

    engine::Result<Node> ReadNode()
    {
        Node node;
        if (rest.front() == '[') {
            rest.remove_prefix(1);
            engine::Result<std::vector<Node>> children = ReadList(true);
            if (!children)
                return engine::Error{children.Message()};
            if (children->empty())
                return engine::Error{"an empty group"};
            node.children = std::move(*children);
        } else {
            size_t end = rest.find_first_of(" []*");
            node.text = rest.substr(0, end);
            rest.remove_prefix(node.text.size());
        }
        if (!rest.empty() && rest.front() == '*') {
            const char* first = rest.data() + 1;
            // A number that is missing or too large for an int is reported as an error, and the
            // range check rejects 0 and negative ones.
            auto [last, error] = std::from_chars(first, rest.data() + rest.size(), node.repeats);
            if (error != std::errc() || node.repeats < 1 || node.repeats > 64)
                return engine::Error{"* needs a number from 1 to 64"};
            // `last` points behind the digits, so this removes the star and the number together.
            rest.remove_prefix(last - rest.data());
        }
        return node;
    }

    std::string_view rest;
};

/// Divides the time evenly among the nodes. Times between two ticks are rounded separately, so that the errors don't
/// add up.
void Place(const std::vector<Node>& nodes, double start, double length, std::vector<PatternEvent>& out)
{
    // Three nodes in 100 ticks start at 0, 33 and 67 and have the lengths 33, 34 and 33.
    double slot = length / nodes.size();
    for (size_t i = 0; i < nodes.size(); i++) {
        const Node& node = nodes[i];
        // Repeats share the slot of their node: in "a*2 b", both a's together are as long as b.
        double part = slot / node.repeats;
        for (int repeat = 0; repeat < node.repeats; repeat++) {
            double at = start + slot * i + part * repeat;
            if (!node.children.empty()) {
                Place(node.children, at, part, out);
                continue;
            }
            Ticks from = static_cast<Ticks>(at + 0.5);
            Ticks to = static_cast<Ticks>(at + part + 0.5);
            if (node.text == "-") {
                // The last event may be from an earlier bar, so notes can be held across bars.
                // After a rest, it is the rest that grows. At the very start there is nothing to
                // extend, and the time stays empty.
                if (!out.empty() && out.back().start + out.back().length == from)
                    out.back().length = to - out.back().start;
            } else {
                out.push_back({from, to - from, node.text});
            }
        }
    }
}

std::string_view Trim(std::string_view text)
{
    size_t first = text.find_first_not_of(' ');
    if (first == std::string_view::npos)
        return {};
    return text.substr(first, text.find_last_not_of(' ') - first + 1);
}

} // namespace

engine::Result<Pattern> ParsePattern(std::string_view text)
{
    Pattern pattern;
    std::string_view previous;
    while (true) {
        size_t end = text.find('|');
        std::string_view bar = Trim(text.substr(0, end));
        // `previous` holds the bar after replacement, so in "a | % | %" the third bar is also "a".
        // In the first bar it is still empty, which gives the error below.
        if (bar == "%")
            bar = previous;
        // A | at the very end also leads here, because an empty bar follows it.
        if (bar.empty())
            return engine::Error{fmt::format("bar {} is empty", pattern.bars + 1)};
        engine::Result<std::vector<Node>> nodes = Reader(bar).ReadList(false);
        if (!nodes)
            return engine::Error{fmt::format("bar {}: {}", pattern.bars + 1, nodes.Message())};
        Place(*nodes, static_cast<double>(pattern.bars) * ticksPerBar, ticksPerBar, pattern.events);
        pattern.bars++;
        previous = bar;
        if (end == std::string_view::npos)
            break;
        text.remove_prefix(end + 1);
    }
    std::erase_if(pattern.events, [](const PatternEvent& event) { return event.text == "."; });
    return pattern;
}

} // namespace rvx::songs
