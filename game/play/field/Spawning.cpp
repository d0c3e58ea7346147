// Takes the notes that are due from the chart and sends them on their way.
#include "game/play/field/Spawning.h"

#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/SettingController.h"
#include "game/levels/LevelController.h"
#include "game/online/PlayerPPManager.h"
#include "game/play/GameController.h"
#include "game/play/events/EventHandler.h"
#include "game/play/music/MusicController.h"
#include "game/play/notes/BoxBase.h"
#include "game/stage/MapData.h"

namespace rvx {

using namespace engine;

/// Seconds by which a note is shown later than the chart says.
float GameController::GetPlacementTimeOffset()
{
    return GameConfig::DELAY_TIME_PLAY_MUSIC + GameConfig::DELAY_TIME_CUSTOM_DEFAULT +
           (noteTimeDelay + mapData->DataOffsetTime()) / 1000;
}

void Spawning::SpawnNotes()
{
    if (play.spawnedNoteCount >= play.musicController->levelData->numNote ||
        !play.musicController->CanGenerateNextNote())
        return;
    const float due = play.spawnHorizonTime - play.GetPlacementTimeOffset();
    while (BoxRef note = play.musicController->GetNextNote(due))
        SpawnNote(std::move(note));
}

void Spawning::SpawnNote(BoxRef note)
{
    if (note->isSkip ||
        EventHandler::Takes(NoteEventType::GENERATE_NOTE, note->note_id, note->note_tag, note->mustHitSection))
        return;
    if (note->note_id < 0)
        return DebugLog::Log("Anim index error {}", note->note_id);
    const bool isSwapped = play.isSongDataSwap != (LevelController::ins && LevelController::ins->isSwapCharacter);
    if (isSwapped) {
        // The chart keeps its own side: after a seek the note comes again.
        note = std::make_shared<BoxBaseData>(*note);
        note->mustHitSection = !note->mustHitSection;
    }

    const bool isPlayers = note->mustHitSection, isMapped = IsMapped(*note);
    LastOfLane& last = laneLast[size_t(note->note_id & 3)];
    if (isPlayers) {
        if (IsTooClose(*note, isMapped)) {
            ++play.spawnedNoteCount;
            return;
        }
        CutHeldNote(last, *note);
        lastPlayerNoteStartTime = note->start_time;
        lastPlayerNoteEndTime = note->EndTime();
    }
    const float size = std::max(note->length * play.boxSpeed, GameConfig::DEFAULT_BOX_SIZE);
    NoteRef box = CreateNote(note, note->start_time, note->length, size, isPlayers, note->note_id, note->note_tag,
                             note->midi, isPlayers || play.isTwoJivlerMode || IsOpponentNoteShown(*note));
    if (!isPlayers)
        return;
    last = {note->start_time, note->length, box};
    if (isMapped)
        lastTaggedNoteTimes.insert_or_assign(note->note_tag, note->start_time);
    ++play.playerPPSystem->noteCount;
}

bool Spawning::IsMapped(const BoxBaseData& note) const
{
    return !note.note_tag.empty() && play.mapData->noteMappingData &&
           play.mapData->noteMappingData->GetNoteTemplate(note.note_id, note.note_tag, note.mustHitSection,
                                                          note.IsLongNote());
}

/// Whether a note of the player can't be played after those before it.
bool Spawning::IsTooClose(const BoxBaseData& note, bool isMapped) const
{
    const LastOfLane& last = laneLast[size_t(note.note_id & 3)];
    if (note.start_time == last.startTime)
        return true;
    if (isMapped) {
        auto tagged = lastTaggedNoteTimes.find(note.note_tag);
        return tagged != lastTaggedNoteTimes.end() &&
               note.start_time - tagged->second < play.minTimeBetweenTwoSpecialNote;
    }
    return note.start_time - last.startTime <= GameConfig::TIME_BETWEEN_2_NOTE_CAN_IGNORE ||
           note.start_time < last.startTime + last.length - note.length ||
           note.start_time - lastPlayerNoteStartTime < play.minTimeBetweenTwoNote;
}

/// A long note that begins inside another one of its lane ends that one.
void Spawning::CutHeldNote(const LastOfLane& last, const BoxBaseData& next)
{
    const bool isInside = next.IsLongNote() && next.start_time < last.startTime + last.length;
    if (isInside && last.box && last.box->noteStartTime == last.startTime && last.box->IsLongNote())
        last.box->SetScaleBoxForLongNote((next.start_time - last.startTime) * play.boxSpeed *
                                         GameConfig::NOTE_SCALE_RATIO);
}

/// The opponent's notes keep out of the way while the player has some.
bool Spawning::IsOpponentNoteShown(const BoxBaseData& note) const
{
    return note.start_time - lastPlayerNoteEndTime > GameConfig::MIN_TIME_SHOW_OP_AFTER_MY_NOTE &&
           SettingController::isDisplayOpNote &&
           (play.songID != Song::TutorialId || GameConfig::IS_SHOW_OP_NOTE_IN_TUTORIAL == 1) &&
           play.mapData->isShowOpNote;
}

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
    box->isNoteDownToUp = play.isTwoJivlerMode
                              ? isPlayerSide != (LevelController::ins && LevelController::ins->isSelectPlayer1)
                              : play.isNoteDownToUp;
    if (ObjectRef container = play.GetBoxsContainer(box->isNoteDownToUp); object->Parent() != container)
        object->SetParent(container, false);
    if (play.mapData->noteMappingData)
        if (auto look = play.mapData->noteMappingData->FindNoteTemplate(noteId, tag, isPlayerSide);
            look && look->isShortNoteOnly) {
            length = 0;
            size = 0.5f;
        }

    const auto [lane, point] = GetLaneSpawnPoint(noteId, box->isNoteDownToUp, !isPlayerSide);
    const float way = (play.GetPlacementTimeOffset() + startTime) * play.boxSpeed;
    const float start = play.GetDefaultBoxPos(box->isNoteDownToUp, !isPlayerSide).front()->transform.LocalPosition().y;
    ++play.spawnedNoteCount;
    box->initBox(play.spawnedNoteCount, lane, noteId, !isPlayerSide, isShown, tag, noteId, length,
                 {point.x, box->isNoteDownToUp ? start - way : start + way, point.z}, startTime, midi);
    box->setScaleBox(size * GameConfig::NOTE_SCALE_RATIO);
    box->isLastBox = play.spawnedNoteCount == play.musicController->levelData->numNote;
    if (isPlayerSide && !isShown)
        box->ignoreTouch = true;

    lastSpawnedNoteTransform = object;
    lastSpawnedNoteScale = size * GameConfig::NOTE_SCALE_RATIO;
    box->previousBox = play.lastSpawnedBox;
    if (play.lastSpawnedBox)
        play.lastSpawnedBox->nextBox = box;
    play.lastSpawnedBox = box;
    return box;
}

Spawning::LanePoint Spawning::GetLaneSpawnPoint(int noteId, bool isDownToUp, bool isOpponent)
{
    const int lane = noteId < 0 ? 0 : noteId % GameController::LaneCount;
    return {lane, play.GetDefaultBoxPos(isDownToUp, isOpponent)[size_t(lane)]->transform.LocalPosition()};
}

// Their objects

GameController::ObjectRef Spawning::TakeNoteObject(float length, int noteId, const std::string& tag, bool isPlayerSide)
{
    const bool isLong = length > 0;
    GameObjectPool& pool = GetPoolGameObject(tag, isLong);
    if (ObjectRef note = pool.Spawn(true))
        return note;
    ObjectRef look;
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
    return play.specialBoxPoolHash.try_emplace(isLong ? tag + "-long" : tag, NoteMaker(play)).first->second;
}

std::function<void(GameController::ObjectRef)> Spawning::NoteMaker(GameController& play)
{
    return [&play](ObjectRef object) { object->Get<BoxBase>()->SetInfo(&play); };
}

GameController::ObjectRef GameController::GetBoxsContainer(bool) { return boxsContainer; }
const GameController::Objects& GameController::GetDefaultBoxPos(bool, bool) { return defaulBoxPos; }
bool GameController::IsHasNoteDownToUp() { return isNoteDownToUp || isTwoJivlerMode; }

void GameController::countBoxPass(bool isPlayerNote)
{
    ++notesPassedCount;
    playerNotesPassedCount += isPlayerNote;
}

void Spawning::ForgetLastNotes()
{
    play.spawnedNoteCount = notesInScreenCount = play.notesPassedCount = 0;
    lastPlayerNoteStartTime = lastPlayerNoteEndTime = -10;
    laneLast = {};
    lastTaggedNoteTimes.clear();
    play.lastSpawnedBox = {};
    play.heldBoxes.clear();
}

} // namespace rvx
