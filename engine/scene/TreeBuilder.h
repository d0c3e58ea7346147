/// Creates the objects that a file describes, outside the scene. Works in small steps, so that frames continue while a
/// scene loads.
#pragma once

#include "engine/object/Copier.h"
#include "engine/scene/FieldReader.h"

#include <unordered_set>

namespace engine {

class TreeBuilder {
public:
    /// The nodes of the file must exist as long as the builder.
    TreeBuilder(Package& package, const Node& file, Problems& problems);
    /// Destroys the objects that weren't taken with TakeRoots.
    ~TreeBuilder();

    /// Creates one object, or fills one component. Returns false when everything is done.
    bool Step();
    void Run()
    {
        while (Step()) {
        }
    }
    float Progress() const;

    /// Returns the root objects that were created so far.
    const std::vector<Ref<Object>>& Roots() const { return roots; }
    std::vector<Ref<Object>> TakeRoots() { return std::exchange(roots, {}); }

private:
    /// A line that still has to become an object below `parent`.
    struct Element {
        const Node* line;
        Ref<Object> parent;
    };
    struct Filling {
        const Node* line;
        Ref<Component> component;
    };

    void Build(const Element& element);
    Ref<Object> CreateElement(const Element& element);
    Ref<Object> FindPart(const Node& line, std::string_view path, Ref<Object> below);
    Ref<Object> CopyTemplate(const Node& from, const Node& line, Ref<Object> parent);
    DerivedClasses FindDerived(const Node& line, const Object& tree);
    void AddContent(const Node& line, Ref<Object> object);
    void AddComponent(const Node& line, Ref<Object> object);

    Package& package;
    Problems& problems;
    FieldReader reader;
    std::vector<Ref<Object>> roots;
    std::vector<Element> open; ///< the next one is at the end
    std::vector<Filling> fillings;
    std::unordered_set<const Component*> changed; ///< components that a line has already changed or added
    size_t filled = 0, objects = 0;
};

/// Reads the fields of a line that belong to the object itself: its flags, its position, its rectangle.
void ReadPlacement(FieldReader& reader, const Node& line, Object& object);

} // namespace engine
