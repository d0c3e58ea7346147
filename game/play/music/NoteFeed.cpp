// Hands out the notes of the chart when they are due, and finds notes that are still to come.
#include "game/play/music/MusicController.h"

#include <algorithm>

namespace rvx {

// Hands out at most one note per call, so notes that start together take several calls with the
// same time.
BoxRef MusicController::GetNextNote(float time)
{
    if (currentNoteIndex >= int(levelData->boxes.size()))
        return nullptr;
    const BoxRef& note = levelData->boxes[size_t(currentNoteIndex)];
    if (note->isGenerate || note->start_time > time)
        return nullptr;
    note->isGenerate = true;
    ++currentNoteIndex;
    return note;
}

void MusicController::SkipNoteToTime(float time)
{
    const std::vector<BoxRef>& notes = levelData->boxes;
    for (; currentNoteIndex < int(notes.size()); ++currentNoteIndex) {
        BoxBaseData& note = *notes[size_t(currentNoteIndex)];
        // Relies on notes sorted by start time: the first later one ends the search.
        if (note.start_time > time)
            break;
        note.isGenerate = true;
    }
}

void MusicController::DebugSeekNoteToTime(float time)
{
    currentNoteIndex = 0;
    for (const BoxRef& note : levelData->boxes) {
        note->isGenerate = note->start_time <= time;
        // Counting the marked notes gives the next index, again because of the order. With starts
        // at 1, 2, 2 and 5, seeking to 2 gives index 3, the note at 5. Unlike SkipNoteToTime, this
        // can also go back.
        currentNoteIndex += note->isGenerate;
    }
}

BoxRef MusicController::GetNoteByTime(float time, int side) const
{
    for (const BoxRef& note : levelData->boxes) {
        bool fits = side == AnySide || side == (note->mustHitSection ? PlayerSide : OpponentSide);
        if (fits && note->start_time > time)
            return note;
    }
    return nullptr;
}

BoxRef MusicController::GetNextNoteSwap(float time, int side) const
{
    BoxRef next = GetNoteByTime(time, side);
    // The other side is taken from the note found, so AnySide works too. With player notes at 3
    // and opponent notes at 3 and 6, asking for the player at time 2 returns the note at 6.
    return next ? GetNoteByTime(next->start_time, next->mustHitSection ? OpponentSide : PlayerSide) : nullptr;
}

int MusicController::GetMaxNoteByTag(const std::string& tag, int isLongNote, float window) const
{
    std::vector<const BoxBaseData*> kind;
    for (const BoxRef& note : levelData->boxes)
        if (note->note_tag == tag && (isLongNote == -1 || isLongNote == int(note->IsLongNote())))
            kind.push_back(note.get());

    int most = 1;
    for (auto note = kind.begin(); note != kind.end(); ++note) {
        // Counts the note itself and the later ones that start less than `window` after its end.
        // With a window of 2, a note that ends at 0 and others that start at 1, 1.5 and 4 give 3,
        // so the result is at least 4. The binary search needs ascending start times.
        auto isSooner = [&](const BoxBaseData* other) { return other->start_time - (*note)->EndTime() < window; };
        most = std::max(most, int(std::partition_point(note + 1, kind.end(), isSooner) - note));
    }
    return most + 1; // one more as a reserve
}

} // namespace rvx
