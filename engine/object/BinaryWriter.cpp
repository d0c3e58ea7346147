/*
 * Turns an object and everything it holds into one binary text of numbered records. Write queues
 * the root, and each object taken from the queue writes its own record, while WriteValue puts the
 * lists and records inside it at the back of the queue and leaves just their ids in the output.
 * Ids come from nextId in the order of discovery, and the maps shared and classes let later
 * records point back to earlier ones. This state isn't reset, so a GraphWriter serves one call. A
 * Problem thrown on the way ends the work and becomes the Error that WriteBinary returns.
 */
#include "engine/object/BinaryFormat.h"
#include "engine/object/RecordBinary.h"

#include <bit>
#include <deque>
#include <map>
#include <optional>
#include <vector>

namespace engine {

namespace {

using namespace binary;

class GraphWriter {
public:
    // The queue keeps plain addresses, so the object and all it holds must stay alive and
    // unchanged until this returns.
    std::string Write(const ValueType& type, const void* object)
    {
        Put(Record::Header);
        for (int number : {RootId, -1, 1, 0}) // the root object, no header object, version 1.0
            Put(number);
        Put(Record::Library);
        Put(LibraryId);
        Put("RVX");
        // The header has already named RootId as the root, so the root must be the first to take
        // an id.
        nextId = RootId;
        Later(type, object, 0);
        // Objects are written one after the other and not inside each other, so that no recursion is needed.
        for (; !waiting.empty(); waiting.pop_front())
            WriteObject(waiting.front());
        Put(Record::End);
        // A member isn't moved by a plain return, so without std::move the whole output would be
        // copied.
        return std::move(out);
    }

private:
    /// An object that is still to be written: a record, a list or the elements of a list.
    struct Waiting {
        int id;
        // Null for lists and their elements, which is how WriteObject tells them from records.
        const ClassInfo* record;
        const ValueType* list;
        // A list passes through the queue twice: first with false for its own record, then with
        // true for its elements.
        bool isElements;
        const void* object;
        int depth;
    };

    // Writes the low byte first, whatever the byte order of the machine. 258 in 4 bytes becomes 02
    // 01 00 00, and -1 becomes four bytes FF, because the conversion to 64 bits extends the sign.
    template<class T> void PutBits(T bits, size_t size)
    {
        for (size_t i = 0; i < size; ++i)
            out += char(uint64_t(bits) >> (8 * i));
    }
    void Put(int number) { PutBits(number, 4); }
    void Put(Record record) { PutBits(uint8_t(record), 1); }
    void Put(std::string_view text)
    {
        // The length goes first in groups of 7 bits, lowest group first, and a set top bit says
        // that more follow. A length of 300 is written as AC 02, one of 5 as 05.
        size_t length = text.size();
        for (; length >= 0x80; length >>= 7)
            out += char(length | 0x80);
        (out += char(length)) += text;
    }

    /// Adds an object to the queue. Returns its id, which the caller writes in its place.
    int Later(const ValueType& type, const void* object, int depth)
    {
        if (depth > MostNested)
            throw Problem("records are nested too deeply");
        const bool isList = type.kind == Kind::List;
        if (!isList && type.kind != Kind::Record)
            throw Problem("files can't hold a " + std::string(type.name));
        // The id is reserved now and its record follows later, so the output may refer to objects
        // that come after the reference.
        waiting.push_back({nextId, isList ? nullptr : &type.classInfo(), &type, false, object, depth});
        return nextId++;
    }

    // Returns 0 for null and the earlier id for a record that is already known, so two fields that
    // own the same record refer to one copy and cycles come to an end. The depth starts again at
    // 0, because a long chain of owned records isn't nesting.
    int LaterShared(const ValueType& type, const void* value)
    {
        const std::type_info* actual = nullptr;
        const void* record = type.pointee(value, &actual);
        if (!record)
            return 0;
        auto [known, isNew] = shared.try_emplace(record, nextId);
        if (isNew)
            waiting.push_back({nextId++, FindClass(*actual), nullptr, false, record, 0});
        return known->second;
    }

    void WriteNumber(const ValueType& type, const void* value)
    {
        const Primitive primitive = PrimitiveOf(type);
        if (primitive == Primitive::Float)
            PutBits(std::bit_cast<uint32_t>(float(type.readFloat(value))), 4);
        else if (primitive == Primitive::Double)
            PutBits(std::bit_cast<uint64_t>(type.readFloat(value)), 8);
        else
            PutBits(type.readInt(value), SizeOf(primitive));
    }

    // Each text takes a new id, even if an equal text was written before, and stands directly in
    // the record of its owner.
    void WriteText(const std::string& text)
    {
        Put(Record::Text);
        Put(nextId++);
        Put(std::string_view(text));
    }

    void WriteReference(int id)
    {
        Put(id ? Record::Reference : Record::Null);
        if (id)
            Put(id);
    }

    // Numbers and texts are written in place, everything else as a reference. This must agree with
    // what KindOf and DescribeType announce for the same type.
    void WriteValue(const ValueType& type, const void* value, int depth)
    {
        if (IsPrimitive(type))
            return WriteNumber(type, value);
        if (type.kind == Kind::Text)
            return WriteText(*static_cast<const std::string*>(value));
        if (type.kind == Kind::OptionalText) {
            auto& text = *static_cast<const std::optional<std::string>*>(value);
            return text ? WriteText(*text) : WriteReference(0);
        }
        WriteReference(type.kind == Kind::Owned ? LaterShared(type, value) : Later(type, value, depth));
    }

    /// Returns the first part of a member's type. A class lists this part for all its members, then what DescribeType
    /// writes for all of them.
    static binary::Type KindOf(const ValueType& type)
    {
        return IsPrimitive(type)         ? binary::Type::Primitive
               : IsText(type)            ? binary::Type::Text
               : type.kind == Kind::List ? binary::Type::SystemClass
                                         : binary::Type::Class;
    }
    // A number type adds one byte, a text nothing, a list its name, and a record its name and the
    // library's id.
    void DescribeType(const ValueType& type)
    {
        if (IsPrimitive(type))
            PutBits(uint8_t(PrimitiveOf(type)), 1);
        else if (!IsText(type))
            Put(NameOf(type));
        if (KindOf(type) == binary::Type::Class)
            Put(LibraryId);
    }

    /// Writes the beginning of an object. Returns true for the first object of a class, whose members must then be
    /// described.
    bool BeginObject(Record record, int id, const std::string& name)
    {
        // Remembers the id of the first object of each class. If object 1 describes a class and
        // object 5 has the same class, object 5 writes KnownClass, 5 and 1 instead of the
        // description.
        auto [known, isNew] = classes.try_emplace(name, id);
        Put(isNew ? record : Record::KnownClass);
        Put(id);
        isNew ? Put(name) : Put(known->second);
        return isNew;
    }

    void WriteObject(const Waiting& one)
    {
        if (one.record)
            WriteRecord(one);
        else
            one.isElements ? WriteElements(one) : WriteList(one);
    }

    void WriteRecord(const Waiting& one)
    {
        // Names, kinds, type details and values are written in four passes over this one list.
        // They must keep the same order, also between objects, because later objects of the class
        // rely on the first one's description.
        std::vector<const Field*> members;
        for (const Field& field : one.record->fields)
            if (field.use == FieldUse::Stored && !field.isStatic)
                members.push_back(&field);
        if (BeginObject(Record::Class, one.id, std::string(one.record->name))) {
            Put(int(members.size()));
            for (const Field* member : members)
                Put(member->name);
            for (const Field* member : members)
                PutBits(uint8_t(KindOf(*member->type)), 1);
            for (const Field* member : members)
                DescribeType(*member->type);
            Put(LibraryId);
        }
        for (const Field* member : members)
            WriteValue(*member->type, member->In(one.object), one.depth + 1);
    }

    // A list is written as an object with three members: a reference to its elements, their count
    // and a version that is 0 here.
    void WriteList(const Waiting& one)
    {
        const ValueType& element = one.list->element();
        if (BeginObject(Record::SystemClass, one.id, NameOf(*one.list))) {
            Put(3);
            for (std::string_view member : {Items, Size, Version})
                Put(member);
            const binary::Type items = IsPrimitive(element) ? binary::Type::PrimitiveArray
                                       : IsText(element)    ? binary::Type::TextArray
                                                            : KindOf(element);
            for (binary::Type type : {items, binary::Type::Primitive, binary::Type::Primitive})
                PutBits(uint8_t(type), 1);
            if (IsPrimitive(element))
                PutBits(uint8_t(PrimitiveOf(element)), 1);
            else if (!IsText(element))
                Put(NameOf(element) + "[]");
            if (items == binary::Type::Class)
                Put(LibraryId);
            PutBits(uint8_t(Primitive::Int32), 1);
            PutBits(uint8_t(Primitive::Int32), 1);
        }
        // Takes the next id without advancing it. The next line writes the same id and then
        // advances it, so these two lines belong together.
        waiting.push_back({nextId, nullptr, one.list, true, one.object, one.depth});
        WriteReference(nextId++);
        Put(int(one.list->count(one.object)));
        Put(0);
    }

    void WriteElements(const Waiting& one)
    {
        const ValueType& element = one.list->element();
        const int count = int(one.list->count(one.object));
        Put(IsPrimitive(element) ? Record::PrimitiveArray : IsText(element) ? Record::TextArray : Record::Array);
        Put(one.id);
        if (!IsPrimitive(element) && !IsText(element)) {
            PutBits(0, 1); // an array with one dimension
            Put(1);
        }
        Put(count);
        if (!IsPrimitive(element) && !IsText(element))
            PutBits(uint8_t(KindOf(element)), 1);
        // Number arrays get their number type here and text arrays nothing, since their record
        // kind already says it all.
        DescribeType(element);
        for (int i = 0; i < count; ++i)
            WriteValue(element, one.list->item(const_cast<void*>(one.object), size_t(i)), one.depth + 1);
    }

    std::string out;
    int nextId = 0;
    // WriteObject holds a reference to the front while new objects are appended. Appending to a
    // deque keeps such references valid, which a vector wouldn't.
    std::deque<Waiting> waiting;
    std::map<const void*, int> shared;
    std::map<std::string, int> classes;
};

} // namespace

Result<std::string> WriteBinary(const ValueType& type, const void* object)
{
    try {
        return GraphWriter().Write(type, object);
    } catch (const binary::Problem& problem) {
        return Error{problem.what()};
    }
}

} // namespace engine
