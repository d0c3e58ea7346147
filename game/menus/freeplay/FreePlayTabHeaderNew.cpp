/*
 * Draws one tab record and reports clicks to the strip, which owns the selection; the view itself
 * just reads the record's active flag.
 */
#include "game/menus/freeplay/FreePlayTabHeaderNew.h"

#include "engine/object/Describe.h"
#include "game/core/ImageLayoutUtil.h"
#include "game/menus/freeplay/FreePlayTabHeaderControllerNew.h"

namespace rvx {

using namespace engine;

DESCRIBE(FreePlayTabHeaderData) { FIELDS(type, text, week, modId, icon, active, isPinned) }

DESCRIBE(FreePlayTabHeaderNew)
{
    BASES(CellView)
    FIELDS(listObjectsEnable, listObjectsDisable, icon)
    RUNTIME(data)
    CALLABLE(OnClickTabHeader)
}

void FreePlayTabHeaderNew::SetInfo(Ref<FreePlayTabHeaderControllerNew> bar, TabRef record)
{
    tabBar = bar;
    data = std::move(record);
    // Fixed tabs such as ALL have no icon in their record, so the view keeps the sprite that it
    // has.
    if (icon) {
        if (data->icon)
            icon->SetSprite(data->icon);
        ImageLayoutUtil::FitHeightToSprite(icon);
    }
    SetTabEnable(data->active);
}

void FreePlayTabHeaderNew::SetTabEnable(bool isSelected)
{
    for (const Ref<Object>& object : listObjectsEnable)
        object->SetActive(isSelected);
    for (const Ref<Object>& object : listObjectsDisable)
        object->SetActive(!isSelected);
}

// Picks up a flag that the strip has changed in the shared record. A view that hasn't been filled
// yet has no record and is left alone.
void FreePlayTabHeaderNew::RefreshCellView()
{
    if (data)
        SetTabEnable(data->active);
}

void FreePlayTabHeaderNew::OnClickTabHeader() { tabBar->OnClickTabHeader(this); }

} // namespace rvx
