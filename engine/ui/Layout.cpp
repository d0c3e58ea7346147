/*
 * Sizes and places interface elements in passes over the controllers that need it. Mark flags the
 * controllers on an object and around it. Resolve adds those whose size has changed, sorts them
 * from the outside in, and has them arrange all widths before any height. Groups set the sizes and
 * places of their children, while a SizeFitter sets the size of its own object. The variables
 * shared by Mark and Resolve keep a pass from starting itself again.
 */
#include "engine/ui/Layout.h"

#include "engine/object/Describe.h"
#include "engine/object/Running.h"
#include "engine/ui/LayoutElements.h"
#include "engine/ui/SizeWatch.h"
#include "engine/view/Screen.h"

namespace engine {

using namespace layout;

DESCRIBE_ENUM(Align, Start, Middle, End)

DESCRIBE(Padding) { FIELDS(left, right, top, bottom) }
DESCRIBE(LayoutController) { NEEDS_RECT() }
DESCRIBE(LayoutGroup)
{
    BASES(LayoutController, ILayoutContent)
    FIELDS(spacing, padding, horizontal, vertical)
}
DESCRIBE(HorizontalGroup) { BASES(LayoutGroup) }
DESCRIBE(VerticalGroup) { BASES(LayoutGroup) }
DESCRIBE(GridGroup)
{
    BASES(LayoutController, ILayoutContent)
    FIELDS(columns, cell, spacing, columnsWide, cellWide)
}
DESCRIBE(SizeFitter)
{
    BASES(LayoutController)
    FIELDS(width, height, smallest, largest)
}

namespace {

// With 60 to spare, Start gives 0, Middle 30 and End 60. A negative spare moves content that is
// too long out over the start.
float SpareBefore(Align align, float spare)
{
    return align == Align::Start ? 0 : align == Align::End ? spare : spare / 2;
}

} // namespace

// Three children of 50 with a spacing of 10 and a padding of 5 on each side need 150 + 20 + 10 =
// 180 along the direction, and 60 across it.
float LayoutGroup::ContentSize(int axis) const
{
    float sum = 0, longest = 0;
    int count = 0;
    ForEachElement(GetObject(), [&](const Object& child) {
        float size = WantedSize(child, axis);
        sum += size;
        longest = std::max(longest, size);
        ++count;
    });
    float around = axis == 0 ? padding.left + padding.right : padding.top + padding.bottom;
    return around + (axis == Direction() ? sum + spacing * float(std::max(0, count - 1)) : longest);
}

void LayoutGroup::Arrange(int axis) { axis == Direction() ? ArrangeAlong(axis) : ArrangeAcross(axis); }

void LayoutGroup::ArrangeAlong(int axis)
{
    const Rect own = GetTransform().LocalRect();
    const float length = Part(own.Size(), axis);
    // Stretched children without a fitter count as 0 here, so their room is still in `spare`: a
    // length of 300 with a content of 180 gives two of them 60 each.
    float spare = length - ContentSize(axis);
    int stretched = 0;
    ForEachElement(GetObject(), [&](const Object& child) { stretched += IsStretched(child, axis); });
    const float share = stretched ? std::max(0.0f, spare / float(stretched)) : 0;
    if (stretched)
        spare = 0;

    // In a column the pen counts from the top but SetPlace from the bottom: at a length of 200, a
    // child of 50 with the pen at 10 is placed at 140.
    float pen = axis == 0 ? padding.left + SpareBefore(horizontal, spare) : padding.top + SpareBefore(vertical, spare);
    ForEachElement(GetObject(), [&](Object& child) {
        float size = WantedSize(child, axis) + (IsStretched(child, axis) ? share : 0);
        SetSize(child, axis, size);
        // Rows run to the right, columns from the top down.
        SetPlace(child, axis, axis == 0 ? own.x : own.y, axis == 0 ? pen : length - pen - size);
        pen += size + spacing;
    });
}

void LayoutGroup::ArrangeAcross(int axis)
{
    const Rect own = GetTransform().LocalRect();
    const float before = axis == 0 ? padding.left : padding.bottom;
    const float room = Part(own.Size(), axis) - before - (axis == 0 ? padding.right : padding.top);
    ForEachElement(GetObject(), [&](Object& child) {
        float size = IsStretched(child, axis) ? room : WantedSize(child, axis);
        SetSize(child, axis, size);
        float spare = room - size;
        float distance = axis == 0 ? SpareBefore(horizontal, spare) : spare - SpareBefore(vertical, spare);
        SetPlace(child, axis, axis == 0 ? own.x : own.y, before + distance);
    });
}

void GridGroup::OnCreated()
{
    if (columnsWide > 0)
        SizeWatch::Of(GetObject()).Add(this, [this] { Layout::Mark(GetObject()); });
}

bool GridGroup::IsWide() const { return columnsWide > 0 && Screen::Width() > Screen::Height(); }

float GridGroup::Length(int axis, int cells) const
{
    return float(cells) * Part(Cell(), axis) + float(std::max(cells - 1, 0)) * Part(spacing, axis);
}

float GridGroup::ContentSize(int axis) const
{
    int count = 0;
    ForEachElement(GetObject(), [&](const Object&) { ++count; });
    // Rows are rounded up: 7 children in 3 columns need (7 + 2) / 3 = 3. Columns() must not be 0.
    return Length(axis, axis == 0 ? std::min(count, Columns()) : (count + Columns() - 1) / Columns());
}

void GridGroup::Arrange(int axis)
{
    const Rect own = GetTransform().LocalRect();
    int left = 0, index = 0;
    ForEachElement(GetObject(), [&](const Object&) { ++left; });
    ForEachElement(GetObject(), [&](Object& child) {
        const int column = index % Columns(), row = index / Columns();
        // `left` still includes this child, so `left + column` counts from the start of its row.
        // For the last of 7 children in 3 columns this is 1, and it is centred alone.
        const int inRow = std::min(Columns(), left + column);
        const float before = axis == 0 ? (own.width - Length(0, inRow)) / 2 + Length(0, column + 1) - Cell().x
                                       : own.height - Length(1, row + 1);
        SetSize(child, axis, Part(Cell(), axis));
        SetPlace(child, axis, axis == 0 ? own.x : own.y, before);
        ++index;
        --left;
    });
}

// The largest need among the object's living content components counts. A group among them
// measures its children through their fitters, so nested sizes are known before the inner elements
// are arranged.
float SizeFitter::WantedSize(int axis) const
{
    float size = 0;
    for (Component* component : GetObject().Components())
        if (auto* content = dynamic_cast<ILayoutContent*>(component); content && component->IsAlive())
            size = std::max(size, content->ContentSize(axis));
    return std::clamp(size, Part(smallest, axis), Part(largest, axis));
}

void SizeFitter::Arrange(int axis)
{
    if (Fits(axis))
        SetSize(GetObject(), axis, WantedSize(axis));
}

namespace {

bool resolving = false;
bool anyDirty = false;
unsigned seenChanges = 0;

int DepthOf(const Object& object)
{
    int depth = 0;
    for (Ref<Object> parent = object.Parent(); parent; parent = parent->Parent())
        ++depth;
    return depth;
}

} // namespace

void Layout::Mark(Object& object)
{
    if (resolving)
        return;
    anyDirty = true;
    // The groups around a changed group may depend on its size. If an object has none, the objects above it aren't
    // affected.
    for (Object* here = &object; here; here = here->Parent().Get()) {
        bool found = false;
        for (Component* component : here->Components())
            if (auto* controller = dynamic_cast<LayoutController*>(component))
                found = controller->isDirty = true;
        // The object itself may lack a controller, as a text in a group does; the group around it
        // must still be marked.
        if (!found && here != &object)
            return;
    }
}

void Layout::Resolve()
{
    // Arranging reads rectangles, which leads back here, so a nested call has to return at once.
    if (resolving || (!anyDirty && seenChanges == Transform::shapeChanges))
        return;
    resolving = true;
    static std::vector<LayoutController*> dirty;
    dirty.clear();
    ForEachRunning<LayoutController>([](LayoutController& controller) {
        const Transform& transform = controller.GetTransform();
        if (controller.seenVersion != transform.Version()) {
            controller.seenVersion = transform.Version();
            controller.isDirty |= controller.arrangedSize != transform.Size();
        }
        if (controller.isDirty)
            dirty.push_back(&controller);
    });
    // On one object, the fitter must set the size before the group divides it. At depth 3 a fitter
    // gets 6 and a group 7; controllers on the children start at 8.
    for (LayoutController* controller : dirty)
        controller->depth = 2 * DepthOf(controller->GetObject()) + controller->ArrangesChildren();
    std::sort(dirty.begin(), dirty.end(),
              [](const LayoutController* a, const LayoutController* b) { return a->depth < b->depth; });
    for (int axis : {0, 1})
        for (LayoutController* controller : dirty)
            controller->Arrange(axis);
    // Sizes are recorded only after both axes, because an outer controller can still resize an
    // inner one.
    for (LayoutController* controller : dirty) {
        controller->isDirty = false;
        controller->arrangedSize = controller->GetTransform().Size();
        controller->seenVersion = controller->GetTransform().Version();
    }
    anyDirty = false;
    seenChanges = Transform::shapeChanges;
    resolving = false;
}

} // namespace engine
