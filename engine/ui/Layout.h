/// Elements that arrange others. A group places its active children in their order, one after the other; each keeps
/// the size of its own rectangle, or takes that of its content when it has a SizeFitter. One whose anchors are
/// stretched along an axis takes all the room there, shared with others of its kind.
#pragma once

#include "engine/object/Component.h"
#include "engine/ui/LayoutContent.h"

namespace engine {

class LayoutController : public Component {
public:
    void Describe(Describer&);

    /// Outer elements before inner ones, first all widths, then all heights.
    virtual void Arrange(int axis) = 0;
    virtual bool ArrangesChildren() const { return false; } ///< needs its own size first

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

/// Cells of one size, row by row. A last row that isn't full stands in the middle.
class GridGroup : public LayoutController, public ILayoutContent {
public:
    void Describe(Describer&);

    int columns = 1;
    Vec2 cell{100, 100};
    Vec2 spacing;
    int columnsLying = 0; ///< while the screen is broader than high, if it is another number,
    Vec2 cellLying;       ///< and cells of this size

    void OnCreated() override;

    void Arrange(int axis) override;
    bool ArrangesChildren() const override { return true; }
    float ContentSize(int axis) const override;

private:
    bool IsLying() const;
    int Columns() const { return IsLying() ? columnsLying : columns; }
    const Vec2& Cell() const { return IsLying() ? cellLying : cell; }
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

/// Brings all that is dirty up to date. Runs before drawing and whenever a rectangle is read.
class Layout {
public:
    static void Resolve();
    /// Something in this element changed that its groups must follow.
    static void Mark(Object& object);
};

} // namespace engine
