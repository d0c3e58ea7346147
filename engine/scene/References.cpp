/// Finds what the paths in a file refer to: objects of the file, templates, data assets and resources.
#include "engine/object/Describe.h"
#include "engine/scene/FieldReader.h"

#include <algorithm>
#include <fmt/core.h>

namespace engine {

// The kind is compared too, so a node of another kind with the text "none" still counts as a path.
static bool IsNone(const Node& node) { return node.kind == Node::Kind::Word && node.text == "none"; }

// Returns false if no target was found, and then leaves the value as it was.
bool FieldReader::ReadReference(const Node& node, const ValueType& type, void* value)
{
    if (IsNone(node))
        return type.setTarget(value, nullptr);
    const std::string* path = TextOf(node);
    Managed* target = path ? FindTarget(node, *path, type.classInfo()) : nullptr;
    return target && type.setTarget(value, target);
}

Managed* FieldReader::FindTarget(const Node& node, std::string_view path, const ClassInfo& type)
{
    // Objects of the file come first, so they hide a template with the same path. A path that
    // starts with "/" skips them.
    Object* object = FindInFile(path);
    if (!object)
        object = FindInTemplates(path);
    if (!object) {
        const std::string closed = package.WhyClosed(path);
        Fail(node, closed.empty() ? fmt::format("no object or template \"{}\"{}", path, SuggestObject(path)) : closed);
        return nullptr;
    }
    // A field of type Object or Managed takes the object itself. Any other type names a component,
    // which is looked up on the object.
    if (&type == &ClassOf<Object>() || &type == &ClassOf<Managed>())
        return object;
    Ref<Component> component = object->Get(type);
    if (!component)
        Fail(node, fmt::format("\"{}\" has no {}", path, type.name));
    return component.Get();
}

/// Searches from the object upwards, and returns the nearest match. On each level, looks below the object first, then
/// compares the object's own name.
Object* FieldReader::FindInFile(std::string_view path) const
{
    if (!roots || path.starts_with('/'))
        return nullptr;
    if (path == ".")
        return here;
    size_t slash = std::min(path.find('/'), path.size());
    // "Door/Lock/Key" gives "Door" and "Lock/Key". For "Door" alone, slash is 4 and min limits the
    // start to 4, so the rest is empty; without it, substr would throw.
    std::string_view first = path.substr(0, slash), rest = path.substr(std::min(slash + 1, path.size()));
    for (Ref<Object> object = here; object; object = object->Parent()) {
        if (Ref<Object> found = object->Find(path))
            return found.Get();
        // A matching name decides the search: if the rest isn't found below this object, the
        // result is null and objects further up aren't tried.
        if (object->name == first)
            return object->Find(rest).Get();
    }
    // The walk upwards passes only the ancestors of `here`, so the other roots of the file are
    // compared by name afterwards.
    for (const Ref<Object>& root : *roots)
        if (root && root->name == first)
            return root->Find(rest).Get();
    return nullptr;
}

/// Finds the longest beginning of the path that is a template. The rest of the path leads to an object in it.
Object* FieldReader::FindInTemplates(std::string_view path)
{
    std::string_view inside;
    // For "ui/Row/Icon" this tries "ui/Row/Icon", then "ui/Row" with "Icon" inside, then "ui" with
    // "Row/Icon" inside. The first template found decides, even if it has no such object.
    for (std::string_view file = path; !file.empty();) {
        if (Ref<Object> tree = package.ReferredTemplate(file))
            return tree->Find(inside).Get();
        size_t slash = file.rfind('/');
        if (slash == std::string_view::npos)
            break;
        inside = path.substr(slash + 1);
        file = file.substr(0, slash);
    }
    return nullptr;
}

std::string FieldReader::SuggestObject(std::string_view path) const
{
    constexpr size_t Most = 1000;
    std::vector<std::string> paths;
    std::function<void(const Object&, const std::string&)> collect = [&](const Object& object,
                                                                         const std::string& above) {
        // The limit holds for the whole search, since all levels add to the same list. The names
        // of the roots are left out: a root with House and a Door in it gives "House" and
        // "House/Door".
        for (size_t i = 0; i < object.ChildCount() && paths.size() < Most; ++i)
            if (Ref<Object> child = object.Child(i)) {
                std::string childPath = above + child->name;
                paths.push_back(childPath);
                collect(*child, childPath + "/");
            }
    };
    if (roots)
        for (const Ref<Object>& root : *roots)
            if (root)
                collect(*root, "");
    return Suggestion(path, {paths.begin(), paths.end()});
}

bool FieldReader::ReadAsset(const Node& node, const ValueType& type, void* value)
{
    if (IsNone(node))
        return type.setPointee(value, nullptr, nullptr), true;
    if (node.kind == Node::Kind::Record)
        return ReadOwned(node, type, value);
    const std::string* path = TextOf(node);
    if (!path)
        return false;
    Package& source = package.SourceOf(*path);
    std::shared_ptr<Asset> asset = source.LoadAsset(*path);
    if (!asset)
        return Fail(node, fmt::format("no data asset \"{}\"{}", *path, source.SuggestFile(*path, ".asset")));
    ClassInfo& wanted = type.classInfo();
    const Asset& record = *asset;
    // typeid of a reference gives the class that the asset really has, which may be derived from
    // the class of the field.
    ClassInfo* actual = FindClass(typeid(record));
    if (!actual || !actual->IsA(wanted))
        return Fail(node, fmt::format("\"{}\" is no {}", *path, wanted.name));
    // The cast to void* gives the start of the complete object, which Cast expects together with
    // the actual class. It then finds the address of the wanted base, which can differ.
    type.setPointee(value, asset, actual->Cast(dynamic_cast<void*>(asset.get()), wanted));
    return true;
}

bool FieldReader::ReadResource(const Node& node, const ValueType& type, void* value)
{
    std::shared_ptr<void> resource = IsNone(node) ? nullptr : FindResource(node, type);
    // A null resource means either "none" or a failure, so the node is asked again. After a
    // failure, the field keeps its value.
    if (resource || IsNone(node))
        type.setPointee(value, resource, resource.get());
    return resource || IsNone(node);
}

std::shared_ptr<void> FieldReader::FindResource(const Node& node, const ValueType& type)
{
    const std::string* path = TextOf(node);
    if (!path)
        return nullptr;
    Package& source = package.SourceOf(*path);
    std::shared_ptr<void> resource = source.LoadResource(*type.resource, *path);
    const ResourceKind* kind = FindResourceKind(*type.resource);
    // A missing loader is reported first, because a message about the file would mislead when no
    // file of this kind can be loaded.
    if (!kind)
        Fail(node, fmt::format("no loader is registered for {}", type.name));
    else if (!resource)
        Fail(node, fmt::format("no {} \"{}\"{}", kind->name, *path, source.SuggestFile(*path, "")));
    return resource;
}

} // namespace engine
