/// Puts tap areas and notes in place: the player's, the stage's, or the play's own.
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

    /// Finds out how the area answers touches, and lets it move with the beat.
    void UseTapArea(ObjectRef area, TouchAnimations& animations, engine::Ref<TapAreaController>& controller);
    ObjectRef ReplaceTapArea(ObjectRef old, ObjectRef source);
    static void MoveDecorations(ObjectRef from, ObjectRef to);

private:
    ObjectRef PlaceTapArea(ObjectRef source, float height);
    ObjectRef TakeTapArea(ObjectRef source, float height);

    ObjectRef ownTemplates; ///< copies that carry the player's colours
};

} // namespace rvx
