/// Constants and names of the binary file format, for BinaryWriter.cpp and BinaryReader.cpp only.
#pragma once

#include "engine/object/Type.h"

#include <stdexcept>
#include <string>

namespace engine::binary {

enum class Record : uint8_t {
    Header = 0,
    KnownClass = 1,  ///< an object of a class that was described before
    SystemClass = 4, ///< an object with the description of its class
    Class = 5,       ///< the same, of a class in a library
    Text = 6,
    Array = 7,
    Reference = 9,
    Null = 10,
    End = 11,
    Library = 12,
    PrimitiveArray = 15,
    TextArray = 17,
};

/// The type of a member or an element.
enum class Type : uint8_t { Primitive = 0, Text = 1, SystemClass = 3, Class = 4, TextArray = 6, PrimitiveArray = 7 };

enum class Primitive : uint8_t { Bool = 1, Double = 6, Int16 = 7, Int32 = 8, Int64 = 9, Int8 = 10, Float = 11 };

constexpr int LibraryId = 1, RootId = 2;
constexpr int MostNested = 200; ///< limit for records inside records

/// The names of the members that a list has in a file.
constexpr std::string_view Items = "_items", Size = "_size", Version = "_version";

struct Problem : std::runtime_error {
    using std::runtime_error::runtime_error;
};

inline bool IsPrimitive(const ValueType& type)
{
    return type.kind == Kind::Bool || type.kind == Kind::Int || type.kind == Kind::Enum || type.kind == Kind::Float;
}

inline Primitive PrimitiveOf(const ValueType& type)
{
    if (type.kind == Kind::Float)
        return type.size == sizeof(float) ? Primitive::Float : Primitive::Double;
    if (type.kind == Kind::Bool)
        return Primitive::Bool;
    if (type.kind == Kind::Enum)
        return Primitive::Int32;
    return type.size == 1   ? Primitive::Int8
           : type.size == 2 ? Primitive::Int16
           : type.size == 4 ? Primitive::Int32
                            : Primitive::Int64;
}

inline size_t SizeOf(Primitive type)
{
    switch (type) {
    case Primitive::Bool:
    case Primitive::Int8:
        return 1;
    case Primitive::Int16:
        return 2;
    case Primitive::Int32:
    case Primitive::Float:
        return 4;
    case Primitive::Int64:
    case Primitive::Double:
        return 8;
    }
    throw Problem("an unknown kind of number");
}

inline bool IsText(const ValueType& type) { return type.kind == Kind::Text || type.kind == Kind::OptionalText; }

/// Returns the name that a type has in a file.
inline std::string NameOf(const ValueType& type)
{
    if (IsPrimitive(type))
        return "Number" + std::to_string(int(PrimitiveOf(type)));
    if (IsText(type))
        return "Text";
    if (type.kind == Kind::List)
        return "List<" + NameOf(type.element()) + ">";
    if (type.kind == Kind::Record || type.kind == Kind::Owned)
        return std::string(type.classInfo().name);
    throw Problem("files can't hold a " + std::string(type.name));
}

} // namespace engine::binary
