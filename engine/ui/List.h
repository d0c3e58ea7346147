/// A scrolling list that creates only as many rows as are visible, however many records it has. Rows that leave the
/// view are reused for those that enter it.
///
///     Songs  anchors=fill
///         +ScrollView  content=Songs/Rows
///         +List
///         Rows  anchors=top-wide  pivot=top
#pragma once

#include "engine/motion/Tween.h"
#include "engine/object/Event.h"
#include "engine/ui/Layout.h"

#include <functional>

namespace engine {

class CellView;
class List;
class ScrollView;

/// Provides the data of a list. Usually implemented by the component of the screen.
class ListSource {
public:
    virtual ~ListSource() = default;
    virtual int GetNumberOfCells(List& list) = 0;
    virtual float GetCellViewSize(List& list, int dataIndex) = 0;
    /// Returns a view from `list.Take(template)` that shows the record.
    virtual Ref<CellView> GetCellView(List& list, int dataIndex, int cellIndex) = 0;
};

/// Base class of a row's component. The view is reused for other records, so callbacks that arrive late must check
/// whether it still shows the same one.
class CellView : public Component {
public:
    void Describe(Describer&);

    /// Templates with the same id share their views. If it is empty, only copies of the same template are reused.
    std::string cellId;
    int cellIndex = 0; ///< index of the row in the list
    int dataIndex = 0; ///< index of the record that it shows
    bool active = false;

    /// Called when the record may have changed.
    virtual void RefreshCellView() {}
};

class List : public Component {
public:
    void Describe(Describer&);

    Ref<ScrollView> view; ///< null for the one on the same object
    bool horizontal = false;
    float spacing = 0;
    Padding padding;

    /// Called with true when the list starts to move, and with false when it stops.
    Event<List&, bool> scrollingChanged;

    /// Sets the source and loads the list immediately.
    void SetSource(Ref<ListSource> source);
    /// Returns an unused view or a new copy of the original. It is active and in the list's container.
    Ref<CellView> Take(Ref<CellView> original);

    void Reload();         ///< loads all rows, and scrolls to the first one
    void ReloadKeeping();  ///< loads all rows, and keeps the scroll position
    void RefreshVisible(); ///< calls RefreshCellView of the views in use
    void DropRecycled();   ///< destroys the views that aren't in use
    void ForceLayout();    ///< finds out again which rows are visible, and fills those that are missing

    /// Scrolls until a point of a row lies at a point of the view. `listOffset` is the point of the view: 0 = its
    /// start, 1 = its end. `cellOffset` is the point of the row; with `withSpacing`, the gap after the row counts as a
    /// part of it. Indices outside the list mean the first or the last row.
    void JumpTo(int dataIndex, float listOffset = 0, float cellOffset = 0, bool withSpacing = true,
                Ease ease = Ease::Linear, float seconds = 0, std::function<void()> done = {});

    int FirstVisible() const { return first; }
    int LastVisible() const { return last; } ///< -1 if there are no rows
    int Count() const { return starts.empty() ? 0 : int(starts.size()) - 1; }
    Ref<CellView> ViewOf(int dataIndex) const; ///< null if the row isn't visible
    float ScrollPosition() const;              ///< in units from the start
    void SetScrollPosition(float units);
    Transform& Container() const;
    Ref<ScrollView> View() const;

    void OnCreated() override;
    void OnLateFrame() override;

private:
    struct Cell {
        Ref<CellView> view;
        uint64_t original;
        int data = -1; ///< -1 if the view isn't in use
    };

    void Load(float position);
    void Measure();
    void LayOut();
    void Free(Cell& cell);
    void Place(CellView& view, int data);
    int RowAt(float position) const;
    float ViewLength() const;

    Ref<ListSource> source;
    std::vector<float> starts; ///< the position of each row, and the end of the last one with its spacing
    std::vector<Cell> cells;
    int first = 0, last = -1;
    float laidOutLength = 0;
    bool isMoving = false, isLayingOut = false;
};

} // namespace engine
