/// Reads a chart file by a table (Rule) of the lists and objects that it consists of. Lists and objects that aren't in
/// the table are ignored. If a list or an object of the table has the wrong type in the file, the reading stops with an
/// error.
#pragma once

#include "engine/base/JsonReader.h"
#include "engine/base/JsonWriter.h"

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace rvx {

/// A single value of a chart. Charts aren't strict about types, so the functions convert: "12" is read as a number, and
/// 1 as true.
struct ChartValue {
    enum class Kind : uint8_t { Nothing, Flag, Number, Text, Nested };

    Kind kind = Kind::Nothing;
    double number = 0;
    std::string_view text; ///< the text, a number as it was written, or the JSON of a list or an object

    explicit operator bool() const { return kind != Kind::Nothing; }
    double Number() const;
    int Int() const; ///< rounded toward zero
    float Float() const { return float(Number()); }
    bool Flag() const;
    std::string Text() const;
    /// Returns the value as the tag of a note: its JSON without quotes.
    std::string Tag() const;
    void WriteTo(engine::JsonWriter& writer) const;
};

class ChartEvents : public engine::JsonEvents {
public:
    enum class Shape : uint8_t { Object, List, Any };
    using Place = uint8_t;               ///< a list or an object of the file; each derived class has its own numbers
    static constexpr Place Outside = 0;  ///< outside the root of the file
    static constexpr Place Single = 255; ///< a single value: Found gets a list or an object as JSON
    struct Rule {
        Place parent;
        std::string_view key; ///< empty: matches every element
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
    /// Called for each single value. In an object it has the key `key`, in a list the position `index`.
    virtual void Found(Place place, const std::string& key, size_t index, const ChartValue& value) = 0;
    /// Called for each key and text before it is used. Overrides can replace abbreviations in it.
    virtual void Spell(std::string&) const {}

private:
    struct Level {
        Place place;
        size_t count = 0; ///< number of values that were read so far
    };

    const Rule* FindRule() const;
    void Value(const ChartValue& value);
    void Begin(Shape shape);
    void End(Shape shape);
    void Refuse(const Rule& rule);

    std::span<const Rule> rules;
    std::vector<Level> levels{{Outside}};
    std::string key, spelled;
    int foreignDepth = 0;                      ///< depth inside a list or an object that isn't read by the table
    std::optional<engine::JsonWriter> foreign; ///< collects the JSON of that list or object, if it is a Single value
};

} // namespace rvx
