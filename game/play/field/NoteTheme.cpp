// Chooses the tap areas and the looks of the notes: the player's theme, else the stage's, else the play's own.
#include "engine/object/World.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/play/GameController.h"
#include "game/play/field/NoteThemeData.h"
#include "game/play/field/TapAreaController.h"
#include "game/play/notes/BoxBase.h"
#include "game/play/start/ChosenLook.h"
#include "game/stage/MapData.h"

#include <fmt/format.h>

namespace rvx {

using namespace engine;

Routine GameController::LoadNoteTheme()
{
    const bool isChosen = ApplicationStorageFactory::Instance().PlayerSettingStorage.HasCustomNote();
    Ref<NoteThemeData> theme;
    if (isChosen) {
        auto take = [&theme](ObjectRef found) { theme = found->Get<NoteThemeData>(); };
        co_await UseLook(&CustomObjectCacheManager::noteTheme, take);
    }
    if (theme)
        UseNoteTheme(*theme);
    else
        UseStageNotes();
    if (isChosen)
        ApplyLaneColors();

    for (const ObjectRef& area : {tTapArea, tTapArea2})
        if (area)
            area->SetActive(isGameStarted);
    UseTapArea(tTapArea, listTouchEffect, tapAreaController);
    if (tTapArea2)
        UseTapArea(tTapArea2, listNoteTargetEffect, tapAreaController2);
    SetTapAreaTransparent();
    ResetTapAreaRenderLayer();
    UseTapAreaAsPerfectArea();
}

void GameController::UseTapAreaAsPerfectArea() { perfectArea = tTapArea; }

GameController::ObjectRef GameController::PlaceTapArea(ObjectRef source, float height)
{
    ObjectRef area = Instantiate(source, &GetObject());
    area->transform.SetPosition({0, height, 0});
    area->transform.SetRotation({});
    return area;
}

/// What stands on the stage already is used itself; templates are copied.
GameController::ObjectRef GameController::TakeTapArea(ObjectRef source, float height)
{
    if (!source->Parent())
        return PlaceTapArea(source, height);
    source->SetParent(&GetObject());
    source->transform.SetLocalScale({1, 1, 1});
    return source;
}

void GameController::UseStageNotes()
{
    if (!mapData->tapArea)
        mapData->tapArea = gDefaultTapArea;
    if (!mapData->perfectArea)
        mapData->perfectArea = mapData->tapArea;
    if (mapData->shortNote)
        boxSquarePrefab = mapData->shortNote;
    if (mapData->longNote)
        boxSquareLongPrefab = mapData->longNote;

    tTapArea = TakeTapArea(mapData->tapArea, tapAreaPositionY);
    if (!UsesSecondTapArea())
        return;
    if (mapData->perfectArea == mapData->tapArea) {
        tTapArea2 = PlaceTapArea(mapData->perfectArea, tapArea2PositionY);
    } else {
        tTapArea2 = TakeTapArea(mapData->perfectArea, tapArea2PositionY);
        tTapArea2->transform.SetPosition({0, tapArea2PositionY, 0});
    }
}

void GameController::UseNoteTheme(NoteThemeData& theme)
{
    if (!mapData->tapArea) {
        mapData->tapArea = theme.tapArea;
        tTapArea = PlaceTapArea(theme.tapArea, tapAreaPositionY);
    } else {
        tTapArea = TakeTapArea(mapData->tapArea, tapAreaPositionY);
        if (tTapArea->Get<TapAreaController>()) {
            ObjectRef stages = tTapArea;
            tTapArea = PlaceTapArea(theme.tapArea, tapAreaPositionY);
            MoveDecorations(stages, tTapArea);
            DestroyNow(stages);
        }
    }
    mapData->perfectArea = mapData->tapArea;
    mapData->shortNote = boxSquarePrefab = theme.shortNote;
    mapData->longNote = boxSquareLongPrefab = theme.longNote;
    tTapArea->SetParent(&GetObject());
    tTapArea->transform.SetLocalScale({1, 1, 1});
    if (UsesSecondTapArea())
        tTapArea2 = PlaceTapArea(tTapArea, tapArea2PositionY);
}

void GameController::ApplyLaneColors()
{
    const std::string id = ApplicationStorageFactory::Instance().PlayerSettingStorage.GetInUseNoteId();
    std::vector<Color> colors;
    for (int lane = 0; lane < LaneCount; ++lane)
        colors.push_back(PlayerDataPrefs::GetNoteColor(fmt::format("{}_{}", id, lane), -1));
    OwnNoteTemplates();
    for (const ObjectRef& note : {boxSquarePrefab, boxSquareLongPrefab})
        note->Get<BoxBase>()->customColors = colors;

    for (const ObjectRef& area : {tTapArea, tTapArea2})
        if (Ref<TapAreaController> controller = area ? area->Get<TapAreaController>() : nullptr)
            for (size_t i = 0; i < std::min(controller->sNotesLayer1.size(), colors.size()); ++i) {
                Color& color = controller->sNotesLayer1[i]->color;
                color = {colors[i].r, colors[i].g, colors[i].b, color.a};
            }
}

/// The player's choices are written into copies: the templates serve other plays too.
void GameController::OwnNoteTemplates()
{
    if (!ownTemplates) {
        ownTemplates = CreateObject("Templates", &GetObject());
        ownTemplates->SetActive(false);
    }
    for (ObjectRef* note : {&boxSquarePrefab, &boxSquareLongPrefab})
        if ((*note)->Parent() != ownTemplates)
            *note = Instantiate(*note, ownTemplates);
}

} // namespace rvx
