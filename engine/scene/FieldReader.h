/// Reads the values in a content file into the described fields of components, assets and records.
#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Notation.h"
#include "engine/scene/Package.h"

namespace engine {

class FieldReader {
public:
    FieldReader(Package& package, Problems& problems) : package(package), problems(problems) {}

    /// Sets where references are searched: first from this object upwards, then from the root objects of the file, then
    /// among the templates. Both may be null, because data assets have no objects.
    void SetScope(Object* object, const std::vector<Ref<Object>>* fileRoots)
    {
        here = object;
        roots = fileRoots;
    }

    void ReadFields(const Node& record, const ClassInfo& type, void* object);
    /// Returns false if the value doesn't fit. The problem has then been reported.
    bool ReadValue(const Node& node, const ValueType& type, void* value);

    /// Returns the class if it is `base` or derived from it, and if the file may use it. Otherwise reports the reason
    /// and returns null.
    ClassInfo* FindClassFor(const Node& where, std::string_view name, const ClassInfo& base);

    Problems& Messages() { return problems; }
    Package& Content() { return package; }

private:
    bool Fail(const Node& where, std::string_view text)
    {
        problems.Add(where, text);
        return false;
    }
    /// Returns the text of a word or of a text in quotes. For other nodes, reports a problem and returns null.
    const std::string* TextOf(const Node& node);

    // FieldReader.cpp
    bool ReadBool(const Node& node, const ValueType& type, void* value);
    bool ReadInt(const Node& node, const ValueType& type, void* value);
    bool ReadFloat(const Node& node, const ValueType& type, void* value);
    bool ReadEnum(const Node& node, const ValueType& type, void* value);
    bool ReadNumbers(const Node& node, float* numbers, size_t least, size_t most);
    bool ReadColor(const Node& node, void* value);
    bool ReadBytes(const Node& node, void* value);
    bool ReadList(const Node& node, const ValueType& type, void* value);
    bool ReadRecord(const Node& node, const ValueType& type, void* value);
    bool ReadOwned(const Node& node, const ValueType& type, void* value);

    // References.cpp
    bool ReadReference(const Node& node, const ValueType& type, void* value);
    bool ReadAsset(const Node& node, const ValueType& type, void* value);
    bool ReadResource(const Node& node, const ValueType& type, void* value);
    std::shared_ptr<void> FindResource(const Node& node, const ValueType& type);
    /// Returns the object, or its component of the given class. If there is none, reports it and returns null.
    Managed* FindTarget(const Node& node, std::string_view path, const ClassInfo& type);
    Object* FindInFile(std::string_view path) const;
    Object* FindInTemplates(std::string_view path);
    std::string SuggestObject(std::string_view path) const;

    // Calls.cpp
    bool ReadEvent(const Node& node, const ValueType& type, void* value);
    bool ReadCall(const Node& node, ArgumentKind handedOn, Call& call);
    Managed* FindReceiver(const Node& node, std::string_view path, const ClassInfo& type);
    const Method* FindMethodFor(const Node& node, std::string_view name, const ClassInfo& type, ArgumentKind handedOn);
    bool ReadArgument(const Node& node, const Method& method, Argument& argument);

    Package& package;
    Problems& problems;
    Object* here = nullptr;
    const std::vector<Ref<Object>>* roots = nullptr;
};

} // namespace engine
