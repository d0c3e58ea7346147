// Prepares the notes of a chart before they are played.
#include "engine/base/Random.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/LevelState.h"
#include "game/data/SettingController.h"
#include "game/stage/LevelData.h"
#include "game/stage/MapData.h"

#include <algorithm>
#include <map>
#include <string_view>

namespace rvx {

/// Returns true for an event of the song, which isn't played or sung.
static bool IsEvent(const BoxBaseData& note) { return note.note_id < 0; }

// The order matters. Mapping comes first because the later passes read the mapped notes in boxes,
// and thinning precedes the choice of main notes because skipped notes must not become main.
void LevelData::ProcessData()
{
    ApplyMapping();
    CombineNotes();
    SetupNoteMainOrSub();
    SetupTurnInfo();
}

void LevelData::ApplyMapping()
{
    if (!mapData || !mapData->noteMappingData)
        return;
    // Relies on boxes and boxesOriginal having the same length and order, so that index i means
    // the same note in both.
    for (size_t i = 0; i < boxes.size(); ++i) {
        // Uses the note as it was loaded, so that a second pass doesn't map it twice.
        const BoxBaseData& loaded = *boxesOriginal[i];
        if (boxes[i]->isGenerate)
            continue;
        if (auto item =
                mapData->noteMappingData->FindMappingItem(loaded.note_id, loaded.note_tag, loaded.mustHitSection))
            item->ApplyTo(*boxes[i]);
    }
}

/// Keeps only two of three or four simultaneous notes.
static void ThinChord(const std::vector<BoxRef>& chord)
{
    // The chord must hold at least three notes. One survivor is drawn from the front of the chord
    // and the other from index 2 on, so the two draws use separate ranges. Each note gets
    // isCombineNote, even a skipped one, so that ThinChords doesn't start another chord from a
    // survivor.
    int count = int(chord.size());
    int first = engine::SharedRandom().Int(0, 2), second = engine::SharedRandom().Int(2, count);
    DebugLog::Log("There are {} boxes at same row, keep box {} {}", count, first, second);
    for (int i = 0; i < count; ++i) {
        chord[size_t(i)]->isCombineNote = true;
        if (i != first && i != second)
            chord[size_t(i)]->isSkip = true;
    }
}

static void ThinChords(const std::vector<BoxRef>& notes, const LevelData& level)
{
    constexpr size_t mostOfChord = 4;
    for (size_t i = 0; i < notes.size(); ++i) {
        const BoxBaseData& note = *notes[i];
        if (note.isSkip || note.isCombineNote)
            continue;
        // A tempo below 1 can't give a usable beat length, so 120 stands in, which makes a beat
        // 0.5 seconds. The window is that length times NUM_BEAT_COMBINE_NOTE.
        float tempo = level.BpmByTime(note.start_time);
        float window = 60 / (tempo < 1 ? 120 : tempo) * GameConfig::NUM_BEAT_COMBINE_NOTE;
        // The search starts at i, so the chord includes the note itself and at most three later
        // ones.
        std::vector<BoxRef> chord =
            LevelData::GetNextBoxsByTag(notes, note.note_tag, i, mostOfChord, note.start_time + window);
        // Notes that are already skipped don't count: four found notes of which two are skipped
        // leave two, and nothing is thinned.
        std::erase_if(chord, [](const BoxRef& other) { return other->isSkip; });
        if (chord.size() > 2)
            ThinChord(chord);
    }
}

void LevelData::CombineNotes()
{
    // Chords stay whole above normal difficulty, and also when no level state exists.
    if (!SettingController::IsCombineNote || !ILevelState::current ||
        ILevelState::current->GetDifficulty() > Difficulty::normal)
        return;
    // Only notes that a player hits.
    const bool isForTwo = ILevelState::current->GetGameMode() == GameMode::TwoJivler;
    // Notes are grouped by side and tag, so simultaneous notes of different singers never form a
    // chord. The keys only view each note's note_tag, so the tags mustn't change while the map is
    // in use.
    std::map<std::pair<bool, std::string_view>, std::vector<BoxRef>> lines;
    for (const BoxRef& note : boxes)
        if (!note->isGenerate && !IsEvent(*note) &&
            (isForTwo || note->mustHitSection != ILevelState::current->IsSwapCharacter()))
            lines[{note->mustHitSection, note->note_tag}].push_back(note);
    for (const auto& [singer, notes] : lines)
        ThinChords(notes, *this);
}

/// Of several simultaneous notes of a singer, chooses the one that ends last as the main note. The character itself
/// sings the main note, its shadow the others.
static void ChooseMainNotes(const std::vector<BoxBaseData*>& notes)
{
    const float window = GameConfig::MIN_TIME_SHOW_MULTI_NOTE_HIT_FADE_EFFECT;
    std::vector<BoxBaseData*> group;
    size_t next = 0; // notes before this index already have a group
    for (const BoxBaseData* note : notes) {
        if (!note->isMainNote)
            continue;
        group.clear();
        // The notes must be sorted by time and all be marked as main beforehand. A note that lost
        // its mark is passed over above, while a main note that started late in its group can open
        // a new window here, but only for notes at or after next.
        for (; next < notes.size() && notes[next]->start_time <= note->start_time + window; ++next)
            if (!notes[next]->isSkip)
                group.push_back(notes[next]);
        // Of equal end times, the earliest note in the list wins. If the group is empty, this is
        // the end iterator, which the loop below then never reads.
        auto main = std::ranges::max_element(group, {}, &BoxBaseData::EndTime);
        for (BoxBaseData* other : group) {
            other->isMainNote = other == *main;
            other->isSetupMainSub = true;
        }
    }
}

void LevelData::SetupNoteMainOrSub()
{
    if (!GameConfig::MULTI_NOTE_HIT_FADE_EFFECT_ENABLE || !ILevelState::current ||
        ILevelState::current->IsIgnnoreSubCharacterInMap())
        return;
    // Resets the marks of an earlier pass. If the effect is turned off in the settings, this state
    // remains and every note is a main note.
    for (const BoxRef& note : boxes) {
        note->isMainNote = true;
        note->isSetupMainSub = false;
    }
    if (!SettingController::MultiNoteHitEffectEnable)
        return;

    std::map<std::pair<bool, std::string_view>, std::vector<BoxBaseData*>> lines;
    for (const BoxRef& note : boxes)
        if (!IsEvent(*note))
            lines[{note->mustHitSection, note->note_tag}].push_back(note.get());
    for (const auto& [singer, notes] : lines)
        ChooseMainNotes(notes);
}

void LevelData::SetupTurnInfo()
{
    // Each side counts its turns from 0 on its own. A pause is measured from start to start, so
    // the length of a held note doesn't shorten it. Skipped notes take part too.
    for (bool isPlayerSide : {true, false}) {
        BoxBaseData* previous = nullptr;
        int turn = 0;
        for (const BoxRef& note : boxes) {
            if (note->mustHitSection != isPlayerSide || IsEvent(*note))
                continue;
            if (previous && note->start_time - previous->start_time > GameConfig::MIN_TIME_BETWEEN_TWO_TURN) {
                previous->isLastNoteOfTurn = true;
                ++turn;
            }
            note->turnIndex = turn;
            // Cleared for now; the next note after a long pause, or the end of the list, sets it
            // again.
            note->isLastNoteOfTurn = false;
            previous = note.get();
        }
        if (previous)
            previous->isLastNoteOfTurn = true;
    }
}

void LevelData::CalculateOffsetSortingOrderForEachNote(float speed)
{
    const BoxBaseData* later[2][4] = {};
    // Runs from the last note to the first, because an order builds on that of the next note in
    // the same lane. Three notes that each overlap the next get 2, 1 and 0; a gap of at least
    // DEFAULT_BOX_SIZE starts again at 0.
    for (size_t i = boxesOriginal.size(); i-- > 0;) {
        BoxBaseData& note = *boxesOriginal[i];
        if (note.isSkip || note.note_id == -1)
            continue;
        const BoxBaseData*& next = later[note.mustHitSection][note.Direction()];
        bool overlaps = next && GameConfig::DEFAULT_BOX_SIZE > next->start_time * speed - note.start_time * speed;
        note.offsetSortingOrder = boxes[i]->offsetSortingOrder = overlaps ? next->offsetSortingOrder + 1 : 0;
        next = &note;
    }
}

} // namespace rvx
