/// Creates the notes of the chart when they are due.
#pragma once

#include "game/chart/BoxBaseData.h"
#include "game/play/PlayPart.h"

namespace rvx {

class Spawning : public PlayPart {
public:
    using PlayPart::PlayPart;

    void SpawnNotes();
    /// Returns all notes of the song that somebody has to play, each with the side on which it is played.
    std::vector<BoxRef> NotesToPlay() const;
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
    /// Returns true if the player has the part that the chart gives to the opponent.
    bool AreSidesSwapped() const;

    bool hidesOpponents = false; ///< set by the lesson, to show only the player's notes

    /// Returns a function that prepares new objects of a pool as notes of this play.
    static std::function<void(ObjectRef)> NoteMaker(GameController& play);

private:
    struct LastOfLane {
        float startTime = -10, length = -10;
        NoteRef box; ///< its object may have been reused for another note
    };
    /// Data about the earlier notes of one side, on which later notes depend.
    struct Side {
        void Add(const BoxBaseData& note, bool isMapped);

        std::array<LastOfLane, GameController::LaneCount> lanes;
        std::map<std::string, float, std::less<>> taggedTimes;
        float lastStartTime = -10, lastEndTime = -10;
    };
    void SpawnNote(BoxRef note);
    void EndTurnBefore(const BoxBaseData& note);
    BoxRef OnPlayedSide(BoxRef note) const;
    bool IsPlayed(const BoxBaseData& note) const;
    bool IsMapped(const BoxBaseData& note) const;
    bool IsTooClose(const BoxBaseData& note, const Side& side, bool isMapped) const;
    void CutHeldNote(const LastOfLane& last, const BoxBaseData& next);
    bool IsOpponentNoteShown(const BoxBaseData& note) const;

    Side players, opponents;
    BoxRef lastOfPlayer; ///< the player's last note that can be hit
    ObjectRef lastSpawnedNoteTransform;
    float lastSpawnedNoteScale = 0;
    int notesInScreenCount = 0;
};

} // namespace rvx
