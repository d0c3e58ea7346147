/*
 * Places the letters of the keys on the lanes in each frame of a started game. OnFrame asks
 * AreNeeded first, then creates the letters from a template when a tap area exists, and has Write
 * fill them once. After that it only moves, turns, shows or hides them. LetterOn and LettersOn
 * also serve other texts that name keys.
 */
#include "game/play/hud/KeyLetters.h"

#include "engine/base/Unicode.h"
#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/scene/Resources.h"
#include "engine/text/Font.h"
#include "engine/ui/Label.h"
#include "game/core/SetShown.h"
#include "game/levels/StoryWeeks.h"
#include "game/levels/Weeks.h"
#include "game/play/GameController.h"
#include "game/play/judging/LaneKeys.h"

namespace rvx {

using namespace engine;

DESCRIBE(KeyLetters) { FIELDS(areAlwaysShown) }

// Without Weeks there is no progress to ask for, so the player counts as experienced.
void KeyLetters::OnStarted() { areLearned = !Weeks::ins || IsFirstWeekFinished(); }

bool KeyLetters::AreNeeded(const GameController& play) const
{
    if (areAlwaysShown)
        return true; // even if somebody uses fingers
    // True before the music runs and during a pause, but not after the play is over.
    const bool isStanding = !play.isPlaying() && !play.IsOver();
    return !Input::Get().UsesFingers() && (!areLearned || isStanding || play.playerNotesPassedCount == 0);
}

/// Updates the letters in each frame, because tap areas can move and be replaced.
void KeyLetters::OnFrame()
{
    const Ref<GameController> play = GameController::THIS;
    if (!play || !play->isGameStarted)
        return;
    const bool areShown = AreNeeded(*play);
    SetShown(letters, areShown);
    if (!areShown)
        return;
    const LaneKeys& keys = *Get<LaneKeys>();
    const Ref<Object> tapArea = play->GetPerfectArea(keys.isOpponent || play->isNoteDownToUp);
    // When the tap area is destroyed, its letters go with it, and this creates new ones on the
    // next area. Write takes one key for each child of the template, so the list of keys must not
    // be shorter.
    if (!letters && tapArea && keys.keys.size() >= GameController::LaneCount) {
        letters = Instantiate(Resources::Template("play/KeyLetters"), tapArea);
        Write();
    }
    const GameController::Objects& lanes = play->GetDefaultBoxPos(keys.isOpponent, keys.isOpponent);
    const bool sitsOpposite = keys.isOpponent && play->DoNotesRise(true);
    for (size_t lane = 0; letters && lane < std::min(lanes.size(), letters->ChildCount()); ++lane) {
        Transform& letter = letters->Child(lane)->transform;
        // Across, a letter follows its lane; in height, it follows the tap area.
        letter.SetPosition({lanes[lane]->transform.Position().x, tapArea->transform.Position().y, 0});
        // Turned upside down for an opponent whose notes rise, so that it can be read from the
        // opposite side.
        letter.SetRotation({0, 0, sitsOpposite ? 180.0f : 0.0f});
    }
}

std::string LetterOn(const std::string& key, const TextElement& label)
{
    const std::string letter = Input::LetterAt(Input::KeyFromName(key));
    size_t place = 0;
    // Only the first character is looked up in the font.
    const FontGlyph glyph = FindFont(label.font).Find(NextCharacter(letter, place));
    return glyph.face == FontGlyph::MissingFace ? key : letter;
}

std::string LettersOn(std::span<const std::string> keys, const TextElement& label)
{
    std::string letters;
    for (const std::string& key : keys)
        letters += (letters.empty() ? "" : " ") + LetterOn(key, label);
    return letters;
}

void KeyLetters::Write()
{
    const LaneKeys& keys = *Get<LaneKeys>();
    for (size_t lane = 0; lane < letters->ChildCount(); ++lane) {
        const Ref<Label> label = letters->Child(lane)->Get<Label>();
        label->SetText(LetterOn(keys.keys[lane], *label));
    }
}

} // namespace rvx
