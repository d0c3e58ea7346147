/*
 * Shows a long list through a small pool of row views. Load asks the source for the size of each
 * row, turns the sizes into start positions, and sets the container's length and the scroll
 * position. LayOut then finds the visible range, frees the views outside it, and asks the source
 * for the missing ones, which it gets from Take. Scrolling, jumps and late frames all lead to
 * LayOut, which does nothing while the range and the view's length stay the same. Loading needs a
 * ScrollView with content.
 */
#include "engine/ui/List.h"

#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/ui/DoubleClick.h"
#include "engine/ui/ScrollView.h"

namespace engine {

DESCRIBE(CellView)
{
    NEEDS_RECT()
    FIELDS(cellId)
    RUNTIME(cellIndex, dataIndex, active)
    CALLABLE(RefreshCellView)
}

DESCRIBE(List)
{
    FIELDS(view, horizontal, spacing, padding)
    CALLABLE(Reload, ReloadKeeping, RefreshVisible, DropRecycled)
}

Ref<ScrollView> List::View() const { return view ? view : Get<ScrollView>(); }

Transform& List::Container() const { return View()->content->transform; }

float List::ViewLength() const
{
    const Vec2 size = View()->GetTransform().Size();
    return horizontal ? size.x : size.y;
}

void List::OnCreated()
{
    if (Ref<ScrollView> scroll = View())
        scroll->changed.Add(this, [this](Vec2) { LayOut(); });
}

void List::SetSource(Ref<ListSource> newSource)
{
    source = newSource;
    Reload();
}

void List::Reload() { Load(0); }

void List::ReloadKeeping() { Load(ScrollPosition()); }

void List::Load(float position)
{
    for (Cell& cell : cells)
        Free(cell);
    const int before = Count();
    Measure();
    if (Count() != before)
        DoubleClick::Get().Changed(*View()->content); // a row may now show another record at the same place
    View()->Stop();
    // The position is limited by the container's length, so this has to follow Measure.
    SetScrollPosition(position);
    ForceLayout();
}

/// Reads the size of every row from the source, and sets the length of the container.
void List::Measure()
{
    starts.clear();
    float end = horizontal ? padding.left : padding.top;
    const int count = source ? std::max(0, source->GetNumberOfCells(*this)) : 0;
    starts.reserve(size_t(count) + 1);
    // With a padding of 10, a spacing of 5 and rows of 100 and 50, `starts` becomes 10, 115, 170.
    // The extra last entry gives the last row an end like the others.
    for (int i = 0; i < count; ++i) {
        starts.push_back(end);
        end += source->GetCellViewSize(*this, i) + spacing;
    }
    starts.push_back(end);
    const float length = end - (count ? spacing : 0) + (horizontal ? padding.right : padding.bottom);

    Transform& container = Container();
    Vec2 size = container.Size();
    (horizontal ? size.x : size.y) = length;
    container.SetSize(size);
}

float List::ScrollPosition() const
{
    Ref<ScrollView> scroll = View();
    return scroll ? horizontal ? scroll->Offset().x : scroll->Offset().y : 0;
}

void List::SetScrollPosition(float units)
{
    Ref<ScrollView> scroll = View();
    Vec2 offset = scroll->Offset(), hidden = scroll->Hidden();
    (horizontal ? offset.x : offset.y) = std::clamp(units, 0.0f, horizontal ? hidden.x : hidden.y);
    scroll->SetOffset(offset);
}

/// Returns the row at a distance from the start. The gap after a row belongs to it.
int List::RowAt(float position) const
{
    if (starts.empty())
        return 0; // nothing has been loaded yet
    // The last entry is left out because it isn't a row. With starts 10, 115, 170, position 114
    // gives row 0 and 115 gives row 1; positions in the padding before row 0 give 0, and those
    // past the end give the last row.
    auto after = std::upper_bound(starts.begin(), starts.end() - 1, position);
    return std::max(0, int(after - starts.begin()) - 1);
}

Ref<CellView> List::ViewOf(int dataIndex) const
{
    for (const Cell& cell : cells)
        if (cell.data == dataIndex)
            return cell.view;
    return {};
}

void List::Free(Cell& cell)
{
    if (cell.data < 0)
        return;
    cell.data = -1;
    if (!cell.view)
        return;
    cell.view->active = false;
    cell.view->GetObject().SetActive(false);
}

Ref<CellView> List::Take(Ref<CellView> original)
{
    const uint64_t id = original->InstanceId();
    for (Cell& cell : cells) {
        // A view just taken still has `data` -1 until LayOut records its row, so `active` keeps it
        // from being handed out twice.
        if (!cell.view || cell.data >= 0 || cell.view->active)
            continue;
        if (cell.original != id && (original->cellId.empty() || cell.view->cellId != original->cellId))
            continue;
        cell.view->active = true;
        cell.view->GetObject().SetActive(true);
        return cell.view;
    }
    Ref<CellView> copy = Instantiate(original, View()->content);
    copy->active = true;
    copy->GetObject().SetActive(true);
    cells.push_back({copy, id});
    return copy;
}

void List::Place(CellView& cell, int data)
{
    // The difference of two starts includes the gap, which isn't part of the view: 115 - 10 - 5 =
    // 100.
    const float length = starts[size_t(data) + 1] - starts[size_t(data)] - spacing;
    const float place = starts[size_t(data)];
    RectShape shape;
    if (horizontal) {
        shape.anchorMin = {0, 0};
        shape.anchorMax = {0, 1};
        shape.pivot = {0, 0.5f};
        shape.anchoredPosition = {place, (padding.bottom - padding.top) / 2};
        shape.sizeDelta = {length, -padding.top - padding.bottom};
    } else {
        shape.anchorMin = {0, 1};
        shape.anchorMax = {1, 1};
        shape.pivot = {0.5f, 1};
        // The row hangs from the top edge, where y grows upwards, so its place is negative.
        // Unequal paddings at the sides shift its centre by half their difference.
        shape.anchoredPosition = {(padding.left - padding.right) / 2, -place};
        shape.sizeDelta = {-padding.left - padding.right, length};
    }
    cell.GetTransform().SetShape(shape);
}

void List::ForceLayout()
{
    // An empty range and a length of 0 differ from what LayOut finds in a view with a length, so
    // it doesn't return early. Rows that already have a view keep it.
    first = 0;
    last = -1;
    laidOutLength = 0;
    LayOut();
}

/// Frees the rows that left the view and fills those that entered it.
void List::LayOut()
{
    if (isLayingOut || !View() || !View()->content)
        return;
    const float position = ScrollPosition(), length = ViewLength();
    // Half a unit less keeps out a row that only begins at the view's end: from 0 with a length of
    // 115, a row starting at 115 isn't included.
    const int from = RowAt(position), to = Count() ? RowAt(position + length - 0.5f) : -1;
    if (from == first && to == last && length == laidOutLength)
        return;
    isLayingOut = true;
    first = from;
    last = to;
    laidOutLength = length;
    // Freeing comes first so that Take can reuse these views for the rows that enter.
    for (Cell& cell : cells)
        if (cell.data >= 0 && (cell.data < from || cell.data > to))
            Free(cell);
    for (int data = from; data <= to && source; ++data) {
        if (Ref<CellView> shown = ViewOf(data))
            continue;
        Ref<CellView> taken;
        Guard(*this, "GetCellView", [&] { taken = source->GetCellView(*this, data, data); });
        // Only views from Take are in `cells`. Without this entry, ViewOf wouldn't find the row
        // and it wouldn't be freed later.
        for (Cell& cell : cells)
            if (taken && cell.view == taken)
                cell.data = data;
        if (!taken)
            continue;
        taken->cellIndex = taken->dataIndex = data;
        Place(*taken, data);
    }
    isLayingOut = false;
}

void List::RefreshVisible()
{
    // Goes by index because a row's callback may call Take, which can make `cells` grow and move.
    for (size_t i = 0; i < cells.size(); ++i)
        if (cells[i].data >= 0 && cells[i].view)
            Guard(*cells[i].view, "RefreshCellView", [&] { cells[i].view->RefreshCellView(); });
}

void List::DropRecycled()
{
    for (Cell& cell : cells)
        if (cell.data < 0 && cell.view)
            Destroy(Ref<Object>(&cell.view->GetObject()));
    std::erase_if(cells, [](const Cell& cell) { return !cell.view; });
}

void List::JumpTo(int dataIndex, float listOffset, float cellOffset, bool withSpacing, Ease ease, float seconds,
                  std::function<void()> done)
{
    KillTweens(this);
    View()->Stop();
    float target = 0;
    if (Count()) {
        const size_t row = size_t(std::clamp(dataIndex, 0, Count() - 1));
        const float length = starts[row + 1] - starts[row] - (withSpacing ? 0 : spacing);
        // To centre a row of 100 that starts at 1000 in a view of 400, both offsets are 0.5: 1000
        // + 50 - 200 = 850. SetScrollPosition limits the result to the ends of the list.
        target = starts[row] + cellOffset * length - listOffset * ViewLength();
    }
    if (seconds <= 0) {
        SetScrollPosition(target);
        // Fills the rows at the new position before `done` is called, so that it can use their
        // views.
        LayOut();
        if (done)
            done();
        return;
    }
    Ref<List> self = this;
    Change(
        this, [self] { return self->ScrollPosition(); }, target, seconds,
        [self](float units) { self->SetScrollPosition(units); })
        .Ease(ease)
        .Unscaled()
        .OnComplete([done] {
            if (done)
                done();
        });
}

void List::OnLateFrame()
{
    LayOut(); // the size of the view may have changed
    Ref<ScrollView> scroll = View();
    // A running jump counts as movement too, and listeners are told only when the state changes.
    const bool moves = scroll && (scroll->IsMoving() || HasTweens(this));
    if (moves != isMoving) {
        isMoving = moves;
        scrollingChanged(*this, moves);
    }
}

} // namespace engine
