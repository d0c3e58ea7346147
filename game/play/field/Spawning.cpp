/*
 * Turns the notes of the chart into objects when the spawn horizon reaches them. SpawnNotes
 * fetches the due notes, SpawnNote decides what becomes of each, and CreateNote sets up a pooled
 * object and links it to the previous one. What is too close depends on the notes accepted before,
 * which a Side records for each lane. NotesToPlay applies the same rules to the whole chart with
 * records of its own, so it doesn't disturb the running play. ForgetLastNotes must clear the
 * records before notes are spawned again from an earlier place.
 */
#include "game/play/field/Spawning.h"

#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/SettingController.h"
#include "game/levels/ComingPlay.h"
#include "game/online/PlayerPPManager.h"
#include "game/play/GameController.h"
#include "game/play/events/EventHandler.h"
#include "game/play/music/MusicController.h"
#include "game/play/notes/BoxBase.h"
#include "game/stage/MapData.h"

namespace rvx {

using namespace engine;

/// Returns how many seconds later than in the chart a note is shown.
float GameController::GetPlacementTimeOffset()
{
    // The constants are in seconds, the two added values in milliseconds: 250 and 750 together
    // delay the notes by 1 second.
    return GameConfig::DELAY_TIME_PLAY_MUSIC + GameConfig::DELAY_TIME_CUSTOM_DEFAULT +
           (noteTimeDelay + mapData->DataOffsetTime()) / 1000;
}

void Spawning::SpawnNotes()
{
    if (play.spawnedNoteCount >= play.musicController->levelData->numNote ||
        !play.musicController->CanGenerateNextNote())
        return;
    // Converts the horizon back to the time of the chart. With a horizon of 12 s and an offset of
    // 0.5 s, this is 11.5 s.
    const float due = play.spawnHorizonTime - play.GetPlacementTimeOffset();
    // Several notes can become due in one frame, so it continues until none is returned.
    while (BoxRef note = play.musicController->GetNextNote(due))
        SpawnNote(std::move(note));
}

void Spawning::SpawnNote(BoxRef note)
{
    // A note marked as skipped doesn't reach the event handler. The handler gets the side written
    // in the chart, because sides are swapped only below.
    const bool isLeftOut = note->isSkip || EventHandler::HandleNoteEvent(NoteEventType::GENERATE_NOTE, note->note_id,
                                                                         note->note_tag, note->mustHitSection);
    if (!isLeftOut && note->note_id < 0)
        return DebugLog::Log("Anim index error {}", note->note_id);
    // Has to precede EndTurnBefore, which looks at the side on which the note is played.
    note = OnPlayedSide(std::move(note));
    if (isLeftOut)
        return EndTurnBefore(*note);

    // The two differ only for the opponent's notes in a game for two, which are played but aren't
    // the player's.
    const bool isPlayers = note->mustHitSection, isPlayed = IsPlayed(*note);
    Side& side = isPlayers ? players : opponents;
    LastOfLane& last = side.lanes[size_t(note->Direction())];
    if (isPlayed) {
        const bool isMapped = IsMapped(*note);
        if (IsTooClose(*note, side, isMapped)) {
            // Dropped notes count as spawned too, because the count is compared with the chart's
            // number of notes, here and for isLastBox.
            ++play.spawnedNoteCount;
            return EndTurnBefore(*note);
        }
        // Needs the previous note of the lane, so it comes before Add, which overwrites the record
        // behind `last` and clears its box. The new box is entered further down.
        CutHeldNote(last, *note);
        side.Add(*note, isMapped);
    }
    // The tail is as long as the way covered while the note is held: 0.5 s at speed 8 are 4 units,
    // unless the default size is larger.
    const float size = std::max(note->length * play.boxSpeed, GameConfig::DEFAULT_BOX_SIZE);
    NoteRef box = CreateNote(note, note->start_time, note->length, size, isPlayers, note->note_id, note->note_tag,
                             note->midi, isPlayed || IsOpponentNoteShown(*note));
    if (isPlayed)
        last.box = box;
    if (!isPlayers || !box)
        return;
    // Notes that hurt aren't counted for the player's score and can't close a turn, so the note
    // before takes over that role.
    if (box->Hurts())
        return EndTurnBefore(*note);
    ++play.playerPPSystem->noteCount;
    lastOfPlayer = note;
}

/// If the last note of a turn is left out, marks the player's previous note of this turn as the last one, because
/// effects at the end of a turn depend on it.
void Spawning::EndTurnBefore(const BoxBaseData& note)
{
    // The box created from that note holds the same record, so the mark reaches it even if it is
    // already on its way.
    if (note.mustHitSection && note.isLastNoteOfTurn && lastOfPlayer && lastOfPlayer->turnIndex == note.turnIndex)
        lastOfPlayer->isLastNoteOfTurn = true;
}

// Returns the notes that a player will have to play, without creating objects. The filters must
// match those of SpawnNote, or the list would differ from what appears.
std::vector<BoxRef> Spawning::NotesToPlay() const
{
    std::vector<BoxRef> notes;
    Side sides[2];
    for (BoxRef note : play.musicController->levelData->boxes) {
        if (note->isSkip || note->note_id < 0 || EventHandler::LeavesOut(*note))
            continue;
        note = OnPlayedSide(std::move(note));
        // The flag serves as index: 0 for the opponent, 1 for the player.
        Side& side = sides[note->mustHitSection];
        const bool isMapped = IsMapped(*note);
        if (!IsPlayed(*note) || IsTooClose(*note, side, isMapped))
            continue;
        side.Add(*note, isMapped);
        // Moving the note empties the variable, so this has to be the last use.
        notes.push_back(std::move(note));
    }
    return notes;
}

bool Spawning::AreSidesSwapped() const
{
    // Two swaps cancel each other: the sides change only if exactly one of the flags is set.
    return play.isSongDataSwap != (ComingPlay::ins && ComingPlay::ins->isSwapCharacter);
}

/// Returns the note with the side on which it is played. If the sides are swapped, this is a copy, because the chart is
/// needed again after a seek.
BoxRef Spawning::OnPlayedSide(BoxRef note) const
{
    if (!AreSidesSwapped())
        return note;
    note = std::make_shared<BoxBaseData>(*note);
    note->mustHitSection = !note->mustHitSection;
    return note;
}

/// Returns true if a player has to play the note. The opponent's notes belong to the second player, if there is one.
bool Spawning::IsPlayed(const BoxBaseData& note) const { return note.mustHitSection || play.isTwoJivlerMode; }

void Spawning::Side::Add(const BoxBaseData& note, bool isMapped)
{
    // Starts with an empty box, because the object doesn't exist yet. In NotesToPlay it stays
    // empty.
    lanes[size_t(note.Direction())] = {note.start_time, note.length, {}};
    lastStartTime = note.start_time;
    lastEndTime = note.EndTime();
    if (isMapped)
        taggedTimes.insert_or_assign(note.note_tag, note.start_time);
}

/// Returns true if the stage has a template of its own for notes with this tag.
bool Spawning::IsMapped(const BoxBaseData& note) const
{
    return !note.note_tag.empty() && play.mapData->noteMappingData &&
           play.mapData->noteMappingData->GetNoteTemplate(note.note_id, note.note_tag, note.mustHitSection,
                                                          note.IsLongNote());
}

/// Returns true if the note follows earlier ones too closely to be played.
bool Spawning::IsTooClose(const BoxBaseData& note, const Side& side, bool isMapped) const
{
    const LastOfLane& last = side.lanes[size_t(note.Direction())];
    // Two notes at the same moment in one lane are never both played, whatever their tags.
    if (note.start_time == last.startTime)
        return true;
    // Notes with a template of their own are compared only with the previous note of the same tag,
    // in whichever lane that was.
    if (isMapped) {
        auto tagged = side.taggedTimes.find(note.note_tag);
        return tagged != side.taggedTimes.end() && note.start_time - tagged->second < play.minTimeBetweenTwoSpecialNote;
    }
    // The second test drops a note that would end before the previous one in its lane. If that one
    // lasts from 10 to 12 s, a note at 11 s with length 0.5 is dropped, but one with length 1.5
    // stays. The third test covers all lanes of the side.
    return note.start_time - last.startTime <= GameConfig::TIME_BETWEEN_2_NOTE_CAN_IGNORE ||
           note.start_time < last.startTime + last.length - note.length ||
           note.start_time - side.lastStartTime < play.minTimeBetweenTwoNote;
}

/// If a long note begins during another one in its lane, shortens the earlier one.
void Spawning::CutHeldNote(const LastOfLane& last, const BoxBaseData& next)
{
    // If the earlier note lasts from 10 to 12 s and a long one begins at 11 s, the earlier one is
    // cut to 1 second.
    const bool isInside = next.IsLongNote() && next.start_time < last.startTime + last.length;
    // Boxes come from pools and may be in use for another note by now, so the start time is
    // compared first.
    if (isInside && last.box && last.box->noteStartTime == last.startTime && last.box->IsLongNote())
        last.box->SetScaleBoxForLongNote((next.start_time - last.startTime) * play.boxSpeed *
                                         GameConfig::NOTE_SCALE_RATIO);
}

/// Returns true if this note of the opponent is shown. It is hidden during the player's notes and shortly after them,
/// and by some settings.
bool Spawning::IsOpponentNoteShown(const BoxBaseData& note) const
{
    // The difference is negative while the player's latest note is still held, so the opponent's
    // notes stay hidden then.
    return note.start_time - players.lastEndTime > GameConfig::MIN_TIME_SHOW_OP_AFTER_MY_NOTE &&
           SettingController::isDisplayOpNote && !hidesOpponents &&
           (play.songID != Song::TutorialId || GameConfig::IS_SHOW_OP_NOTE_IN_TUTORIAL == 1) &&
           play.mapData->isShowOpNote;
}

// Returns an empty reference if there is no template. In that case nothing has been counted or
// linked yet.
GameController::NoteRef Spawning::CreateNote(const BoxRef& note, float startTime, float length, float size,
                                             bool isPlayerSide, int noteId, const std::string& tag, int midi,
                                             bool isShown)
{
    ObjectRef object = TakeNoteObject(length, noteId, tag, isPlayerSide);
    if (!object) {
        LogError("There is no template for notes with the tag \"{}\"", tag);
        return {};
    }
    NoteRef box = object->Get<BoxBase>();
    box->boxBaseData = note;
    // In a game for two, the player's notes go to the upper side unless the first player was
    // selected, and the opponent's go to the other one. Otherwise all notes follow the direction
    // of the play.
    box->isForUpper = play.isTwoJivlerMode ? isPlayerSide != (ComingPlay::ins && ComingPlay::ins->isSelectPlayer1)
                                           : play.isNoteDownToUp;
    box->isNoteDownToUp = play.DoNotesRise(box->isForUpper);
    if (ObjectRef container = play.GetBoxsContainer(box->isForUpper); object->Parent() != container)
        object->SetParent(container, false);
    // Such a template has no tail, so the length is dropped. The pool was already chosen with the
    // original length.
    if (play.mapData->noteMappingData)
        if (auto look = play.mapData->noteMappingData->FindNoteTemplate(noteId, tag, isPlayerSide);
            look && look->isShortNoteOnly) {
            length = 0;
            size = 0.5f;
        }

    const auto [lane, point] = GetLaneSpawnPoint(noteId, box->isForUpper, !isPlayerSide);
    // Must agree with Movement::HeightOf, or the note would jump at the next relayout. With an
    // offset of 0.5 s, a start at 9.5 s and speed 8, the way is 80 units.
    const float way = (play.GetPlacementTimeOffset() + startTime) * play.boxSpeed;
    const float start = play.GetDefaultBoxPos(box->isForUpper, !isPlayerSide).front()->transform.LocalPosition().y;
    // Raised before it is used, so the first note has number 1 and the last one equals numNote.
    ++play.spawnedNoteCount;
    box->initBox(play.spawnedNoteCount, lane, noteId, !isPlayerSide, isShown, tag, noteId, length,
                 {point.x, box->isNoteDownToUp ? start - way : start + way, point.z}, startTime, midi);
    box->setScaleBox(size * GameConfig::NOTE_SCALE_RATIO);
    box->isLastBox = play.spawnedNoteCount == play.musicController->levelData->numNote;
    if (isPlayerSide && !isShown)
        box->ignoreTouch = true;

    lastSpawnedNoteTransform = object;
    lastSpawnedNoteScale = size * GameConfig::NOTE_SCALE_RATIO;
    // Links the boxes in both directions. The previous box must be read before lastSpawnedBox is
    // replaced.
    box->previousBox = play.lastSpawnedBox;
    if (play.lastSpawnedBox)
        play.lastSpawnedBox->nextBox = box;
    play.lastSpawnedBox = box;
    return box;
}

Spawning::LanePoint Spawning::GetLaneSpawnPoint(int noteId, bool isDownToUp, bool isOpponent)
{
    // With 4 lanes, id 6 belongs to lane 2. Negative ids get lane 0, because their remainder could
    // be negative and isn't a valid index.
    const int lane = noteId < 0 ? 0 : noteId % GameController::LaneCount;
    return {lane, play.GetDefaultBoxPos(isDownToUp, isOpponent)[size_t(lane)]->transform.LocalPosition()};
}

// Objects of the notes

GameController::ObjectRef Spawning::TakeNoteObject(float length, int noteId, const std::string& tag, bool isPlayerSide)
{
    const bool isLong = length > 0;
    GameObjectPool& pool = GetPoolGameObject(tag, isLong);
    // Prefers a free object. Only if the pool has none is one made from a template and then taken
    // out in the same way.
    if (ObjectRef note = pool.Spawn(true))
        return note;
    ObjectRef look;
    // The stage's template for the tag comes first, then the play's prefab for long or short
    // notes.
    if (play.mapData->noteMappingData)
        look = play.mapData->noteMappingData->GetNoteTemplate(noteId, tag, isPlayerSide, isLong);
    if (!look)
        look = isLong ? play.boxSquareLongPrefab : play.boxSquarePrefab;
    if (!look)
        return {};
    pool.CreateInstance(look, play.boxsContainer);
    return pool.Spawn(true);
}

GameObjectPool& Spawning::GetPoolGameObject(const std::string& tag, bool isLong)
{
    if (tag.empty())
        return isLong ? play.boxSquareLongPool : play.boxSquarePool;
    // Long and short notes with the same tag need separate pools, because their templates can
    // differ. A pool is added when its key is first used.
    return play.specialBoxPoolHash.try_emplace(isLong ? tag + "-long" : tag, NoteMaker(play)).first->second;
}

std::function<void(GameController::ObjectRef)> Spawning::NoteMaker(GameController& play)
{
    // Refers to the play without owning it, so the play must outlive the function.
    return [&play](ObjectRef object) { object->Get<BoxBase>()->SetInfo(&play); };
}

// Both sides share one container and one set of starting points, so the arguments have no effect
// here.
GameController::ObjectRef GameController::GetBoxsContainer(bool) { return boxsContainer; }
const GameController::Objects& GameController::GetDefaultBoxPos(bool, bool) { return defaulBoxPos; }
bool GameController::IsHasNoteDownToUp() { return isNoteDownToUp || isTwoJivlerMode; }

void GameController::countBoxPass(bool isPlayerNote)
{
    ++notesPassedCount;
    playerNotesPassedCount += isPlayerNote;
}

// Without this, a jump back from 60 s to 10 s would compare new notes with the old records: 10 -
// 60 = -50 counts as too close, and they would be dropped.
void Spawning::ForgetLastNotes()
{
    play.spawnedNoteCount = notesInScreenCount = play.notesPassedCount = 0;
    players = opponents = {};
    lastOfPlayer = {};
    play.lastSpawnedBox = {};
    play.heldBoxes.clear();
}

} // namespace rvx
