/// Fills the described fields of components, assets and records with what a file of content says.
#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Notation.h"
#include "engine/scene/Package.h"

namespace engine {

class FieldReader {
public:
    FieldReader(Package& package, Problems& problems) : package(package), problems(problems) {}

    /// References are looked for from this object upwards, then from the file's outermost objects, then among the
    /// templates. Both may be nothing: data assets have no objects.
    void SetScope(Object* object, const std::vector<Ref<Object>>* fileRoots)
    {
        here = object;
        roots = fileRoots;
    }

    void ReadFields(const Node& record, const ClassInfo& type, void* object);
    /// False when the value did not fit, which has been reported.
    bool ReadValue(const Node& node, const ValueType& type, void* value);

    /// The class if the file may name it and it is of the wanted kind; else the reason is reported.
    ClassInfo* FindClassFor(const Node& where, std::string_view name, const ClassInfo& base);

    Problems& Messages() { return problems; }
    Package& Content() { return package; }

private:
    bool Fail(const Node& where, std::string_view text)
    {
        problems.Add(where, text);
        return false;
    }
    /// The word or text, when the node is one.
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
    /// An object, or the component of that class on it; null when there is none, which has been reported.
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
