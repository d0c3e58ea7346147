/// One week as a node: on the map behind a cleared week, and as a cell of the road through all weeks. It shows what its
/// host tells it, and draws the lines to the weeks that follow.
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

    ObjectRef container; ///< all that grows when the week is selected
    engine::Ref<engine::Image> weekIcon;
    engine::Ref<engine::Label> weekName;
    engine::Ref<engine::Image> lockIcon, clearIcon; ///< there or not by their alpha, so that they can fade
    int week = 0;
    std::string weekId;
    ObjectRef border; ///< of the selected one
    /// The first is where all lines begin and end; each other one is the corner for lines of its slot.
    std::vector<ObjectRef> points;
    std::vector<engine::Ref<LinePathUI>> linePaths; ///< by slot: the first is straight, the others have corners
    bool isSelected = false;
    WeekInfo weekInfo; ///< that of the second SetInfo

    void SetInfo(int week, std::string weekId, engine::SpriteRef icon, std::string_view weekName, bool isUnlocked,
                 bool isCleared);
    void SetInfo(const WeekInfo& weekInfo, bool isUnlocked, bool isCleared);
    void SetWeekSelected(bool selected);
    void SetScale(float scale);
    /// As large as a selected week or any other.
    void ShowSelected(bool selected);
    void RefreshCellView() override { ShowSelected(isSelected); }

    /// To another node beside this one. Slots that the template doesn't have draw nothing.
    void DrawLine(const WeekProgressionItem& next, int slot);
    /// To a node that lies so far to the right.
    void DrawLine(float offsetX, int slot, bool isUnlocked);
    void DisableAllLine();
    static engine::Color LineColor(bool isUnlocked);
    /// In the current mode. One that a cleared week has just opened waits for the map to show it.
    static bool IsShownUnlocked(int week);

    void OnClickWeekItem();

private:
    bool HasSlot(int slot) const { return slot >= 0 && size_t(slot) < std::min(linePaths.size(), points.size()); }
    engine::Vec3 Point(int index) const { return points[size_t(index)]->transform.LocalPosition(); }
    void DrawPath(int slot, engine::Vec3 farCorner, engine::Vec3 farEnd, bool isUnlocked);
};

} // namespace rvx
