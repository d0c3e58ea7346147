/*
 * Shows one week of the list with its icon, name and state, and draws lines to the weeks that
 * follow it. ModListUI fills it through SetInfo and also receives its clicks, so the selection
 * isn't decided here. Lines stay until DisableAllLine, which has to come before they are drawn
 * anew.
 */
#include "game/menus/weeks/WeekProgressionItem.h"

#include "engine/object/Describe.h"
#include "game/core/ImageLayoutUtil.h"
#include "game/core/language/TextTranslator.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongRun.h"
#include "game/levels/Weeks.h"
#include "game/menus/weeks/ModListUI.h"
#include "game/ui/Palette.h"

namespace rvx {

using namespace engine;

DESCRIBE(WeekProgressionItem)
{
    BASES(CellView)
    FIELDS(container, weekIcon, weekName, lockIcon, clearIcon, border, points, linePaths)
    RUNTIME(week, weekId, isSelected)
    CALLABLE(OnClickWeekItem)
}

void WeekProgressionItem::SetInfo(int number, std::string id, SpriteRef icon, std::string_view name, bool isUnlocked,
                                  bool isCleared)
{
    weekId = std::move(id);
    week = number;
    weekIcon->SetSprite(std::move(icon));
    // Needs the new sprite, so it comes after SetSprite.
    ImageLayoutUtil::FitHeightToSprite(weekIcon);
    weekName->SetText(Translated(name));
    lockIcon->SetAlpha(isUnlocked ? 0 : 1);
    clearIcon->SetAlpha(isCleared ? 1 : 0);
}

void WeekProgressionItem::SetInfo(const WeekInfo& info, bool isUnlocked, bool isCleared)
{
    weekInfo = info;
    SetInfo(info.week, info.weekId, info.iconOP, info.weekName, isUnlocked, isCleared);
}

void WeekProgressionItem::SetWeekSelected(bool selected)
{
    isSelected = selected;
    border->SetActive(selected);
}

void WeekProgressionItem::SetScale(float scale) { container->transform.SetLocalScale({scale, scale, scale}); }

void WeekProgressionItem::ShowSelected(bool selected)
{
    SetScale(selected ? 1.1f : 1);
    SetWeekSelected(selected);
}

// Lines

Color WeekProgressionItem::LineColor(bool isUnlocked) { return isUnlocked ? Palette::Sky : Palette::NightLight; }

bool WeekProgressionItem::IsShownUnlocked(int week)
{
    // A week that was just opened is still drawn as locked.
    return Weeks::ins->IsWeekUnlocked(ModeChoice::ins->gameMode, week) && !SongRun::ins->IsWeekJustOpened(week);
}

// The slot must exist. If Point(0) is (0, 0), Point(1) is (0, -40) and the next week is 240 to the
// right, slot 1 leads through (0, -40) and (240, -40) to (240, 0). Slot 0 has no corners and goes
// straight to the end.
void WeekProgressionItem::DrawPath(int slot, Vec3 farCorner, Vec3 farEnd, bool isUnlocked)
{
    LinePathUI& path = *linePaths[size_t(slot)];
    path.AddPoint(Point(0));
    if (slot > 0) {
        path.AddPoint(Point(slot));
        path.AddPoint(farCorner);
    }
    path.AddPoint(farEnd);
    path.DrawLines();
    path.SetColor(LineColor(isUnlocked));
}

void WeekProgressionItem::DrawLine(const WeekProgressionItem& next, int slot)
{
    if (!HasSlot(slot) || !next.HasSlot(slot))
        return;
    // Turns the points of the other item into positions relative to this one, which requires that
    // both have the same parent.
    const Vec3 way = next.GetTransform().LocalPosition() - GetTransform().LocalPosition();
    DrawPath(slot, next.Point(slot) + way, next.Point(0) + way, IsShownUnlocked(next.week));
}

// Uses this item's own points for the far end too, so the next week needs no view, only a
// distance.
void WeekProgressionItem::DrawLine(float offsetX, int slot, bool isUnlocked)
{
    const Vec3 way{offsetX, 0, 0};
    if (HasSlot(slot))
        DrawPath(slot, Point(slot) + way, Point(0) + way, isUnlocked);
}

void WeekProgressionItem::DisableAllLine()
{
    for (const Ref<LinePathUI>& path : linePaths)
        path->DeleteAllLines();
}

void WeekProgressionItem::OnClickWeekItem()
{
    if (ModListUI::ins)
        ModListUI::ins->OnClickWeekItem(week);
}

} // namespace rvx
