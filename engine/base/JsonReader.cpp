#include "engine/base/JsonReader.h"

#include <algorithm>
#include <charconv>
#include <fmt/format.h>
#include <iterator>
#include <nlohmann/json.hpp>
#include <optional>

namespace engine {

namespace {

/// An iterator that remembers how far the parser has read, because the parser itself keeps no positions. It is slow, so
/// it is only used to find the place of an error.
struct Cursor {
    using iterator_category = std::input_iterator_tag;
    using value_type = char;
    using difference_type = std::ptrdiff_t;
    using pointer = const char*;
    using reference = const char&;

    const char* at;
    const char** seen;

    reference operator*() const { return *at; }
    Cursor& operator++()
    {
        *seen = ++at;
        return *this;
    }
    Cursor operator++(int)
    {
        Cursor before = *this;
        ++*this;
        return before;
    }
    bool operator==(const Cursor& other) const { return at == other.at; }
};

/// Returns only the reason of a message like "[json.exception.parse_error.101] parse error at line 1, column 2: syntax
/// error ...". The position is added by ReadJson.
std::string Reason(std::string_view message)
{
    if (size_t bracket = message.find("] "); bracket != message.npos)
        message.remove_prefix(bracket + 2);
    if (message.starts_with("parse error"))
        message.remove_prefix(std::min(message.find(": ") + 2, message.size()));
    return std::string(message);
}

/// Passes the parser's events on and checks the limits.
class Bridge : public nlohmann::json_sax<nlohmann::json> {
public:
    Bridge(JsonEvents& events, const JsonLimits& limits, size_t stopAt = SIZE_MAX)
        : events(events), limits(limits), stopAt(stopAt)
    {}
    /// Returns the number of events after which a second reading has to stop to end at the same place.
    size_t StepsToTheMistake() const { return brokenText ? SIZE_MAX : steps; }

    bool null() override
    {
        events.Null();
        return Next();
    }
    bool boolean(bool value) override
    {
        events.Bool(value);
        return Next();
    }
    bool number_integer(int64_t value) override { return Whole(value); }
    bool number_unsigned(uint64_t value) override { return Whole(value); }
    bool number_float(double value, const std::string& text) override
    {
        events.Number(value, text);
        return Next();
    }
    bool string(std::string& text) override
    {
        events.Text(text);
        return Next();
    }
    bool binary(binary_t&) override { return false; }
    bool start_object(size_t) override
    {
        events.BeginObject();
        return Enter();
    }
    bool key(std::string& name) override
    {
        events.Key(name);
        return Step();
    }
    bool end_object() override
    {
        depth--;
        events.EndObject();
        return Step();
    }
    bool start_array(size_t) override
    {
        events.BeginList();
        return Enter();
    }
    bool end_array() override
    {
        depth--;
        events.EndList();
        return Step();
    }
    bool parse_error(size_t, const std::string&, const nlohmann::detail::exception& error) override
    {
        events.Stop(Reason(error.what()));
        brokenText = true;
        return false;
    }

private:
    template<class T> bool Whole(T value)
    {
        char buffer[24];
        char* end = std::to_chars(buffer, std::end(buffer), value).ptr;
        events.Number(double(value), {buffer, size_t(end - buffer)});
        return Next();
    }
    bool Enter()
    {
        if (++depth > limits.depth)
            events.Stop("nested too deep");
        return Next();
    }
    bool Next()
    {
        if (++values > limits.values)
            events.Stop("too many values");
        return Step();
    }
    bool Step() { return ++steps < stopAt && events.Problem().empty(); }

    JsonEvents& events;
    const JsonLimits& limits;
    size_t stopAt, steps = 0, depth = 0, values = 0;
    bool brokenText = false;
};

/// Returns the half of a character (surrogate) that an escape like "\uD83D" stands for, or 0 if there is none at this
/// position.
unsigned HalfAt(std::string_view text, size_t at)
{
    const std::string_view digits = text.substr(std::min(at, text.size())).substr(0, 6);
    unsigned value = 0;
    const bool isEscape = digits.size() == 6 && digits.starts_with("\\u");
    const char* end = digits.data() + digits.size();
    const bool isNumber = isEscape && std::from_chars(digits.data() + 2, end, value, 16).ptr == end;
    return isNumber && value >= 0xD800 && value < 0xE000 ? value : 0;
}

/// Replaces halves of characters that stand alone by U+FFFD. They come from names that were cut off in the middle of an
/// emoji, and the parser would refuse the whole text because of them. Returns nothing if there are none.
std::optional<std::string> MendHalves(std::string_view text)
{
    std::optional<std::string> mended;
    size_t length = 0;
    for (size_t at = text.find('\\'); at != text.npos; at = text.find('\\', at + length)) {
        const unsigned half = HalfAt(text, at);
        const bool isWhole = half && half < 0xDC00 && HalfAt(text, at + 6) >= 0xDC00;
        length = isWhole ? 12 : half ? 6 : 2;
        if (half && !isWhole)
            (mended ? *mended : mended.emplace(text)).replace(at, 6, "\\uFFFD");
    }
    return mended;
}

/// Reads the text again up to the place where the first reading stopped, and returns its line and column.
std::string Place(std::string_view text, size_t steps, const JsonLimits& limits)
{
    JsonEvents silent;
    Bridge bridge(silent, limits, steps);
    const char* seen = text.data();
    nlohmann::json::sax_parse(Cursor{text.data(), &seen}, Cursor{text.data() + text.size(), &seen}, &bridge);

    std::string_view before = text.substr(0, size_t(seen - text.data()));
    // The last character that was read is the wrong one.
    if (!before.empty())
        before.remove_suffix(1);
    size_t lineBreak = before.rfind('\n');
    size_t column = lineBreak == before.npos ? before.size() : before.size() - lineBreak - 1;
    return fmt::format("line {}, column {}", std::count(before.begin(), before.end(), '\n') + 1, column + 1);
}

} // namespace

Outcome ReadJson(std::string_view text, JsonEvents& events, const JsonLimits& limits)
{
    if (text.size() > limits.bytes)
        return Error{fmt::format("the JSON text has {} bytes, but at most {} are allowed", text.size(), limits.bytes)};
    const std::optional<std::string> mended = MendHalves(text);
    if (mended)
        text = *mended;
    Bridge bridge(events, limits);
    if (nlohmann::json::sax_parse(text.data(), text.data() + text.size(), &bridge))
        return Done{};
    return Error{Place(text, bridge.StepsToTheMistake(), limits) + ": " + events.Problem()};
}

} // namespace engine
