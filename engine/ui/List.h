/// A scrolling list that only has the rows that can be seen, whatever their number. Rows that leave the view are
/// filled anew for those that enter it.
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

/// Knows the data behind a list. Usually the component of the screen.
class ListSource {
public:
    virtual ~ListSource() = default;
    virtual int GetNumberOfCells(List& list) = 0;
    virtual float GetCellViewSize(List& list, int dataIndex) = 0;
    /// A view from `list.Take(template)`, filled with the record.
    virtual Ref<CellView> GetCellView(List& list, int dataIndex, int cellIndex) = 0;
};

/// Base of a row's component. The view is used again for other records: callbacks that come late must compare.
class CellView : public Component {
public:
    void Describe(Describer&);

    std::string cellId; ///< templates with the same one share their views; none: only copies of the same template do
    int cellIndex = 0;  ///< the row's place in the list
    int dataIndex = 0;  ///< the record that it shows
    bool active = false;

    /// The record behind it may have changed.
    virtual void RefreshCellView() {}
};

class List : public Component {
public:
    void Describe(Describer&);

    Ref<ScrollView> view; ///< none: the one on the same object
    bool horizontal = false;
    float spacing = 0;
    Padding padding;

    Event<List&, bool> scrollingChanged; ///< true when it starts to move

    /// Loads at once.
    void SetSource(Ref<ListSource> source);
    /// A view that is free or a new copy: active, in the container.
    Ref<CellView> Take(Ref<CellView> original);

    void Reload();         ///< from the first row
    void ReloadKeeping();  ///< stays where it is
    void RefreshVisible(); ///< tells the views in use to show their records anew
    void DropRecycled();   ///< destroys the views that are not in use
    void ForceLayout();    ///< places the visible rows anew

    /// Brings a row to a place in the view: 0 = its start, 1 = its end. `cellOffset` is the part of the row that comes
    /// there, with `spacing` the gap after it counts. Rows outside the list are the first or the last one.
    void JumpTo(int dataIndex, float listOffset = 0, float cellOffset = 0, bool withSpacing = true,
                Ease ease = Ease::Linear, float seconds = 0, std::function<void()> done = {});

    int FirstVisible() const { return first; }
    int LastVisible() const { return last; } ///< -1 when there is no row
    int Count() const { return starts.empty() ? 0 : int(starts.size()) - 1; }
    Ref<CellView> ViewOf(int dataIndex) const; ///< none when the row can't be seen
    float ScrollPosition() const;              ///< units from the start
    void SetScrollPosition(float units);
    Transform& Container() const;
    Ref<ScrollView> View() const;

    void OnCreated() override;
    void OnLateFrame() override;

private:
    struct Cell {
        Ref<CellView> view;
        uint64_t original;
        int data = -1; ///< -1: free
    };

    void Load(float position);
    void Measure();
    void LayOut();
    void Free(Cell& cell);
    void Place(CellView& view, int data);
    int RowAt(float position) const;
    float ViewLength() const;

    Ref<ListSource> source;
    std::vector<float> starts; ///< of each row, and the end of the last one with its spacing
    std::vector<Cell> cells;
    int first = 0, last = -1;
    float laidOutLength = 0;
    bool isMoving = false, isLayingOut = false;
};

} // namespace engine
