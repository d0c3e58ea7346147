/// Chooses the tap areas and notes: those of the player's theme, of the stage, or of the play scene.
#pragma once

#include "game/play/PlayPart.h"

namespace rvx {

class NoteThemeData;

class FieldLooks : public PlayPart {
public:
    using PlayPart::PlayPart;

    using TouchAnimations = GameController::TouchAnimations;

    void UseStageNotes();
    void UseNoteTheme(NoteThemeData& theme);
    void ApplyLaneColors();
    void OwnNoteTemplates();

    /// Finds the animations and the controller with which the area reacts to touches, and registers it for the beats of
    /// the music.
    void UseTapArea(ObjectRef area, TouchAnimations& animations, engine::Ref<TapAreaController>& controller);
    ObjectRef ReplaceTapArea(ObjectRef old, ObjectRef source);
    static void MoveDecorations(ObjectRef from, ObjectRef to);

private:
    ObjectRef PlaceTapArea(ObjectRef source, float height);
    ObjectRef TakeTapArea(ObjectRef source, float height);

    ObjectRef ownTemplates; ///< parent of the copies that have the player's colours
};

} // namespace rvx
