/// JSON as a tree that keeps the order of its keys and the exact text of its numbers.
/// Asking for what is not there is no mistake: absent values chain on, `json["song"]["notes"][3].AsInt()` is 0 then.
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
    /// Files from outside keep the last of two equal keys, our own hand-written ones must not have any.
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
    /// False for what is absent or null.
    explicit operator bool() const { return kind > Kind::Null; }
    bool IsText() const { return kind == Kind::Text; }
    bool IsNumber() const { return kind == Kind::Number; }
    bool IsList() const { return kind == Kind::List; }
    bool IsObject() const { return kind == Kind::Object; }

    const Json& operator[](std::string_view key) const;
    /// An element of a list, or a value of an object in its order.
    const Json& operator[](size_t index) const;
    bool Has(std::string_view key) const;
    const std::string& KeyAt(size_t index) const;
    size_t Size() const { return items.size(); }
    auto begin() const { return items.begin(); }
    auto end() const { return items.end(); }

    /// Numbers are cut toward zero; texts count when they hold a number ("7" is 7, "x" is 0).
    int AsInt() const;
    int64_t AsInt64() const;
    float AsFloat() const;
    double AsDouble() const;
    bool AsBool() const;
    /// The characters of a text, a number as it was written, "true" or "false"; else "".
    const std::string& AsText() const;
    /// The value as JSON: 2, 1.0, "a". Absent is null. Without an indentation there is no white space.
    std::string Write(int indent = 0) const;
    void WriteTo(JsonWriter& writer) const;

    /// These turn another kind of value into a list or an object, and return the value that was put in.
    Json& Add(Json value);
    Json& Set(std::string_view key, Json value);
    /// The value to change, or null when there is none.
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
