/*
 * Holds the run-time tables of classes and enumerations, keyed by C++ type, and the searches over
 * them. A class registration only queues a describe function. The first lookup of that type takes
 * it off the queue and runs it, and the Describer methods then append bases, fields and methods to
 * the ClassInfo. Lookups by name first describe everything still queued, so their result doesn't
 * depend on what was used before. The searches on ClassInfo and EnumInfo walk the lists filled
 * this way, and unknown names are answered with the nearest known spelling.
 */
#include "engine/object/Type.h"

#include "engine/base/Log.h"
#include "engine/object/Describe.h"

#include <algorithm>
#include <typeindex>
#include <unordered_map>

namespace engine {

namespace {

// Other ClassInfos, byName and the static pointers in ClassOf keep addresses of entries in
// `types`, so an entry must stay for the whole run; nothing here erases one. The names are views,
// so the text given at registration must live as long.
struct Registry {
    struct Pending {
        std::string_view name;
        void (*describe)(ClassInfo&);
    };
    std::unordered_map<std::type_index, Pending> pending; ///< registered before main, not yet described
    std::unordered_map<std::type_index, std::unique_ptr<ClassInfo>> types;
    std::map<std::string_view, ClassInfo*> byName;
    std::unordered_map<std::type_index, std::unique_ptr<EnumInfo>> enums;
};

// Created on first use, so registrations in static initialisers work whichever source file is
// initialised first.
Registry& TheRegistry()
{
    static Registry registry;
    return registry;
}

std::string_view WithoutNamespace(std::string_view name)
{
    // Looks for the last "::" only before the template arguments: "a::Box<b::Item>" is cut at '<'
    // to "a::Box" and yields "Box<b::Item>", not "Item>".
    size_t end = name.find('<');
    size_t colon = name.substr(0, end).rfind("::");
    return colon == std::string_view::npos ? name : name.substr(colon + 2);
}

// Returns views into `names`, without copies. A comma at the very end adds no empty name, because
// the loop stops once start reaches the size: "A, x::B," gives "A" and "B".
std::vector<std::string_view> SplitNames(std::string_view names)
{
    std::vector<std::string_view> result;
    for (size_t start = 0; start < names.size();) {
        size_t comma = std::min(names.find(',', start), names.size());
        std::string_view name = names.substr(start, comma - start);
        // A piece of nothing but blanks becomes an empty name: the first search yields npos, which
        // min limits to the length, and in the next line npos + 1 wraps to 0.
        name.remove_prefix(std::min(name.find_first_not_of(" \n\t"), name.size()));
        name = name.substr(0, name.find_last_not_of(" \n\t") + 1);
        result.push_back(WithoutNamespace(name));
        start = comma + 1;
    }
    return result;
}

} // namespace

namespace detail {

// Creates the entry under the compiler's type name if it is new, then describes it if a
// registration waits. While its description runs, a nested call for the same type finds no waiting
// entry and gets the partly filled info back, so recursion ends.
static ClassInfo& FindOrDescribe(std::type_index type)
{
    Registry& registry = TheRegistry();
    auto& place = registry.types[type];
    if (!place) {
        place = std::make_unique<ClassInfo>();
        // A class is its own first ancestor at offset 0. IsA and Cast therefore need no special
        // case for the same class, and AddBase passes the base itself on with the base's
        // ancestors.
        place->ancestors.push_back({place.get(), 0});
        place->fullName = place->name = type.name();
    }
    ClassInfo& info = *place;
    auto waiting = registry.pending.find(type);
    if (waiting == registry.pending.end())
        return info;
    Registry::Pending pending = waiting->second;
    registry.pending.erase(waiting); // before describing, because the description may need this class
    info.fullName = pending.name;
    info.name = WithoutNamespace(pending.name);
    pending.describe(info);
    // The first class keeps a short name that is used twice. The second stays in `types`, where
    // FindClass still finds it by its full name.
    auto [entry, isNew] = registry.byName.emplace(info.name, &info);
    if (!isNew)
        LogError("two classes are called {}: {} and {}", info.name, entry->second->fullName, info.fullName);
    return info;
}

ClassInfo& FindOrDescribe(const std::type_info& type) { return FindOrDescribe(std::type_index(type)); }

// The name matters only to the call that creates the entry. Later calls return the same object,
// whatever name they pass.
const EnumInfo& EnumOf(const std::type_info& type, std::string_view name)
{
    auto& place = TheRegistry().enums[type];
    if (!place)
        place = std::make_unique<EnumInfo>(EnumInfo{WithoutNamespace(name), {}});
    return *place;
}

ClassRegistration::ClassRegistration(const std::type_info& type, std::string_view name, void (*describe)(ClassInfo&))
{
    // Ignores a type that is already queued or already has an entry. Describing a class twice
    // could list its fields twice, since AddFields only appends.
    if (!TheRegistry().types.contains(type))
        TheRegistry().pending.try_emplace(type, Registry::Pending{name, describe});
}

EnumRegistration::EnumRegistration(const std::type_info& type, std::string_view name, std::string_view names,
                                   std::initializer_list<int64_t> values,
                                   std::initializer_list<std::string_view> descriptions)
{
    // The cast is allowed because the registry creates the object as non-const.
    EnumInfo& info = const_cast<EnumInfo&>(EnumOf(type, name));
    std::vector<std::string_view> split = SplitNames(names);
    // Names and values are paired by position, so there must be at least as many names as values.
    // Descriptions may be fewer; the rest stay empty.
    for (size_t i = 0; i < values.size(); ++i)
        info.entries.push_back({split[i], values.begin()[i], i < descriptions.size() ? descriptions.begin()[i] : ""});
    // Stable, so enumerators that share a value keep their declared order and Find returns the
    // first: B=1, A=0, C=1 becomes A, B, C, and 1 is shown as B.
    std::stable_sort(info.entries.begin(), info.entries.end(), [](auto& a, auto& b) { return a.value < b.value; });
}

} // namespace detail

// Copies what the base has into the derived class, so that searches need not climb. The base must
// be fully described by then, as later additions to it don't arrive here. `offset` is where the
// base part begins in the derived object.
void Describer::AddBase(ClassInfo& base, ptrdiff_t offset)
{
    if (info.IsA(base))
        return;
    // Offsets add up: a base at 16 whose own base lies at 8 gives 24. An ancestor reached by two
    // paths keeps the offset of the first.
    for (const ClassInfo::Ancestor& ancestor : base.ancestors)
        if (!info.IsA(*ancestor.type))
            info.ancestors.push_back({ancestor.type, ancestor.offset + offset});
    for (Field field : base.fields) {
        // For a static member, place is an absolute address, which must not move with the base.
        if (!field.isStatic)
            field.place += offset;
        info.fields.push_back(field);
    }
    for (Method method : base.methods) {
        // Call adds this offset to the object pointer, so a method of the base receives the base's
        // part of the object.
        method.baseOffset += offset;
        info.methods.push_back(method);
    }
    // Zero counts as not set: an order already present wins, then the first base with another
    // value.
    if (!info.frameOrder)
        info.frameOrder = base.frameOrder;
    info.hasRect |= base.hasRect;
}

void Describer::AddFields(std::string_view names, std::initializer_list<MemberAddress> members, FieldUse use)
{
    std::vector<std::string_view> split = SplitNames(names);
    for (size_t i = 0; i < members.size(); ++i) {
        const MemberAddress& member = members.begin()[i];
        const char* address = static_cast<const char*>(member.address);
        // Tells static members from ordinary ones by address, so info.size must be set before.
        // With self at 1000 and size 64, a member at 1024 gets offset 24, while one at 5000 is
        // static and keeps its address.
        bool inside = address >= self && address < self + info.size;
        info.fields.push_back({split[i], member.type, use, !inside, inside ? size_t(address - self) : size_t(address)});
    }
}

const EnumInfo::Entry* EnumInfo::Find(int64_t value) const
{
    for (const Entry& entry : entries)
        if (entry.value == value)
            return &entry;
    return nullptr;
}

const EnumInfo::Entry* EnumInfo::Find(std::string_view text) const
{
    for (const Entry& entry : entries)
        if (entry.name == text)
            return &entry;
    return nullptr;
}

std::string EnumInfo::Text(int64_t value) const
{
    const Entry* entry = Find(value);
    return entry ? std::string(entry->name) : std::to_string(value);
}

bool ClassInfo::IsA(const ClassInfo& other) const
{
    for (const Ancestor& ancestor : ancestors)
        if (ancestor.type == &other)
            return true;
    return false;
}

// The object must be the start of a most derived object of exactly this class, because the offsets
// are counted from there.
void* ClassInfo::Cast(void* object, const ClassInfo& base) const
{
    for (const Ancestor& ancestor : ancestors)
        if (ancestor.type == &base)
            return static_cast<char*>(object) + ancestor.offset;
    return nullptr;
}

const Field* ClassInfo::FindField(std::string_view text) const
{
    // From the end, because a derived class may have a field with the name of one in its base.
    for (size_t i = fields.size(); i-- > 0;)
        if (fields[i].name == text)
            return &fields[i];
    return nullptr;
}

// An exact match wins even if it comes later; the first float method is only remembered for an
// int. Call expects the method's own kind, so after such a match the caller has to convert the
// value.
const Method* ClassInfo::FindMethod(std::string_view text, ArgumentKind argument) const
{
    const Method* near = nullptr;
    for (const Method& method : methods) {
        if (method.name != text)
            continue;
        if (method.argument == argument)
            return &method;
        if (argument == ArgumentKind::Int && method.argument == ArgumentKind::Float && !near)
            near = &method;
    }
    return near;
}

bool ClassInfo::HasMethod(std::string_view text) const
{
    return std::any_of(methods.begin(), methods.end(), [&](const Method& method) { return method.name == text; });
}

std::string_view NameOf(ArgumentKind kind)
{
    // Indexed by the number of the kind, so the texts must stand in the order of ArgumentKind.
    constexpr std::string_view names[] = {"no argument", "a bool",   "an int",   "a float",   "a text",
                                          "an object",   "an asset", "a record", "a resource"};
    return names[size_t(kind)];
}

static void DescribePending()
{
    // Takes the first entry anew each time, because describing one class erases its entry and may
    // erase others, which would invalidate an iterator.
    while (!TheRegistry().pending.empty())
        detail::FindOrDescribe(TheRegistry().pending.begin()->first);
}

ClassInfo* FindClass(std::string_view name)
{
    DescribePending();
    Registry& registry = TheRegistry();
    // The search drops the namespace, so the hit must be compared again: "other::GameUI" finds the
    // entry of "rvx::GameUI" but must not return it.
    if (auto found = registry.byName.find(WithoutNamespace(name)); found != registry.byName.end())
        if (name == found->second->name || name == found->second->fullName)
            return found->second;
    // Reaches classes that lost their short name to another class, and those that have an entry
    // but no description.
    for (auto& [type, info] : registry.types)
        if (info->fullName == name)
            return info.get();
    return nullptr;
}

ClassInfo* FindClass(const std::type_info& type)
{
    DescribePending();
    auto found = TheRegistry().types.find(type);
    return found == TheRegistry().types.end() ? nullptr : found->second.get();
}

const EnumInfo& EnumOf(const std::type_info& type) { return detail::EnumOf(type, type.name()); }

const std::map<std::string_view, ClassInfo*>& AllClasses()
{
    DescribePending();
    return TheRegistry().byName;
}

// A list asks its element type. A record asks its fields once and keeps the answer in its
// ClassInfo, so the fields must be complete before the first call.
bool ValueType::HoldsReferences() const
{
    if (kind == Kind::Reference || kind == Kind::Event || kind == Kind::Owned)
        return true;
    if (kind == Kind::List)
        return element().HoldsReferences();
    if (kind != Kind::Record)
        return false;
    ClassInfo& record = classInfo();
    if (record.references == ClassInfo::References::Unknown) {
        record.references =
            ClassInfo::References::Searching; // ends the recursion: a record may hold a list of its own type
        bool some = std::any_of(record.fields.begin(), record.fields.end(),
                                [](const Field& field) { return field.type->HoldsReferences(); });
        record.references = some ? ClassInfo::References::Some : ClassInfo::References::None;
    }
    return record.references == ClassInfo::References::Some;
}

// Counts the insertions, deletions and replacements that turn a into b, ignoring case. One row is
// enough: row[j] is the distance from the current start of a to the first j letters of b, and
// diagonal saves the value that row[j - 1] had one round before.
static size_t EditDistance(std::string_view a, std::string_view b)
{
    std::vector<size_t> row(b.size() + 1);
    for (size_t j = 0; j <= b.size(); ++j)
        row[j] = j;
    for (size_t i = 1; i <= a.size(); ++i) {
        size_t diagonal = std::exchange(row[0], i);
        for (size_t j = 1; j <= b.size(); ++j) {
            bool same = std::tolower(uint8_t(a[i - 1])) == std::tolower(uint8_t(b[j - 1]));
            size_t best = std::min({row[j] + 1, row[j - 1] + 1, diagonal + (same ? 0 : 1)});
            diagonal = std::exchange(row[j], best);
        }
    }
    return row[b.size()];
}

std::string Suggestion(std::string_view word, const std::vector<std::string_view>& candidates)
{
    std::string_view best;
    // The distance must stay below this limit, which grows with the word: 6 letters give 6 / 3 + 2
    // = 4, so at most 3 edits. It shrinks with each better candidate, and on a tie the earlier one
    // stays.
    size_t bestDistance = std::min<size_t>(word.size(), 100) / 3 + 2;
    for (std::string_view candidate : candidates) {
        // Skips names whose length differs too much. Otherwise very long names from outside would take much time.
        if (candidate.size() > word.size() + bestDistance || word.size() > candidate.size() + bestDistance)
            continue;
        size_t distance = EditDistance(word, candidate);
        if (distance < bestDistance) {
            bestDistance = distance;
            best = candidate;
        }
    }
    // Compares with case, unlike the distance: for "gameui" the candidate "GameUI" has distance 0
    // and is still suggested.
    const bool isThere = best == word; // the word is known and wrong for another reason
    return best.empty() || isThere ? "" : fmt::format(", did you mean \"{}\"?", best);
}

std::string UnknownClass(std::string_view name)
{
    std::vector<std::string_view> names;
    for (auto& [known, info] : AllClasses())
        names.push_back(known);
    return fmt::format("unknown class \"{}\"{}", name, Suggestion(name, names));
}

} // namespace engine
