/*
 * Builds the bridge's JSON records and reads values from pages, with some tolerance for their
 * type. The Read functions follow one rule: a missing value gives an empty optional, and an
 * unsuitable one throws, so callers have to be ready for the exception.
 */
#include "game/webgames/bridge/BridgeReply.h"

#include "engine/base/Numbers.h"
#include "engine/base/Unicode.h"

#include <fmt/format.h>
#include <limits>
#include <stdexcept>

namespace rvx {

using namespace engine;

Json BridgeRecord(std::initializer_list<std::pair<std::string_view, Json>> members)
{
    Json record = Json::Object();
    for (const auto& [name, value] : members)
        record.Set(name, value);
    return record;
}

// Judges by the spelling: 5.0 and 5e3 don't count as whole.
bool IsWhole(const Json& value) { return value.IsNumber() && value.AsText().find_first_of(".eE") == std::string::npos; }

std::optional<std::string> ReadText(const Json& value)
{
    if (!value)
        return {};
    if (value.IsList() || value.IsObject())
        throw std::runtime_error("a text was expected, not " + value.Write().substr(0, 80));
    return TextForm(value);
}

std::optional<int64_t> ReadInt64(const Json& value)
{
    if (!value)
        return {};
    if (value.GetKind() == Json::Kind::Bool)
        return value.AsBool();
    std::optional<int64_t> number = ParseInt64(value.AsText());
    // Rounds fractions, with halves going to the even neighbour: 2.5 gives 2, and 3.5 gives 4. The
    // limit lies just below 2^53, up to which a double holds whole numbers exactly. Whole numbers
    // too long for 64 bits aren't rounded but throw below.
    if (!number && value.IsNumber() && !IsWhole(value) && std::abs(value.AsDouble()) < 9e15)
        number = int64_t(RoundHalfToEven(value.AsDouble()));
    if (!number)
        throw std::runtime_error("a whole number was expected, not " + value.Write().substr(0, 80));
    return number;
}

std::optional<int> ReadInt(const Json& value)
{
    const std::optional<int64_t> number = ReadInt64(value);
    using Limits = std::numeric_limits<int>;
    // Checked before the value is narrowed: 2147483648 throws instead of changing its sign.
    if (number && (*number < Limits::min() || *number > Limits::max()))
        throw std::runtime_error(fmt::format("{} is too large", *number));
    return number;
}

std::optional<bool> ReadBool(const Json& value)
{
    if (!value)
        return {};
    // Numbers other than 0 count as true.
    if (value.IsNumber())
        return value.AsDouble() != 0;
    const std::string word = ToLower(Trim(value.AsText()));
    if (word != "true" && word != "false")
        throw std::runtime_error("true or false was expected, not " + value.Write().substr(0, 80));
    return word == "true";
}

std::string TextForm(const Json& value, int indent)
{
    if (!value)
        return "";
    // Capitalised, so ReadText gives "True" for a JSON true. Code that compares the text has to
    // expect that.
    if (value.GetKind() == Json::Kind::Bool)
        return value.AsBool() ? "True" : "False";
    return value.IsList() || value.IsObject() ? value.Write(indent) : value.AsText();
}

} // namespace rvx
