/// The node of one week, both on the map after a finished week and in the list of all weeks. Shows what its owner
/// passes to it, and draws lines to the weeks that follow.
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/List.h"
#include "game/levels/WeekInfo.h"
#include "game/menus/weeks/LinePathUI.h"

namespace rvx {

class WeekProgressionItem : public engine::CellView {
public:
    using ObjectRef = engine::Ref<engine::Object>;

    void Describe(engine::Describer&);

    ObjectRef container; ///< everything that grows when the week is selected
    engine::Ref<engine::Image> weekIcon;
    engine::Ref<engine::Label> weekName;
    engine::Ref<engine::Image> lockIcon, clearIcon; ///< shown and hidden by their alpha value, so that they can fade
    int week = 0;
    std::string weekId;
    ObjectRef border; ///< the frame of the selected week
    /// All lines begin and end at the first point. Each other point is the corner for the lines of its slot.
    std::vector<ObjectRef> points;
    std::vector<engine::Ref<LinePathUI>> linePaths; ///< by slot: the first line is straight, the others have corners
    bool isSelected = false;
    WeekInfo weekInfo; ///< set by the second SetInfo only

    void SetInfo(int week, std::string weekId, engine::SpriteRef icon, std::string_view weekName, bool isUnlocked,
                 bool isCleared);
    void SetInfo(const WeekInfo& weekInfo, bool isUnlocked, bool isCleared);
    void SetWeekSelected(bool selected);
    void SetScale(float scale);
    /// Shows the frame and the larger size of a selected week, or removes them.
    void ShowSelected(bool selected);
    void RefreshCellView() override { ShowSelected(isSelected); }

    /// Draws a line to another node with the same parent. Does nothing if one of them lacks the slot.
    void DrawLine(const WeekProgressionItem& next, int slot);
    /// Draws a line to a node at this horizontal distance.
    void DrawLine(float offsetX, int slot, bool isUnlocked);
    void DisableAllLine();
    static engine::Color LineColor(bool isUnlocked);
    /// Returns true if the week is unlocked in the current mode. If it was unlocked just now, returns false until the
    /// player has seen that.
    static bool IsShownUnlocked(int week);

    void OnClickWeekItem();

private:
    bool HasSlot(int slot) const { return slot >= 0 && size_t(slot) < std::min(linePaths.size(), points.size()); }
    engine::Vec3 Point(int index) const { return points[size_t(index)]->transform.LocalPosition(); }
    void DrawPath(int slot, engine::Vec3 farCorner, engine::Vec3 farEnd, bool isUnlocked);
};

} // namespace rvx
