#include "engine/base/Json.h"

#include "engine/base/JsonWriter.h"
#include "engine/base/Numbers.h"
#include "engine/base/Unicode.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>
#include <unordered_map>

namespace engine {

/// The keys of an object. Big objects, such as translations, have an index; small ones are searched key by key.
struct Json::Keys {
    static constexpr size_t Small = 12;

    std::vector<std::string> names;
    std::unordered_map<std::string_view, size_t> index;

    Keys() = default;
    Keys(const Keys& other) : names(other.names) { Renew(); }
    Keys& operator=(const Keys&) = delete;

    void Add(std::string_view name)
    {
        bool moves = names.size() == names.capacity();
        names.emplace_back(name);
        if (names.size() > Small && !moves && !index.empty())
            index.emplace(names.back(), names.size() - 1);
        else if (names.size() > Small)
            Renew();
    }

    void Renew()
    {
        index.clear();
        for (size_t i = 0; names.size() > Small && i < names.size(); i++)
            index.emplace(names[i], i);
    }

    size_t Find(std::string_view name) const
    {
        if (names.size() > Small) {
            auto found = index.find(name);
            return found == index.end() ? std::string::npos : found->second;
        }
        for (size_t i = 0; i < names.size(); i++)
            if (names[i] == name)
                return i;
        return std::string::npos;
    }
};

namespace {

const Json& Absent()
{
    static const Json absent;
    return absent;
}

const std::string& NamedText(int which)
{
    static const std::string texts[] = {"", "false", "true"};
    return texts[which];
}

std::string WriteNumber(auto value) { return JsonWriter().Number(value).Take(); }

} // namespace

/// Builds the tree from the reader's events.
class JsonTree : public JsonEvents {
public:
    explicit JsonTree(Json::Duplicates duplicates) : duplicates(duplicates) {}

    Json root;

    void Null() override { Put(Json::Kind::Null); }
    void Bool(bool value) override { Put(Json::Kind::Bool).flag = value; }
    void Number(double, std::string_view text) override { Put(Json::Kind::Number).text = text; }
    void Text(std::string_view text) override { Put(Json::Kind::Text).text = text; }
    void BeginObject() override { open.push_back(&Put(Json::Kind::Object)); }
    void BeginList() override { open.push_back(&Put(Json::Kind::List)); }
    void EndObject() override { open.pop_back(); }
    void EndList() override { open.pop_back(); }
    void Key(std::string_view name) override
    {
        key = name;
        if (duplicates == Json::Duplicates::Refuse && open.back()->Has(name))
            Stop(fmt::format("the key \"{}\" appears twice in this object", name));
    }

private:
    Json& Put(Json::Kind kind)
    {
        if (open.empty())
            return root = Json(kind);
        Json& parent = *open.back();
        if (parent.IsObject())
            return parent.Set(key, Json(kind));
        // Saves allocations, because most lists of a chart are notes of three or four values.
        if (parent.items.empty())
            parent.items.reserve(4);
        return parent.items.emplace_back(Json(kind));
    }

    Json::Duplicates duplicates;
    std::vector<Json*> open; ///< the pointers stay valid, because only the last value grows
    std::string key;
};

Json::Json(int64_t value) : kind(Kind::Number), text(WriteNumber(value)) {}
Json::Json(float value) : kind(std::isfinite(value) ? Kind::Number : Kind::Null), text(WriteNumber(value)) {}
Json::Json(double value) : kind(std::isfinite(value) ? Kind::Number : Kind::Null), text(WriteNumber(value)) {}

Result<Json> Json::Parse(std::string_view text, Duplicates duplicates, const JsonLimits& limits)
{
    JsonTree tree(duplicates);
    auto read = ReadJson(text, tree, limits);
    if (!read)
        return Error{read.Message()};
    return std::move(tree.root);
}

size_t Json::IndexOf(std::string_view key) const { return keys ? keys->Find(key) : std::string::npos; }
bool Json::Has(std::string_view key) const { return IndexOf(key) < items.size(); }
const Json& Json::operator[](std::string_view key) const { return (*this)[IndexOf(key)]; }
const Json& Json::operator[](size_t index) const { return index < items.size() ? items[index] : Absent(); }
const std::string& Json::KeyAt(size_t index) const
{
    return keys && index < items.size() ? keys->names[index] : NamedText(0);
}

double Json::AsDouble() const
{
    if (kind == Kind::Bool)
        return flag;
    return ParseDoubleStrict(text).value_or(0);
}

float Json::AsFloat() const { return kind == Kind::Bool ? float(flag) : ParseFloatStrict(text).value_or(0); }

int64_t Json::AsInt64() const
{
    if (auto whole = ParseInt64(text))
        return *whole;
    constexpr double limit = 9.2e18;
    return int64_t(std::clamp(AsDouble(), -limit, limit));
}

int Json::AsInt() const { return ToInt(AsDouble()); }

bool Json::AsBool() const { return kind == Kind::Text ? EqualsIgnoreCase(text, "true") : AsDouble() != 0; }

const std::string& Json::AsText() const { return kind == Kind::Bool ? NamedText(flag ? 2 : 1) : text; }

std::string Json::Write(int indent) const
{
    JsonWriter writer(indent);
    WriteTo(writer);
    return writer.Take();
}

void Json::WriteTo(JsonWriter& writer) const
{
    switch (kind) {
    case Kind::Absent:
    case Kind::Null:
        writer.Null();
        break;
    case Kind::Bool:
        writer.Bool(flag);
        break;
    case Kind::Number:
        writer.Raw(text);
        break;
    case Kind::Text:
        writer.Text(text);
        break;
    case Kind::List:
        writer.BeginList();
        for (const Json& item : items)
            item.WriteTo(writer);
        writer.EndList();
        break;
    case Kind::Object:
        writer.BeginObject();
        for (size_t i = 0; i < items.size(); i++) {
            writer.Key(keys->names[i]);
            items[i].WriteTo(writer);
        }
        writer.EndObject();
        break;
    }
}

Json::Keys& Json::OwnKeys()
{
    if (!keys)
        keys = std::make_shared<Keys>();
    else if (keys.use_count() > 1)
        keys = std::make_shared<Keys>(*keys);
    return *keys;
}

Json& Json::Add(Json value)
{
    if (kind != Kind::List)
        *this = List();
    return items.emplace_back(std::move(value));
}

Json& Json::Set(std::string_view key, Json value)
{
    if (kind != Kind::Object)
        *this = Object();
    if (size_t found = IndexOf(key); found < items.size())
        return items[found] = std::move(value);
    OwnKeys().Add(key);
    return items.emplace_back(std::move(value));
}

Json* Json::Find(std::string_view key)
{
    size_t found = IndexOf(key);
    return found < items.size() ? &items[found] : nullptr;
}

void Json::Remove(std::string_view key)
{
    size_t found = IndexOf(key);
    if (found >= items.size())
        return;
    Keys& own = OwnKeys();
    own.names.erase(own.names.begin() + ptrdiff_t(found));
    own.Renew();
    items.erase(items.begin() + ptrdiff_t(found));
}

} // namespace engine
