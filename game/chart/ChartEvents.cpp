/*
 * Turns the events of a JSON reader into calls of Entered, Left and Found for a derived class. The
 * stack `levels` holds the lists and objects that the table knows. Anything else raises
 * foreignDepth and is skipped until it ends, or collected as JSON if its rule says Single.
 */
#include "game/chart/ChartEvents.h"

#include "engine/base/Numbers.h"
#include "engine/base/Unicode.h"

#include <fmt/format.h>

namespace rvx {

// Text that isn't a number counts as 0.
double ChartValue::Number() const { return kind == Kind::Text ? engine::ParseDoubleStrict(text).value_or(0) : number; }

int ChartValue::Int() const { return engine::ToInt(Number()); }

// Text is true only if it spells "true", in upper or lower case; the text "1" is false.
bool ChartValue::Flag() const { return kind == Kind::Text ? engine::EqualsIgnoreCase(text, "true") : number != 0; }

std::string ChartValue::Text() const
{
    if (kind == Kind::Flag)
        return number != 0 ? "true" : "false";
    return std::string(text);
}

std::string ChartValue::Tag() const
{
    if (kind != Kind::Text && kind != Kind::Nested)
        return Text();
    std::string json(text);
    // Escaped like JSON before the quotes are removed: a"b becomes a\"b and finally a\b.
    if (kind == Kind::Text && !text.empty()) {
        json.clear();
        engine::AppendJsonText(json, text);
    }
    std::erase(json, '"');
    return json;
}

void ChartValue::WriteTo(engine::JsonWriter& writer) const
{
    switch (kind) {
    case Kind::Nothing:
        writer.Null();
        break;
    case Kind::Flag:
        writer.Bool(number != 0);
        break;
    case Kind::Text:
        writer.Text(text);
        break;
    case Kind::Number:
    case Kind::Nested:
        // Written as it was read, so a number keeps its spelling.
        writer.Raw(text);
        break;
    }
}

const ChartEvents::Rule* ChartEvents::FindRule() const
{
    // The first match wins, so a rule with a key must stand before one without a key for the same
    // parent.
    for (const Rule& rule : rules)
        if (rule.parent == levels.back().place && (rule.key.empty() || rule.key == key))
            return &rule;
    return nullptr;
}

void ChartEvents::Refuse(const Rule& rule)
{
    const char* shape = rule.shape == Shape::Object ? "an object" : "a list";
    Stop(rule.key.empty() ? fmt::format("expected {}", shape) : fmt::format("\"{}\" is not {}", rule.key, shape));
}

void ChartEvents::Value(const ChartValue& value)
{
    if (foreignDepth) {
        if (foreign)
            value.WriteTo(*foreign);
        return;
    }
    const Rule* rule = FindRule();
    // Counted before the checks, so that each element of a list takes up a position.
    size_t index = levels.back().count++;
    if (rule && rule->place != Single) {
        // A null in place of a list or an object is accepted as if it were absent; another single
        // value stops the reading.
        if (value)
            Refuse(*rule);
        return;
    }
    // Single values without a rule arrive here too, so Found has to ignore keys that it doesn't
    // know.
    Found(levels.back().place, key, index, value);
}

void ChartEvents::Text(std::string_view text)
{
    spelled = text;
    Spell(spelled);
    Value({ChartValue::Kind::Text, 0, spelled});
}

void ChartEvents::Key(std::string_view text)
{
    // Keys inside a collected value mustn't overwrite `key`, because End still passes it to Found
    // for the whole value.
    std::string& target = foreignDepth ? spelled : key;
    target = text;
    Spell(target);
    if (foreign)
        foreign->Key(target);
}

void ChartEvents::Begin(Shape shape)
{
    const Rule* rule = foreignDepth ? nullptr : FindRule();
    if (rule && rule->place != Single) {
        // Counted in the parent, before the new level becomes the last one.
        levels.back().count++;
        if (rule->shape != Shape::Any && rule->shape != shape)
            return Refuse(*rule);
        levels.push_back({rule->place});
        return Entered(rule->place);
    }
    if (rule)
        foreign.emplace();
    // Counts ignored lists and objects too, so that End can tell their ends from those of the
    // table.
    ++foreignDepth;
    if (foreign)
        shape == Shape::Object ? foreign->BeginObject() : foreign->BeginList();
}

void ChartEvents::End(Shape shape)
{
    if (!foreignDepth) {
        Place place = levels.back().place;
        // Removed before Left is called, which therefore gets the saved place.
        levels.pop_back();
        return Left(place);
    }
    if (foreign)
        shape == Shape::Object ? foreign->EndObject() : foreign->EndList();
    if (--foreignDepth == 0) {
        size_t index = levels.back().count++;
        if (foreign)
            Found(levels.back().place, key, index, {ChartValue::Kind::Nested, 0, foreign->Result()});
        foreign.reset();
    }
}

} // namespace rvx
