/*
 * Remembers the list index of the player's row and shows its copy only while that index is outside
 * the visible range.
 */
#include "game/menus/rankings/OwnRow.h"

#include <algorithm>

namespace rvx {

using namespace engine;

void OwnRow::Forget(const Ref<CellView>& copy)
{
    index = None;
    if (copy)
        copy->GetObject().SetActive(false);
}

void OwnRow::Follow(const List& list, const Ref<CellView>& copy) const
{
    // With rows 3 to 7 visible, the copy is hidden for index 3 to 7 and shown for 2 or 8.
    if (index != None && copy)
        copy->GetObject().SetActive(index < list.FirstVisible() || index > list.LastVisible());
}

void OwnRow::JumpTo(List& list, const Ref<CellView>& copy) const
{
    if (index == None)
        return;
    constexpr int RowsAbove = 2, RowsInView = 4;
    // In a list of 50, index 10 gives 8, index 49 gives 46 and index 1 gives 0. The outer max also
    // covers lists shorter than four rows.
    const int target = std::max(0, std::min(index - RowsAbove, list.Count() - RowsInView));
    list.JumpTo(target, 0, 0, true, Ease::Linear, 0.5f);
    if (copy)
        copy->GetObject().SetActive(false);
}

} // namespace rvx
