/*
 * Turns a conversation's text into lines, from either the plain form or JSON. DialogText::Read
 * picks the form by the first character. The plain form is split into lines, and ReadLine takes
 * each apart from the left: first the mark for a kind of player, then speaker, expression and
 * text.
 */
#include "game/play/talk/DialogText.h"

#include "engine/base/Json.h"
#include "engine/base/Unicode.h"
#include "game/core/RandomListUtil.h"

#include <algorithm>

namespace rvx {

using namespace engine;

// Counts characters instead of bytes, so the limit for short lines is the same in every script.
static size_t CountCharacters(std::string_view text)
{
    size_t count = 0;
    for (size_t position = 0; position < text.size(); ++count)
        NextCharacter(text, position);
    return count;
}

/// Removes the text up to the next colon, and returns it.
static std::string TakeField(std::string_view& rest)
{
    // Without a colon, the whole rest is the field, and nothing remains.
    const size_t end = std::min(rest.find(':'), rest.size());
    const std::string field(rest.substr(0, end));
    rest.remove_prefix(std::min(end + 1, rest.size()));
    return field;
}

static Listener TakeListener(std::string& line)
{
    constexpr std::pair<std::string_view, Listener> marks[] = {{"keys:", Listener::WithKeys},
                                                               {"fingers:", Listener::WithFingers}};
    for (const auto& [mark, listener] : marks)
        if (line.starts_with(mark)) {
            // Keeps the mark's colon: "keys:bram:happy:Hi" becomes ":bram:happy:Hi", like a line
            // without a mark.
            line.erase(0, mark.size() - 1);
            return listener;
        }
    return Listener::Anybody;
}

static DialogLine ReadLine(std::string text, bool hasExpression)
{
    DialogLine line;
    line.listener = TakeListener(text);
    // A line such as ":::", or "::" without expressions, has no room for words.
    if (CountCharacters(text) <= (hasExpression ? 3 : 2)) {
        line.text = text;
        line.isSaid = false;
        return line;
    }
    size_t start = 0;
    NextCharacter(text, start); // skips the first character, which is usually a colon
    std::string_view rest = std::string_view(text).substr(start);
    line.speaker = TakeField(rest);
    if (hasExpression)
        line.expression = TakeField(rest);
    // Later colons belong to the text.
    line.text = rest;
    return line;
}

static DialogText ReadPlain(const std::string& text, bool isRandom)
{
    std::vector<std::string> lines = Split(text, "\n");
    // Must come before the count of colons, where a blank line would make the whole text count as
    // one without expressions.
    std::erase_if(lines, [](const std::string& line) { return Trim(line).empty(); });
    DialogText result;
    // One line with fewer than three colons decides for all: ":bram:happy:Hi" then has the text
    // "happy:Hi".
    result.hasExpression = std::all_of(lines.begin(), lines.end(), [](const std::string& line) {
        return std::count(line.begin(), line.end(), ':') >= 3;
    });
    for (const std::string& line : isRandom ? RandomListUtil::TakeRandom(lines, 1) : lines)
        result.lines.push_back(ReadLine(line, result.hasExpression));
    return result;
}

static Result<DialogText> ReadJson(const std::string& text)
{
    const Result<Json> json = Json::Parse(text);
    if (!json)
        return Error{json.Message()};
    const Json& entries = (*json)["dialogue"];
    if (!entries.IsList())
        return Error{"there is no list \"dialogue\""};
    DialogText result;
    for (const Json& entry : entries) {
        DialogLine line{{},
                        entry["expression"].AsText(),
                        entry["text"].AsText(),
                        entry["boxState"].AsText(),
                        entry["sound"].AsText()};
        // Without "portrait", the speaker stays unset, which differs from an empty name.
        if (entry["portrait"])
            line.speaker = entry["portrait"].AsText();
        result.lines.push_back(std::move(line));
    }
    return result;
}

Result<DialogText> DialogText::Read(const std::string& text, bool isRandom)
{
    // A space before the brace already makes it a plain text.
    return text.starts_with('{') ? ReadJson(text) : Result<DialogText>(ReadPlain(text, isRandom));
}

} // namespace rvx
