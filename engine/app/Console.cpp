/*
 * Keeps the table of tester commands and runs typed lines against it. Run splits a line into its
 * first word and the rest, and finds the word in the table. Call then converts the rest to the
 * argument type of that command's handler. A word that isn't in the table but contains a dot is
 * taken as the path of a member. Drive scripts reach the same Run through the `console` command.
 */
#include "engine/app/Console.h"

#include "engine/app/Drive.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/base/Unicode.h"
#include "engine/object/FieldPath.h"
#include "engine/object/Type.h"

#include <algorithm>
#include <fmt/core.h>

namespace engine::Console {

namespace {

std::vector<Command>& Table()
{
    // Created at the first use, so that static initializers of other files could already add
    // commands.
    static std::vector<Command> commands;
    return commands;
}

struct Call {
    std::string argument;

    Outcome operator()(void (*run)()) const
    {
        if (!argument.empty())
            return Error{"this command takes no argument"};
        run();
        return Done{};
    }
    // Text that doesn't parse gives no value, so With returns an error and the handler isn't
    // called.
    Outcome operator()(void (*run)(int)) const { return With(run, ParseInt(argument), "a whole number"); }
    Outcome operator()(void (*run)(float)) const { return With(run, ParseFloatStrict(argument), "a number"); }
    Outcome operator()(void (*run)(const std::string&)) const
    {
        return With(run, argument.empty() ? std::nullopt : std::optional(argument), "a text");
    }

    template<class F, class T> static Outcome With(F run, const std::optional<T>& value, const char* wanted)
    {
        if (!value)
            return Error{fmt::format("this command needs {}", wanted)};
        run(*value);
        return Done{};
    }
};

/// Writes the value of a field to the log, or calls a method.
Outcome UseMember(const std::string& path, const std::string& argument)
{
    // An argument is only possible for a method. Without one, the path is first read as a field
    // and then called.
    if (!argument.empty())
        return CallMember(path, argument);
    const Result<MemberValue> value = ReadMember(path);
    if (!value) {
        const Outcome called = CallMember(path);
        return called ? called : Error{value.Message() + "; " + called.Message()};
    }
    LogInfo("{} = {}", path, value->text);
    return Done{};
}

Error Unknown(std::string_view code)
{
    std::vector<std::string_view> codes;
    for (const Command& command : Table())
        codes.push_back(command.code);
    return Error{fmt::format("there is no command \"{}\"{}", code, Suggestion(code, codes))};
}

const bool isInDrives = Drive::AddCommand("console", [](const Drive::Words& words) {
    std::string line;
    // `console dsc 500` arrives as "dsc" and "500" and becomes "dsc 500 ". Run trims the last
    // space.
    for (const std::string& word : words)
        line += word + " ";
    return Run(line);
});

} // namespace

std::string_view Command::ArgumentName() const
{
    // Must have the same order as the types in Handler, because the variant's index selects the
    // name.
    constexpr std::string_view names[] = {"", "whole number", "number", "text"};
    return names[handler.index()];
}

void Add(std::string code, std::string label, Handler handler)
{
    const auto old = std::ranges::find(Table(), code, &Command::code);
    Command command{std::move(code), std::move(label), handler};
    // A replaced command keeps its place in the order.
    if (old == Table().end())
        Table().push_back(std::move(command));
    else
        *old = std::move(command);
}

const std::vector<Command>& Commands() { return Table(); }

Outcome Run(std::string_view line)
{
    const std::string typed = Trim(line);
    // Without a space, find returns npos and the whole line is the code.
    const std::string code = typed.substr(0, typed.find(' '));
    const std::string argument = Trim(std::string_view(typed).substr(code.size()));
    const auto found = std::ranges::find(Table(), code, &Command::code);
    if (found != Table().end())
        return std::visit(Call{argument}, found->handler);
    return code.find('.') == code.npos ? Unknown(code) : UseMember(code, argument);
}

} // namespace engine::Console
