/// Walks through a chart file by a table that says which lists and objects it consists of. What the table doesn't know
/// is passed over; what has another shape ends the reading with a message.
#pragma once

#include "engine/base/JsonReader.h"
#include "engine/base/JsonWriter.h"

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace rvx {

/// A single value, read as leniently as charts are written: "12" is a number, 1 is a yes, and null is nothing.
struct ChartValue {
    enum class Kind : uint8_t { Nothing, Flag, Number, Text, Nested };

    Kind kind = Kind::Nothing;
    double number = 0;
    std::string_view text; ///< a number as it was written; of a list or an object its JSON

    explicit operator bool() const { return kind != Kind::Nothing; }
    double Number() const;
    int Int() const; ///< cut toward zero
    float Float() const { return float(Number()); }
    bool Flag() const;
    std::string Text() const;
    /// As a tag of notes: JSON without its quotes.
    std::string Tag() const;
    void WriteTo(engine::JsonWriter& writer) const;
};

class ChartEvents : public engine::JsonEvents {
public:
    enum class Shape : uint8_t { Object, List, Any };
    using Place = uint8_t;               ///< numbers of the reader's own
    static constexpr Place Outside = 0;  ///< of the file
    static constexpr Place Single = 255; ///< a single value: lists and objects arrive as text
    struct Rule {
        Place parent;
        std::string_view key; ///< empty: every element
        Place place;
        Shape shape;
    };

    void Null() override { Value({}); }
    void Bool(bool flag) override { Value({ChartValue::Kind::Flag, double(flag), {}}); }
    void Number(double value, std::string_view text) override { Value({ChartValue::Kind::Number, value, text}); }
    void Text(std::string_view text) override;
    void BeginObject() override { Begin(Shape::Object); }
    void Key(std::string_view text) override;
    void EndObject() override { End(Shape::Object); }
    void BeginList() override { Begin(Shape::List); }
    void EndList() override { End(Shape::List); }

protected:
    explicit ChartEvents(std::span<const Rule> rules) : rules(rules) {}

    virtual void Entered(Place) {}
    virtual void Left(Place) {}
    /// Of an object the key's value, of a list the element at the index.
    virtual void Found(Place place, const std::string& key, size_t index, const ChartValue& value) = 0;
    /// Rewrites keys and texts.
    virtual void Spell(std::string&) const {}

private:
    struct Level {
        Place place;
        size_t count = 0; ///< of values so far
    };

    const Rule* FindRule() const;
    void Value(const ChartValue& value);
    void Begin(Shape shape);
    void End(Shape shape);
    void Refuse(const Rule& rule);

    std::span<const Rule> rules;
    std::vector<Level> levels{{Outside}};
    std::string key, spelled;
    int foreignDepth = 0;                      ///< in a list or an object that has no place
    std::optional<engine::JsonWriter> foreign; ///< its text, if it counts as a value
};

} // namespace rvx
