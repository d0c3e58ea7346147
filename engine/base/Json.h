/// JSON as a tree that keeps the order of its keys and the exact text of its numbers. Missing values can be read
/// without checks: if any part of `json["song"]["notes"][3].AsInt()` is missing, the result is 0.
#pragma once

#include "engine/base/JsonReader.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class JsonWriter;

class Json {
public:
    enum class Kind : uint8_t { Absent, Null, Bool, Number, Text, List, Object };
    /// The reaction to an object that has the same key twice: keep the last value in files from outside, report an
    /// error in our own.
    enum class Duplicates { KeepLast, Refuse };

    Json() = default;
    Json(std::nullptr_t) : kind(Kind::Null) {}
    Json(bool value) : kind(Kind::Bool), flag(value) {}
    Json(int value) : Json(int64_t(value)) {}
    Json(int64_t value);
    Json(float value);
    Json(double value);
    Json(const char* value) : Json(std::string(value)) {}
    Json(std::string_view value) : Json(std::string(value)) {}
    Json(std::string value) : kind(Kind::Text), text(std::move(value)) {}
    static Json List() { return Json(Kind::List); }
    static Json Object() { return Json(Kind::Object); }

    static Result<Json> Parse(std::string_view text, Duplicates duplicates = Duplicates::KeepLast,
                              const JsonLimits& limits = {});

    Kind GetKind() const { return kind; }
    /// Returns false if the value is absent or null.
    explicit operator bool() const { return kind > Kind::Null; }
    bool IsText() const { return kind == Kind::Text; }
    bool IsNumber() const { return kind == Kind::Number; }
    bool IsList() const { return kind == Kind::List; }
    bool IsObject() const { return kind == Kind::Object; }

    const Json& operator[](std::string_view key) const;
    /// Returns an element of a list, or the value at this position in an object.
    const Json& operator[](size_t index) const;
    bool Has(std::string_view key) const;
    const std::string& KeyAt(size_t index) const;
    size_t Size() const { return items.size(); }
    auto begin() const { return items.begin(); }
    auto end() const { return items.end(); }

    /// Return the value as a number; integers are cut toward zero. A text counts as the number in it, or as 0 if it has
    /// none: "7" is 7, "x" is 0.
    int AsInt() const;
    int64_t AsInt64() const;
    float AsFloat() const;
    double AsDouble() const;
    /// Also returns true for the text "true" and for all numbers except 0.
    bool AsBool() const;
    /// Returns a text, a number as it was written, "true" or "false", and "" for all others.
    const std::string& AsText() const;
    /// Returns the value as JSON: 2, 1.0, "a". An absent value becomes null. With an indentation of 0 there is no white
    /// space.
    std::string Write(int indent = 0) const;
    void WriteTo(JsonWriter& writer) const;

    /// Add or replace a value and return it. If this is no list (for Add) or no object (for Set), it becomes an empty
    /// one first.
    Json& Add(Json value);
    Json& Set(std::string_view key, Json value);
    /// Returns the value for changing it, or null if the key is missing.
    Json* Find(std::string_view key);
    void Remove(std::string_view key);

private:
    friend class JsonTree;
    struct Keys;

    explicit Json(Kind kind) : kind(kind) {}
    size_t IndexOf(std::string_view key) const;
    Keys& OwnKeys();

    Kind kind = Kind::Absent;
    bool flag = false;
    std::string text; ///< characters of a text, digits of a number
    std::vector<Json> items;
    std::shared_ptr<Keys> keys; ///< names of the items of an object; shared by copies until one changes
};

} // namespace engine
