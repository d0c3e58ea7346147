/// Takes the notes that are due from the chart and sends them on their way.
#pragma once

#include "game/chart/BoxBaseData.h"
#include "game/play/PlayPart.h"

namespace rvx {

class Spawning : public PlayPart {
public:
    using PlayPart::PlayPart;

    void SpawnNotes();
    NoteRef CreateNote(const BoxRef& note, float startTime, float length, float size, bool isPlayerSide, int noteId,
                       const std::string& tag, int midi, bool isShown);
    ObjectRef TakeNoteObject(float length, int noteId, const std::string& tag, bool isPlayerSide);
    GameObjectPool& GetPoolGameObject(const std::string& tag, bool isLong);
    struct LanePoint {
        int lane;
        engine::Vec3 position;
    };
    LanePoint GetLaneSpawnPoint(int noteId, bool isDownToUp, bool isOpponent);
    void countBoxInScreen() { ++notesInScreenCount; }
    void ForgetLastNotes();

    /// Makes the objects of a pool notes of this play.
    static std::function<void(ObjectRef)> NoteMaker(GameController& play);

private:
    struct LastOfLane {
        float startTime = -10, length = -10;
        NoteRef box; ///< may have become another note meanwhile
    };
    void SpawnNote(BoxRef note);
    bool IsMapped(const BoxBaseData& note) const;
    bool IsTooClose(const BoxBaseData& note, bool isMapped) const;
    void CutHeldNote(const LastOfLane& last, const BoxBaseData& next);
    bool IsOpponentNoteShown(const BoxBaseData& note) const;

    std::array<LastOfLane, GameController::LaneCount> laneLast; ///< of the player
    std::map<std::string, float, std::less<>> lastTaggedNoteTimes;
    float lastPlayerNoteStartTime = -10, lastPlayerNoteEndTime = -10;
    ObjectRef lastSpawnedNoteTransform;
    float lastSpawnedNoteScale = 0;
    int notesInScreenCount = 0;
};

} // namespace rvx
