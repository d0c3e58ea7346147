/// Components that arrange elements. A group places its active children one after the other, in their order. Each child
/// keeps the size of its own rectangle, or gets that of its content if it has a SizeFitter. Children whose anchors are
/// stretched along an axis share the room that is left there.
#pragma once

#include "engine/object/Component.h"
#include "engine/ui/LayoutContent.h"

namespace engine {

class LayoutController : public Component {
public:
    void Describe(Describer&);

    /// Called for outer elements before inner ones: first for all widths (axis 0), then for all heights (axis 1).
    virtual void Arrange(int axis) = 0;
    virtual bool ArrangesChildren() const { return false; } ///< if true, the element's own size is set first

private:
    friend class Layout;

    Vec2 arrangedSize;
    unsigned seenVersion = 0;
    bool isDirty = true;
    int depth = 0;
};

/// Distances from the edges.
struct Padding {
    void Describe(Describer&);
    float left = 0, right = 0, top = 0, bottom = 0;
};

enum class Align : uint8_t { Start, Middle, End };

class LayoutGroup : public LayoutController, public ILayoutContent {
public:
    void Describe(Describer&);

    float spacing = 0;
    Padding padding;
    Align horizontal = Align::Start; ///< Start is the left
    Align vertical = Align::Start;   ///< Start is the top

    void Arrange(int axis) override;
    bool ArrangesChildren() const override { return true; }
    float ContentSize(int axis) const override;

protected:
    virtual int Direction() const = 0;

private:
    void ArrangeAlong(int axis);
    void ArrangeAcross(int axis);
};

class HorizontalGroup : public LayoutGroup {
public:
    void Describe(Describer&);

protected:
    int Direction() const override { return 0; }
};

class VerticalGroup : public LayoutGroup {
public:
    void Describe(Describer&);

protected:
    int Direction() const override { return 1; }
};

/// Places children in cells of the same size, row by row. If the last row isn't full, it is centred.
class GridGroup : public LayoutController, public ILayoutContent {
public:
    void Describe(Describer&);

    int columns = 1;
    Vec2 cell{100, 100};
    Vec2 spacing;
    int columnsWide = 0; ///< number of columns if the screen is wider than high; 0 for no difference
    Vec2 cellWide;       ///< size of the cells then

    void OnCreated() override;

    void Arrange(int axis) override;
    bool ArrangesChildren() const override { return true; }
    float ContentSize(int axis) const override;

private:
    bool IsWide() const;
    int Columns() const { return IsWide() ? columnsWide : columns; }
    const Vec2& Cell() const { return IsWide() ? cellWide : cell; }
    float Length(int axis, int cells) const;
};

/// Makes an element as large as its text, picture or group.
class SizeFitter : public LayoutController {
public:
    void Describe(Describer&);

    bool width = false, height = true;
    Vec2 smallest, largest{100000, 100000};

    void Arrange(int axis) override;
    bool Fits(int axis) const { return axis == 0 ? width : height; }
    float WantedSize(int axis) const;
};

/// Arranges everything that has changed. Resolve runs before drawing and whenever a rectangle is read.
class Layout {
public:
    static void Resolve();
    /// Marks the object's own group, and the groups around it, to be arranged again. Called when something in the
    /// object has changed.
    static void Mark(Object& object);
};

} // namespace engine
