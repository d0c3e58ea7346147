/*
 * Turns the bytes of a binary file into described objects, in two steps. GraphReader first parses
 * the whole file into a map from ids to entries, in which references are still plain ids.
 * GraphFiller then starts at the root's id, follows the references and copies the values into
 * fields, which it finds by name. It marks entries in the reader's map as taken, so the reader
 * must outlive it and a graph can be filled only once. Damage found in either step is thrown as a
 * Problem, which ReadBinary turns into an Error.
 */
#include "engine/object/BinaryFormat.h"
#include "engine/object/RecordBinary.h"

#include <algorithm>
#include <bit>
#include <deque>
#include <map>
#include <optional>
#include <vector>

namespace engine {

namespace {

using namespace binary;

/// The value of a member or an element, as read from the file.
struct Value {
    enum class Kind : uint8_t { Nothing, Whole, Real, Text, Object } kind = Kind::Nothing;
    int64_t whole = 0; ///< a whole number, or the id of an object
    double real = 0;
    std::string text;
};

// The kind of number is read only for Primitive and PrimitiveArray; otherwise it stays zero.
struct MemberType {
    binary::Type type;
    Primitive primitive{};
};

// The name and the type at the same index belong to one member. The values of an entry have this
// order too.
struct ClassRecord {
    std::string name;
    std::vector<std::string> members;
    std::vector<MemberType> types;
};

struct Entry {
    const ClassRecord* type = nullptr; ///< null for the elements of a list
    std::vector<Value> values;
    bool isTaken = false; ///< already used by a field; only shared records may be used again
};

/// Parses the file into objects without checking their types. GraphFiller does that.
class GraphReader {
public:
    explicit GraphReader(std::string_view bytes) : bytes(bytes)
    {
        // The first record must be a header that names RootId, because ReadBinary starts filling
        // at that id. The next 12 bytes are skipped unchecked.
        if (TakeRecord() != Record::Header || TakeInt() != RootId)
            throw Problem("not a file of objects");
        Take(12);
        while (TakeObject())
            ;
    }

    std::map<int, Entry> objects;

private:
    // Every read goes through here, so the check of the size covers them all. The result points
    // into the file's bytes and isn't a copy.
    std::string_view Take(size_t size)
    {
        if (size > bytes.size())
            throw Problem("the file is cut off");
        std::string_view taken = bytes.substr(0, size);
        bytes.remove_prefix(size);
        return taken;
    }
    // The lowest byte comes first: 2C 01 gives 0x2C + (0x01 << 8) = 300. The cast to uint8_t keeps
    // a byte above 7F from being extended with ones over the higher bits.
    uint64_t TakeBits(size_t size)
    {
        uint64_t bits = 0;
        std::string_view taken = Take(size);
        for (size_t i = 0; i < size; ++i)
            bits |= uint64_t(uint8_t(taken[i])) << (8 * i);
        return bits;
    }
    int TakeInt() { return int(uint32_t(TakeBits(4))); }
    Record TakeRecord() { return Record(TakeBits(1)); }
    /// Reads a number of elements. Each takes at least one byte, so a count above the rest of the file is an error.
    /// This keeps a damaged file from asking for any amount of memory.
    size_t TakeCount()
    {
        const int count = TakeInt();
        if (count < 0 || size_t(count) > bytes.size())
            throw Problem("an impossible number of elements");
        return size_t(count);
    }
    std::string TakeText()
    {
        size_t length = 0;
        // The length has seven bits in each byte, lowest first, and a set high bit means that
        // another byte follows: AC 02 gives 44 + (2 << 7) = 300. If the fifth byte still has that
        // bit, the text is rejected.
        for (int shift = 0;; shift += 7) {
            const uint64_t byte = TakeBits(1);
            length |= size_t(byte & 0x7f) << shift;
            if (!(byte & 0x80))
                return std::string(Take(length));
            if (shift > 21)
                throw Problem("an impossible text length");
        }
    }

    // Reads what follows the kind of a member. Names and library ids of classes aren't needed,
    // since each object brings its own class, but they must be consumed to reach the next item.
    MemberType TakeDetails(binary::Type type)
    {
        MemberType member{type};
        if (type == binary::Type::Primitive || type == binary::Type::PrimitiveArray)
            member.primitive = Primitive(TakeBits(1));
        if (type == binary::Type::SystemClass || type == binary::Type::Class)
            TakeText();
        if (type == binary::Type::Class)
            TakeInt();
        return member;
    }

    Value TakeNumber(Primitive type)
    {
        const size_t size = SizeOf(type);
        const uint64_t bits = TakeBits(size);
        if (type == Primitive::Float)
            return {Value::Kind::Real, 0, std::bit_cast<float>(uint32_t(bits)), {}};
        if (type == Primitive::Double)
            return {Value::Kind::Real, 0, std::bit_cast<double>(bits), {}};
        // Moves the number to the top of the 64 bits and back, which extends its sign. The Int8 FE
        // is 254 as bits; shifted by 56 both ways, it becomes -2.
        const size_t unused = 64 - 8 * size;
        return {Value::Kind::Whole, int64_t(bits << unused) >> unused, 0, {}};
    }

    // Numbers stand in the file without a record in front, as their type is known from the class
    // or array. Other values begin with a record byte.
    Value TakeValue(const MemberType& type)
    {
        if (type.type == binary::Type::Primitive)
            return TakeNumber(type.primitive);
        switch (TakeRecord()) {
        case Record::Text:
            TakeInt();
            return {Value::Kind::Text, 0, 0, TakeText()};
        case Record::Reference:
            // Just the id is noted, because the object may come later in the file. Whether it
            // exists is checked when filling.
            return {Value::Kind::Object, TakeInt(), 0, {}};
        case Record::Null:
            return {};
        default:
            throw Problem("an unknown value");
        }
    }

    /// Reads the next object. Returns false at the end mark; what follows it is ignored.
    bool TakeObject()
    {
        const Record record = TakeRecord();
        if (record == Record::End)
            return false;
        const int id = TakeInt();
        if (record == Record::Library) {
            TakeText();
            return true;
        }
        // Entries in a map stay where they are when others are added, so GraphFiller can keep
        // pointers to them.
        auto [place, isNew] = objects.try_emplace(id);
        if (!isNew)
            throw Problem("two objects with the same id");
        if (record == Record::Class || record == Record::SystemClass || record == Record::KnownClass)
            TakeMembers(record, id, place->second);
        else
            TakeElements(record, place->second);
        return true;
    }

    void TakeMembers(Record record, int id, Entry& entry)
    {
        if (record == Record::KnownClass) {
            // The number is the id of the earlier object that came with the description, not an id
            // of the class itself.
            auto known = classes.find(TakeInt());
            if (known == classes.end())
                throw Problem("an object of an unknown class");
            entry.type = known->second;
        } else {
            // Entries and the map of classes point to the description. A deque doesn't move its
            // elements when it grows at the end; a vector would.
            entry.type = classes[id] = &descriptions.emplace_back(TakeClass(record));
        }
        for (const MemberType& type : entry.type->types)
            entry.values.push_back(TakeValue(type));
    }

    ClassRecord TakeClass(Record record)
    {
        ClassRecord type{TakeText(), {}, {}};
        type.members.resize(TakeCount());
        for (std::string& member : type.members)
            member = TakeText();
        // The kinds of all members come first as one block, and only then the details of each, so
        // they can't be read in a single loop.
        std::string_view kinds = Take(type.members.size());
        for (char kind : kinds)
            type.types.push_back(TakeDetails(binary::Type(kind)));
        if (record == Record::Class)
            TakeInt(); // the id of the library
        return type;
    }

    void TakeElements(Record record, Entry& entry)
    {
        // Stays as it is for a TextArray, whose record names no type. Each element then begins
        // with its own record, which may also be null.
        MemberType type{binary::Type::Text};
        // Only an Array has these two values before its count. Other than 0 and 1, they mean a
        // layout that a flat list can't hold.
        if (record == Record::Array && (TakeBits(1) != 0 || TakeInt() != 1))
            throw Problem("a table where a list is expected");
        const size_t count = TakeCount();
        if (record == Record::PrimitiveArray)
            type = {binary::Type::Primitive, Primitive(TakeBits(1))};
        else if (record == Record::Array)
            type = TakeDetails(binary::Type(TakeBits(1)));
        else if (record != Record::TextArray)
            throw Problem("an unknown record");
        for (size_t i = 0; i < count; ++i)
            entry.values.push_back(TakeValue(type));
    }

    std::string_view bytes;
    std::deque<ClassRecord> descriptions;
    std::map<int, const ClassRecord*> classes;
};

/// Copies the parsed values into described objects.
class GraphFiller {
public:
    explicit GraphFiller(GraphReader& graph) : objects(graph.objects) {}

    void FillAll(const Value& root, const ValueType& type, void* target)
    {
        // Each record from the queue starts again at depth 0, so MostNested limits plain nesting
        // but not the length of a chain of shared records.
        Fill(root, type, target, 0);
        // Shared records may refer to each other in long chains and in circles, so a queue is used instead of
        // recursion.
        for (; !waiting.empty(); waiting.pop_front())
            FillRecord(*waiting.front().entry, *waiting.front().type, waiting.front().record, 0);
    }

private:
    // The pointer to the record doesn't own it; the map of shared records keeps it alive until it
    // is filled.
    struct Waiting {
        const Entry* entry;
        const ClassInfo* type;
        void* record;
    };

    void Fill(const Value& value, const ValueType& type, void* target, int depth)
    {
        if (IsPrimitive(type))
            return FillNumber(value, type, target);
        if (IsText(type))
            return FillText(value, type, target);
        // Each list and each record adds one level. Without the limit, a file could nest until the
        // stack overflows.
        if (depth > MostNested)
            throw Problem("records are nested too deeply");
        if (type.kind == Kind::Owned)
            return FillShared(value, type, target);
        Entry& entry = Find(value);
        // Only shared records may be used twice. Otherwise a few bytes could ask for any amount of memory.
        if (!entry.type || entry.type->name != NameOf(type) || std::exchange(entry.isTaken, true))
            throw Problem("an object of another type than " + NameOf(type));
        if (type.kind == Kind::List)
            FillList(entry, type, target, depth);
        else
            FillRecord(entry, type.classInfo(), target, depth);
    }

    // A null value, a number and an id that the file doesn't contain all end in the same error, so
    // callers get an entry that exists.
    Entry& Find(const Value& value)
    {
        auto found = value.kind == Value::Kind::Object ? objects.find(int(value.whole)) : objects.end();
        if (found == objects.end())
            throw Problem("an object is missing");
        return found->second;
    }

    static void FillNumber(const Value& value, const ValueType& type, void* target)
    {
        // Whole numbers aren't converted to real ones or back. The width isn't compared here, so a
        // Float in the file can fill a double.
        if (value.kind != (type.kind == Kind::Float ? Value::Kind::Real : Value::Kind::Whole))
            throw Problem("a number of another type");
        if (type.kind == Kind::Float)
            return type.writeFloat(target, value.real);
        // An enum described without entries accepts any number.
        if (type.kind == Kind::Enum && !type.enumInfo().entries.empty() && !type.enumInfo().Find(value.whole))
            throw Problem("an unknown " + std::string(type.enumInfo().name));
        type.writeInt(target, type.kind == Kind::Bool ? value.whole != 0 : value.whole);
    }

    static void FillText(const Value& value, const ValueType& type, void* target)
    {
        const bool isOptional = type.kind == Kind::OptionalText;
        // Null is accepted only for an optional text, which it clears.
        if (value.kind != Value::Kind::Text && !(isOptional && value.kind == Value::Kind::Nothing))
            throw Problem("a value that isn't a text");
        if (!isOptional)
            *static_cast<std::string*>(target) = value.text;
        else if (value.kind == Value::Kind::Text)
            *static_cast<std::optional<std::string>*>(target) = value.text;
        else
            static_cast<std::optional<std::string>*>(target)->reset();
    }

    void FillShared(const Value& value, const ValueType& type, void* target)
    {
        if (value.kind == Value::Kind::Nothing)
            return type.setPointee(target, nullptr, nullptr);
        Entry& entry = Find(value);
        // The class named in the file decides what is made, which may be a class derived from that
        // of the field.
        const ClassInfo* actual = entry.type ? FindClass(entry.type->name) : nullptr;
        std::shared_ptr<void>& record = shared[int(value.whole)];
        // An entry that is taken but has no shared record was used as a plain record or list
        // before, and can't become shared now.
        if (!actual || !actual->makeRecord || !actual->IsA(type.classInfo()) || (!record && entry.isTaken))
            throw Problem("an object of another type than " + NameOf(type));
        if (!record) {
            entry.isTaken = true;
            record = actual->makeRecord();
            // Queued on first use only; later references get the same record. The pointer is set
            // below while the fields are still unfilled, which is how circles can be closed.
            waiting.push_back({&entry, actual, record.get()});
        }
        // The cast is needed because the part of a base class may lie at another address than the
        // whole record.
        type.setPointee(target, record, actual->Cast(record.get(), type.classInfo()));
    }

    void FillRecord(const Entry& entry, const ClassInfo& info, void* target, int depth)
    {
        // Members are matched by name, so their order in the file doesn't matter. Those without a
        // stored field are ignored, and fields that the file lacks keep their value.
        for (size_t i = 0; i < entry.values.size(); ++i) {
            const Field* field = info.FindField(entry.type->members[i]);
            if (field && field->use == FieldUse::Stored && !field->isStatic)
                Fill(entry.values[i], *field->type, field->In(target), depth + 1);
        }
    }

    void FillList(const Entry& entry, const ValueType& type, void* target, int depth)
    {
        // The first value refers to the elements, the second is their count; both are found by
        // position, not by name. The file may hold more elements than the count: with 4 elements
        // and a count of 3, the last is ignored.
        Entry& elements = Find(entry.values.at(0));
        const int64_t count = entry.values.size() > 1 ? entry.values[1].whole : -1;
        // The order matters: resize comes last, when the count is known not to exceed the elements
        // that were really read. A type means that the entry is a record and not a row of
        // elements.
        if (elements.type || count < 0 || size_t(count) > elements.values.size() ||
            std::exchange(elements.isTaken, true) || !type.resize(target, size_t(count)))
            throw Problem("a damaged list");
        for (size_t i = 0; i < size_t(count); ++i)
            Fill(elements.values[i], type.element(), type.item(target, i), depth + 1);
    }

    std::map<int, Entry>& objects;
    std::map<int, std::shared_ptr<void>> shared;
    std::deque<Waiting> waiting;
};

} // namespace

// After an error the object may be partly filled, since values are written as they are reached.
Outcome ReadBinary(std::string_view bytes, const ValueType& type, void* object)
{
    try {
        GraphReader graph(bytes);
        GraphFiller(graph).FillAll({Value::Kind::Object, RootId, 0, {}}, type, object);
        return Done{};
    } catch (const std::exception& problem) {
        // Catches more than Problem, such as the exception of at() for a list without members or a
        // failed allocation.
        return Error{problem.what()};
    }
}

} // namespace engine
