/// Information about described classes at run time: names, fields, methods and enumerators. Used for scene data,
/// templates, stored records, calls from data, the console and drive scripts. Describe.h has the macros that describe a
/// class.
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

/// The kinds of values that a field can hold.
enum class Kind : uint8_t {
    Bool,
    Int,   ///< any integer: readInt and writeInt hide the width
    Float, ///< float or double: readFloat and writeFloat
    Text,
    OptionalText, ///< std::optional: absent and empty are different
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
    /// Returns the name of the value, or its number if it has no name.
    std::string Text(int64_t value) const;
};

/// Functions that handle a value of one C++ type for code that only has a pointer to it.
struct ValueType {
    Kind kind;
    std::string_view name; ///< for messages
    size_t size;
    bool plain; ///< may be copied byte by byte

    const ValueType& (*element)() = nullptr;
    ClassInfo& (*classInfo)() = nullptr;
    const EnumInfo& (*enumInfo)() = nullptr;
    const std::type_info* resource = nullptr;
    ArgumentKind eventArgument = {}; ///< the argument that an event passes to calls

    void (*assign)(void* to, const void* from) = nullptr;
    int64_t (*readInt)(const void*) = nullptr;
    void (*writeInt)(void*, int64_t) = nullptr;
    double (*readFloat)(const void*) = nullptr;
    void (*writeFloat)(void*, double) = nullptr;

    size_t (*count)(const void*) = nullptr;
    void* (*item)(void*, size_t) = nullptr;
    bool (*resize)(void*, size_t) = nullptr; ///< false if it is an array of another size

    Managed* (*target)(const void*) = nullptr;                       ///< a reference's target, null if it is false
    bool (*setTarget)(void*, Managed*) = nullptr;                    ///< false if the target is of another class
    void* (*pointee)(const void*, const std::type_info**) = nullptr; ///< most derived object behind a shared pointer
    void (*setPointee)(void*, const std::shared_ptr<void>& owner, void* adjusted) = nullptr;

    /// Returns true if the value is or contains a reference, an event or an owned record. Copies of it must be
    /// corrected.
    bool HoldsReferences() const;
};

enum class FieldUse : uint8_t {
    Stored,  ///< loaded, copied, saved and sent
    Runtime, ///< only readable by name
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

/// A record that an event passes to a call.
struct Payload {
    const void* record = nullptr;
    ClassInfo* type = nullptr;
};

/// Something that is loaded by path and is no data asset, such as a sprite, a clip or a font.
struct AnyResource {
    std::shared_ptr<void> value;
    const std::type_info* type = nullptr;
};

/// The argument of a call that data names. The types stand in the order of ArgumentKind.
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

    /// Calls the method, which may throw. The argument must be of the method's kind.
    void Call(void* object, const Argument& value = {}) const
    {
        invoke(static_cast<char*>(object) + baseOffset, *this, value);
    }
};

/// The hooks of each frame that a component class overrides. The frame only visits components that override one.
enum Hook : uint8_t { HookFixed = 1, HookFrame = 2, HookLate = 4 };

class ClassInfo {
public:
    std::string_view name;     ///< "GameUI"
    std::string_view fullName; ///< "rvx::GameUI"
    size_t size = 0;
    std::vector<Field> fields;   ///< those of BASES first, those of Component and Asset last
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
    /// Returns the base class's part of a most derived object, or null if the class doesn't have this base.
    void* Cast(void* object, const ClassInfo& base) const;

    const Field* FindField(std::string_view name) const;
    /// Returns the method that takes this kind of argument, or null. A method that takes a float also takes an int.
    const Method* FindMethod(std::string_view name, ArgumentKind argument) const;
    bool HasMethod(std::string_view name) const;

    Component* (*makeComponent)() = nullptr;         ///< null for abstract classes and records
    std::shared_ptr<void> (*makeRecord)() = nullptr; ///< null for abstract classes and components
    struct CopyPlan;
    std::shared_ptr<CopyPlan> copyPlan; ///< made when first copied

    enum class References : uint8_t { Unknown, Searching, None, Some };
    References references = References::Unknown; ///< whether a field holds references

    /// All components of this class in the scene and among the kept objects, in no order. Searches use this list. It
    /// may have components that were destroyed in this frame.
    std::vector<Managed*> instances;
};

namespace detail {
ClassInfo& FindOrDescribe(const std::type_info& type);
}

/// Returns the information about a class. For an interface that was never described, this is only its name and the
/// components that have it as a base.
template<class T> ClassInfo& ClassOf()
{
    // Not set by an initialiser, because the description of a class may call this function for the same class.
    static ClassInfo* info = nullptr;
    if (!info)
        info = &detail::FindOrDescribe(typeid(T));
    return *info;
}

/// Return the class, or null if there is none. A name may be short or full.
ClassInfo* FindClass(std::string_view name);
ClassInfo* FindClass(const std::type_info& type);
/// Returns the values of an enumeration. The list is empty if the enumeration was never described.
const EnumInfo& EnumOf(const std::type_info& type);
template<class E> const EnumInfo& EnumOf() { return EnumOf(typeid(E)); }
/// All described classes, in order of their names.
const std::map<std::string_view, ClassInfo*>& AllClasses();

/// Returns the end of a message about an unknown word: `, did you mean "x"?` with the candidate whose spelling is
/// nearest, or nothing if none is similar.
std::string Suggestion(std::string_view word, const std::vector<std::string_view>& candidates);
/// Returns the message for a class that FindClass doesn't know.
std::string UnknownClass(std::string_view name);

} // namespace engine
