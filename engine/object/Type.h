/// Described classes at run time: names, fields, methods and enumerators. Scene data, templates, stored records, calls
/// from data, the console and drive scripts all rest on this one table. Classes are described with Describe.h.
#pragma once

#include "engine/object/Managed.h"

#include <array>
#include <cstddef>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <variant>
#include <vector>

namespace engine {

class Asset;
class ClassInfo;
class Component;
class Describer;
class EventBase;

/// What a field can hold.
enum class Kind : uint8_t {
    Bool,
    Int,   ///< any integer: readInt and writeInt hide the width
    Float, ///< float or double: readFloat and writeFloat
    Text,
    OptionalText, ///< tells absent from empty
    Enum,
    Vec2,
    Vec3,
    Color,
    Rect,
    Bytes,
    Record,    ///< a described class by value
    List,      ///< vector or array of `element`
    Reference, ///< Ref to an object, component or interface
    Asset,     ///< shared data asset
    Owned,     ///< shared_ptr to a described record; the data may name a derived class
    Resource,  ///< shared sprite, clip, font, material ...: found by path and `resource`
    Event,     ///< calls bound in data
};

enum class ArgumentKind : uint8_t { None, Bool, Int, Float, Text, Object, Asset, Record, Resource };

struct EnumInfo {
    struct Entry {
        std::string_view name;
        int64_t value;
        std::string_view description; ///< empty when none
    };
    std::string_view name;
    std::vector<Entry> entries; ///< in numeric order

    const Entry* Find(int64_t value) const;
    const Entry* Find(std::string_view name) const;
    /// The name, or the number for values without one.
    std::string Text(int64_t value) const;
};

/// How to handle a value of one C++ type without knowing it.
struct ValueType {
    Kind kind;
    std::string_view name; ///< as messages tell it
    size_t size;
    bool plain; ///< may be copied byte by byte

    const ValueType& (*element)() = nullptr;
    ClassInfo& (*classInfo)() = nullptr;
    const EnumInfo& (*enumInfo)() = nullptr;
    const std::type_info* resource = nullptr;
    ArgumentKind eventArgument = {}; ///< what an event hands on

    void (*assign)(void* to, const void* from) = nullptr;
    int64_t (*readInt)(const void*) = nullptr;
    void (*writeInt)(void*, int64_t) = nullptr;
    double (*readFloat)(const void*) = nullptr;
    void (*writeFloat)(void*, double) = nullptr;

    size_t (*count)(const void*) = nullptr;
    void* (*item)(void*, size_t) = nullptr;
    bool (*resize)(void*, size_t) = nullptr; ///< false when an array has another size

    Managed* (*target)(const void*) = nullptr;                       ///< of a reference, null when it tests false
    bool (*setTarget)(void*, Managed*) = nullptr;                    ///< false when the target is of another class
    void* (*pointee)(const void*, const std::type_info**) = nullptr; ///< most derived object behind a shared pointer
    void (*setPointee)(void*, const std::shared_ptr<void>& owner, void* adjusted) = nullptr;

    /// Whether it is a reference, a call list or an owned record, or has one anywhere in it: copies must be mended.
    bool HoldsReferences() const;
};

enum class FieldUse : uint8_t {
    Stored,  ///< loaded, copied, on the wire
    Runtime, ///< readable by name only
};

struct Field {
    std::string_view name;
    const ValueType* type;
    FieldUse use;
    bool isStatic;
    size_t place; ///< offset in the object, or the address of a static member

    void* In(void* object) const
    {
        return isStatic ? reinterpret_cast<void*>(place) : static_cast<char*>(object) + place;
    }
    const void* In(const void* object) const { return In(const_cast<void*>(object)); }
};

/// Any record that an event hands on.
struct Payload {
    const void* record = nullptr;
    ClassInfo* type = nullptr;
};

/// A sprite, a clip, a font: anything that is loaded by path and is no data asset.
struct AnyResource {
    std::shared_ptr<void> value;
    const std::type_info* type = nullptr;
};

/// The one argument of a call named by data. Its place in the list is its ArgumentKind.
using Argument = std::variant<std::monostate, bool, int, float, std::string, Ref<Managed>, std::shared_ptr<Asset>,
                              Payload, AnyResource>;
inline ArgumentKind KindOf(const Argument& argument) { return ArgumentKind(argument.index()); }
std::string_view NameOf(ArgumentKind kind);

struct Method {
    std::string_view name;
    ArgumentKind argument;
    bool isOpen;   ///< may be named by downloaded content too
    bool isStatic; ///< needs no object
    ptrdiff_t baseOffset;
    std::array<std::byte, 2 * sizeof(void*)> member; ///< the member pointer's bytes
    void (*invoke)(void* object, const Method&, const Argument&);
    const ValueType& (*argumentType)() = nullptr; ///< null without argument, and for records

    /// Calls it; throws what the method throws. The argument must be of the method's kind.
    void Call(void* object, const Argument& value = {}) const
    {
        invoke(static_cast<char*>(object) + baseOffset, *this, value);
    }
};

/// Which hooks a component class overrides: a class without a frame hook never enters the frame's list.
enum Hook : uint8_t { HookFixed = 1, HookFrame = 2, HookLate = 4 };

class ClassInfo {
public:
    std::string_view name;     ///< "GameUI"
    std::string_view fullName; ///< "rvx::GameUI"
    size_t size = 0;
    std::vector<Field> fields;   ///< base class first, then in order of declaration
    std::vector<Method> methods; ///< the class's own first
    uint8_t hooks = 0;
    int frameOrder = 0;   ///< smaller runs earlier within a frame
    bool isOpen = false;  ///< may be named by downloaded content
    bool hasRect = false; ///< components only: their object is an interface element

    struct Ancestor {
        ClassInfo* type;
        ptrdiff_t offset;
    };
    std::vector<Ancestor> ancestors; ///< itself, then all bases and interfaces

    bool IsA(const ClassInfo& other) const;
    /// The part of a most derived object that is the given base; null when it isn't one.
    void* Cast(void* object, const ClassInfo& base) const;

    const Field* FindField(std::string_view name) const;
    /// The method that takes this kind of argument. An int fits a float.
    const Method* FindMethod(std::string_view name, ArgumentKind argument) const;
    bool HasMethod(std::string_view name) const;

    Component* (*makeComponent)() = nullptr;         ///< null for abstract classes and records
    std::shared_ptr<void> (*makeRecord)() = nullptr; ///< null for abstract classes and components
    struct CopyPlan;
    std::shared_ptr<CopyPlan> copyPlan; ///< made when first copied

    enum class References : uint8_t { Unknown, Searching, None, Some };
    References references = References::Unknown; ///< whether any field holds one

    /// Living components of this class in scenes and among the kept objects, for searches. In no order.
    std::vector<Managed*> instances;
};

namespace detail {
ClassInfo& FindOrDescribe(const std::type_info& type);
}

/// What is known of a class. Interfaces that were never described have a name and can be searched for.
template<class T> ClassInfo& ClassOf()
{
    // Not initialised in its declaration: a class may be asked for while it is being described.
    static ClassInfo* info = nullptr;
    if (!info)
        info = &detail::FindOrDescribe(typeid(T));
    return *info;
}

/// By short or full name; null when there is none.
ClassInfo* FindClass(std::string_view name);
ClassInfo* FindClass(const std::type_info& type);
/// Without entries when the enumeration was never described.
const EnumInfo& EnumOf(const std::type_info& type);
template<class E> const EnumInfo& EnumOf() { return EnumOf(typeid(E)); }
/// All described classes, in order of their names.
const std::map<std::string_view, ClassInfo*>& AllClasses();

/// The end of a message about an unknown word: `, did you mean "x"?` with the candidate that is spelt most like it, or
/// nothing when none comes near.
std::string Suggestion(std::string_view word, const std::vector<std::string_view>& candidates);
/// The message for a class that FindClass doesn't know.
std::string UnknownClass(std::string_view name);

} // namespace engine
