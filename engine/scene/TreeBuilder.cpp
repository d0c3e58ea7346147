/*
 * Builds detached objects from the lines of a parsed file, in two phases that Step advances bit by
 * bit. While `open` has elements, a step creates one object or finds a part of a template, adds
 * its components and pushes its child lines. After that, a step reads the fields of one component
 * from `fillings`. `objects` counts what the file creates, including copies of templates, and ends
 * the building at a limit. Problems are reported and building goes on where it can.
 */
#include "engine/scene/TreeBuilder.h"

#include "engine/object/World.h"

#include <algorithm>
#include <fmt/core.h>

namespace engine {

namespace {

/// Returns how many objects a file may create. Templates can contain templates, so that a small hostile file could
/// create millions.
size_t MostObjects(const Package& package) { return package.IsForeign() ? 5'000 : 100'000; }

// Counts the object itself too: an object with two children that have none gives 3.
size_t CountObjects(const Object& object)
{
    size_t count = 1;
    for (size_t i = 0; i < object.ChildCount(); ++i)
        if (Ref<Object> child = object.Child(i))
            count += CountObjects(*child);
    return count;
}

} // namespace

TreeBuilder::TreeBuilder(Package& package, const Node& file, Problems& problems)
    : package(package), problems(problems), reader(package, problems)
{
    // Pushed in reverse because Step takes from the end, so the lines are built in the order of
    // the file. The pointers require that the file outlives the builder.
    for (size_t i = file.children.size(); i-- > 0;)
        open.push_back({&file.children[i], {}});
}

// Roots that are still in the list belong to the builder. They were never handed over, for example
// because the load was cancelled.
TreeBuilder::~TreeBuilder()
{
    for (const Ref<Object>& root : roots)
        DestroyNow(root);
}

bool TreeBuilder::Step()
{
    if (!open.empty()) {
        // Copied and removed before Build, because Build pushes to `open` and could invalidate a
        // reference into it.
        Element element = open.back();
        open.pop_back();
        Build(element);
        return true;
    }
    if (filled == fillings.size())
        return false;
    // References may lead anywhere in the file, so all objects are created before the first field is read.
    const Filling& filling = fillings[filled++];
    if (Component* component = filling.component.Get()) {
        const ClassInfo& type = *FindClass(typeid(*component));
        // Paths in the fields are searched from the object that has the component, which can be a
        // part deep inside a template.
        reader.SetScope(&component->GetObject(), &roots);
        reader.ReadFields(*filling.line, type, dynamic_cast<void*>(component));
    }
    return true;
}

float TreeBuilder::Progress() const
{
    // A component counts twice, once when it is created and once when its fields are read. With 2
    // open lines and 3 components, none of them read, this gives 3 / (2 + 6) = 0.375.
    size_t all = open.size() + fillings.size() * 2;
    return all ? float(fillings.size() + filled) / float(all) : 1;
}

void TreeBuilder::Build(const Element& element)
{
    const Node& line = *element.line;
    if (line.text.starts_with('+') && !element.parent) {
        problems.Add(line, "a component needs an element above it");
        return;
    }
    Ref<Object> object =
        line.text.starts_with("./") ? FindPart(line, line.text.substr(2), element.parent) : CreateElement(element);
    if (!object)
        return;
    reader.SetScope(object.Get(), &roots);
    AddContent(line, object);
    ReadPlacement(reader, line, *object);
}

Ref<Object> TreeBuilder::CreateElement(const Element& element)
{
    const Node& line = *element.line;
    if (line.text.find('/') != std::string::npos)
        problems.Add(line, "a name can't contain a \"/\"; a part of a template is written ./path");
    const Node* from = line.Field("from");
    Ref<Object> object;
    if (from)
        object = CopyTemplate(*from, line, element.parent);
    // Also reached when the template couldn't be copied: a plain object takes its place, so the
    // lines below it are still built and their problems reported.
    if (!object) {
        if (++objects > MostObjects(package)) {
            problems.Add(line, "too many objects");
            // Without open lines, no further objects are created. Components that were already
            // added still get their fields.
            open.clear();
            return {};
        }
        object = World::Get().CreateDetached(line.text, element.parent);
        if (element.parent && element.parent->transform.Shape())
            object->transform.MakeRect();
    }
    if (!element.parent)
        roots.push_back(object);
    return object;
}

Ref<Object> TreeBuilder::CopyTemplate(const Node& from, const Node& line, Ref<Object> parent)
{
    std::string_view path = from.text;
    if (const std::string closed = package.WhyClosed(path); !closed.empty()) {
        problems.Add(from, closed);
        return {};
    }
    Package& source = package.SourceOf(path);
    // A template that is being built isn't complete yet, and asking for it again would lead back
    // here without end.
    if (source.IsBuilding(path)) {
        problems.Add(from, fmt::format("the template \"{}\" would contain itself", path));
        return {};
    }
    Ref<Object> tree = source.Template(path);
    if (!tree) {
        problems.Add(from, fmt::format("no template \"{}\"{}", path, source.SuggestFile(path, ".template")));
        return {};
    }
    // Counted before copying, so a tree that is too large is never copied. With a limit of 5,000,
    // 4,990 objects plus a template of 20 make 5,010. The count stays there, so the check in
    // CreateElement fails next and ends the building.
    objects += CountObjects(*tree);
    if (objects > MostObjects(package)) {
        problems.Add(from, "too many objects");
        return {};
    }
    // The replaced classes must be known when the copy is made, so FindDerived looks ahead at the
    // component lines, which AddContent handles later.
    return CopyDerived(tree, line.text, parent, FindDerived(line, *tree));
}

/// Splits "+path/Class" into the path and the class.
static std::pair<std::string_view, std::string_view> PathAndClass(const Node& line)
{
    const std::string_view text = std::string_view(line.text).substr(1);
    const size_t slash = text.rfind('/');
    if (slash == std::string_view::npos)
        return {{}, text};
    return {text.substr(0, slash), text.substr(slash + 1)};
}

/// Finds the template's components that are replaced by a component of a derived class: `+Class  as=DerivedClass`.
DerivedClasses TreeBuilder::FindDerived(const Node& line, const Object& tree)
{
    DerivedClasses found;
    std::unordered_set<const Component*> taken; // each line takes the next component, as in AddComponent
    for (const Node& child : line.children) {
        if (!child.text.starts_with('+'))
            continue;
        const auto [path, name] = PathAndClass(child);
        const Ref<Object> part = tree.Find(path);
        const ClassInfo* base = part ? FindClass(name) : nullptr;
        if (!base)
            continue; // AddComponent reports the problem
        const auto& components = part->Components();
        auto component = std::find_if(components.begin(), components.end(), [&](const Component* candidate) {
            return FindClass(typeid(*candidate)) == base && !taken.contains(candidate);
        });
        if (component == components.end())
            continue;
        // Also marked when the line has no `as`, to keep the count in step: after "+Light", a line
        // "+Light as=Lamp" means the second Light.
        taken.insert(*component);
        const Node* as = child.Field("as");
        ClassInfo* type = as ? FindClass(as->text) : nullptr;
        // The class must be one that can be created and is derived from the one it replaces. For a
        // foreign package it must also be open.
        if (type && type->makeComponent && type->IsA(*base) && (type->isOpen || !package.IsForeign()))
            found.emplace(*component, type);
    }
    return found;
}

/// Finds an object that came with a template. If there is none, reports it and returns null.
Ref<Object> TreeBuilder::FindPart(const Node& line, std::string_view path, Ref<Object> below)
{
    Ref<Object> part = below ? below->Find(path) : Ref<Object>();
    // A path that leads back to the object itself isn't a part of it.
    if (part && part != below)
        return part;
    std::vector<std::string_view> names;
    for (size_t i = 0; below && i < below->ChildCount(); ++i)
        names.push_back(below->Child(i)->name);
    problems.Add(
        line, fmt::format("no part \"{}\" in {}{}", path, below ? below->name : "the file", Suggestion(path, names)));
    return {};
}

void TreeBuilder::AddContent(const Node& line, Ref<Object> object)
{
    // Components are added at once, while child objects wait in `open`. An object therefore has
    // the components of its own lines before its children are built.
    for (const Node& child : line.children)
        if (child.text.starts_with('+'))
            AddComponent(child, object);
    for (size_t i = line.children.size(); i-- > 0;)
        if (!line.children[i].text.starts_with('+'))
            open.push_back({&line.children[i], object});
}

/// Reads `+Class`, or `+path/Class` for a part of a template. The first line of a class changes the template's first
/// component of this class, the second line its second one. If there are no more, a new component is added.
void TreeBuilder::AddComponent(const Node& line, Ref<Object> object)
{
    auto [path, name] = PathAndClass(line);
    if (!path.empty())
        object = FindPart(line, path, object);
    if (!line.children.empty())
        problems.Add(line.children[0], "a component can only have fields below it");
    ClassInfo* type = object ? reader.FindClassFor(line, name, ClassOf<Component>()) : nullptr;
    const Node* as = line.Field("as");
    // From here on `type` is the derived class. CopyTemplate has already put it in place of the
    // original, so the search below compares with the derived class.
    if (type && as)
        type = reader.FindClassFor(*as, as->text, *type);
    if (!type)
        return;
    Ref<Component> component;
    // Compares the exact class, so a component of a derived class isn't changed by a line that
    // names its base.
    for (Component* old : object->Components())
        if (!component && FindClass(typeid(*old)) == type && !changed.contains(old))
            component = old;
    if (!component && as)
        return problems.Add(*as, "as= only works for components of the template that the element itself copies");
    if (!component)
        component = object->Add(*type);
    // New components are marked too. Otherwise a second line of the same class would fill the
    // first one again instead of adding another.
    changed.insert(component.Get());
    fillings.push_back({&line, component});
}

} // namespace engine
