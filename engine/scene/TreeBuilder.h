/// Builds the objects that a file describes, outside the scene, in small steps: while a scene loads, the picture moves.
#pragma once

#include "engine/object/Copier.h"
#include "engine/scene/FieldReader.h"

#include <unordered_set>

namespace engine {

class TreeBuilder {
public:
    /// The file's nodes must live as long as this.
    TreeBuilder(Package& package, const Node& file, Problems& problems);
    /// Throws away what nobody took.
    ~TreeBuilder();

    /// Makes one object, or fills one component. False when all is done.
    bool Step();
    void Run()
    {
        while (Step()) {
        }
    }
    float Progress() const;

    /// The outermost objects, from the first step on.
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
    std::vector<Element> open; ///< the next one last
    std::vector<Filling> fillings;
    std::unordered_set<const Component*> changed; ///< have their line
    size_t filled = 0, objects = 0;
};

/// What a line says of the object itself: its flags, its place or its rectangle.
void ReadPlacement(FieldReader& reader, const Node& line, Object& object);

} // namespace engine
