// Chooses the tap areas and the looks of the notes: the player's theme, else the stage's, else the play's own.
#include "engine/object/World.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/play/GameController.h"
#include "game/play/field/FieldLooks.h"
#include "game/play/field/NoteThemeData.h"
#include "game/play/field/TapAreaController.h"
#include "game/play/notes/BoxBase.h"
#include "game/play/start/ChosenLook.h"
#include "game/stage/MapData.h"

#include <fmt/format.h>

namespace rvx {

using namespace engine;

// Waits for the player's look before it chooses tap areas, since everything after the choice works
// on the chosen objects. A theme that is absent or couldn't be obtained leads to the stage's look.
Routine GameController::LoadNoteTheme()
{
    Ref<NoteThemeData> theme;
    if (ApplicationStorageFactory::Instance().PlayerSettingStorage.HasCustomNote()) {
        // The reference to the local variable stays valid during the wait, because a coroutine
        // keeps its locals in its frame.
        auto take = [&theme](ObjectRef found) { theme = found->Get<NoteThemeData>(); };
        co_await UseLook(&CustomObjectCacheManager::noteTheme, take);
    }
    if (theme) {
        fieldLooks.UseNoteTheme(*theme);
        fieldLooks.ApplyLaneColors(); // the player has chosen them for this theme
    } else {
        fieldLooks.UseStageNotes();
    }

    // Before the game has started, the areas are hidden.
    for (const ObjectRef& area : {tTapArea, tTapArea2})
        if (area)
            area->SetActive(isGameStarted);
    fieldLooks.UseTapArea(tTapArea, listTouchEffect, tapAreaController);
    if (tTapArea2)
        fieldLooks.UseTapArea(tTapArea2, listNoteTargetEffect, tapAreaController2);
    SetTapAreaTransparent();
    ResetTapAreaRenderLayer();
    UseTapAreaAsPerfectArea();
}

// Copies only the reference, so it has to run again whenever tTapArea is replaced.
void GameController::UseTapAreaAsPerfectArea() { perfectArea = tTapArea; }

// Makes a copy below the play. Position and rotation are overwritten, so where the template itself
// stands doesn't matter.
GameController::ObjectRef FieldLooks::PlaceTapArea(ObjectRef source, float height)
{
    ObjectRef area = Instantiate(source, &play.GetObject());
    area->transform.SetPosition({0, height, 0});
    area->transform.SetRotation({});
    return area;
}

/// Uses `source` itself if it already stands on the stage. If it is a template, uses a copy.
GameController::ObjectRef FieldLooks::TakeTapArea(ObjectRef source, float height)
{
    // An object without a parent counts as a template. One from the stage is moved below the play
    // and keeps its own height, so `height` matters only for copies.
    if (!source->Parent())
        return PlaceTapArea(source, height);
    source->SetParent(&play.GetObject());
    source->transform.SetLocalScale({1, 1, 1});
    return source;
}

// Fills gaps in the stage's data with the play's own objects. The fallbacks for the areas are
// written into mapData, while missing notes just leave the play's prefabs as they are.
void FieldLooks::UseStageNotes()
{
    if (!play.mapData->tapArea)
        play.mapData->tapArea = play.gDefaultTapArea;
    // Needs the tap area to be filled in already, because it is the fallback here.
    if (!play.mapData->perfectArea)
        play.mapData->perfectArea = play.mapData->tapArea;
    if (play.mapData->shortNote)
        play.boxSquarePrefab = play.mapData->shortNote;
    if (play.mapData->longNote)
        play.boxSquareLongPrefab = play.mapData->longNote;

    play.tTapArea = TakeTapArea(play.mapData->tapArea, play.tapAreaPositionY);
    if (!play.UsesSecondTapArea())
        return;
    // One object can't stand at two heights, so a shared one is copied for the second area.
    if (play.mapData->perfectArea == play.mapData->tapArea) {
        play.tTapArea2 = PlaceTapArea(play.mapData->perfectArea, play.tapArea2PositionY);
    } else {
        play.tTapArea2 = TakeTapArea(play.mapData->perfectArea, play.tapArea2PositionY);
        // TakeTapArea ignores the height for objects from the stage, so it is set here for both
        // cases.
        play.tTapArea2->transform.SetPosition({0, play.tapArea2PositionY, 0});
    }
}

// Puts the theme's notes and tap area in place of the stage's and records them in mapData too. A
// tap area of the stage without a TapAreaController is kept.
void FieldLooks::UseNoteTheme(NoteThemeData& theme)
{
    if (!play.mapData->tapArea) {
        play.mapData->tapArea = theme.tapArea;
        play.tTapArea = PlaceTapArea(theme.tapArea, play.tapAreaPositionY);
    } else {
        play.tTapArea = TakeTapArea(play.mapData->tapArea, play.tapAreaPositionY);
        if (play.tTapArea->Get<TapAreaController>()) {
            ObjectRef stages = play.tTapArea;
            play.tTapArea = PlaceTapArea(theme.tapArea, play.tapAreaPositionY);
            // The decorations have to move over before the old area is destroyed.
            MoveDecorations(stages, play.tTapArea);
            DestroyNow(stages);
        }
    }
    play.mapData->perfectArea = play.mapData->tapArea;
    play.mapData->shortNote = play.boxSquarePrefab = theme.shortNote;
    play.mapData->longNote = play.boxSquareLongPrefab = theme.longNote;
    play.tTapArea->SetParent(&play.GetObject());
    play.tTapArea->transform.SetLocalScale({1, 1, 1});
    // Copied last, so that the second area also gets what the first one has received above.
    if (play.UsesSecondTapArea())
        play.tTapArea2 = PlaceTapArea(play.tTapArea, play.tapArea2PositionY);
}

void FieldLooks::ApplyLaneColors()
{
    const std::string id = ApplicationStorageFactory::Instance().PlayerSettingStorage.GetInUseNoteId();
    std::vector<Color> colors;
    // The key joins the theme's id and the lane: id 12 gives 12_0, 12_1 and so on.
    for (int lane = 0; lane < GameController::LaneCount; ++lane)
        colors.push_back(PlayerDataPrefs::GetNoteColor(fmt::format("{}_{}", id, lane), -1));
    // Must come before the loop below, which reads the prefabs anew and so writes into the copies.
    OwnNoteTemplates();
    for (const ObjectRef& note : {play.boxSquarePrefab, play.boxSquareLongPrefab})
        note->Get<BoxBase>()->customColors = colors;

    // The second area may be empty, and an area may have fewer sprites than there are lanes, so
    // the smaller count limits the loop.
    for (const ObjectRef& area : {play.tTapArea, play.tTapArea2})
        if (Ref<TapAreaController> controller = area ? area->Get<TapAreaController>() : nullptr)
            for (size_t i = 0; i < std::min(controller->sNotesLayer1.size(), colors.size()); ++i) {
                // Keeps the sprite's own alpha, so that its transparency survives the recolouring.
                Color& color = controller->sNotesLayer1[i]->color;
                color = {colors[i].r, colors[i].g, colors[i].b, color.a};
            }
}

/// Copies the templates before the player's colours are written into them, because other plays use the same templates.
void FieldLooks::OwnNoteTemplates()
{
    if (!ownTemplates) {
        // Created once for each play. Being inactive, the parent keeps the templates below it out
        // of the running scene.
        ownTemplates = CreateObject("Templates", &play.GetObject());
        ownTemplates->SetActive(false);
    }
    // The parent shows whether a template is already a copy. A repeated call copies only prefabs
    // that have been exchanged since.
    for (ObjectRef* note : {&play.boxSquarePrefab, &play.boxSquareLongPrefab})
        if ((*note)->Parent() != ownTemplates)
            *note = Instantiate(*note, ownTemplates);
}

} // namespace rvx
