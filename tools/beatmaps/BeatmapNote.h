/// The notes that the importer makes from a beatmap's hit objects: notes to tap and notes to hold.
#pragma once

#include "tools/beatmaps/Decimal.h"
#include "tools/beatmaps/HitObjects.h"

#include <memory>
#include <stdexcept>

namespace rvx::beatmaps {

class ubeatBeatMap;

struct NotImplemented : std::logic_error {
    NotImplemented() : std::logic_error("not implemented") {}
};

class BeatmapNote {
public:
    virtual ~BeatmapNote() = default;

    Decimal StartTime; ///< milliseconds
    Decimal EndTime() const { return endTime == 0 ? StartTime : endTime; }
    void SetEndTime(Decimal time) { endTime = time; }
    float BeatLength = 0;            ///< that of its timing point, in milliseconds
    ubeatBeatMap* Beatmap = nullptr; ///< the beatmap that contains the note
    int Key = 0;                     ///< the cell of a 3x3 grid, 'a' to 'i'
    int HitSound = 0;
    bool NewCombo = false;
    HitObjectRef SourceObject;
    bool IsFinished = false;
    int64_t ProgressTime = 0;
    bool ExtraFlag = false;

    // For a game that plays such notes. The importer doesn't use these.
    bool IsActive = false;
    int64_t ActivatedAt = 0;
    bool StateFlag = false;
    virtual void Activate(int64_t songPosition);
    virtual void Deactivate();
    virtual void Step(int64_t songPosition, engine::Vec2 point) = 0;
    virtual void Interact(int64_t time, engine::Vec2 point) = 0;
    float Evaluate() const { throw NotImplemented(); }
    /// These two throw, because each kind of note has its own Position.
    engine::Vec2 GetPosition() const { throw NotImplemented(); }
    void SetPosition(engine::Vec2) { throw NotImplemented(); }

private:
    Decimal endTime;
};
using NoteRef = std::shared_ptr<BeatmapNote>;

class BeatmapTapNote : public BeatmapNote {
public:
    engine::Vec2 Position;

    void Step(int64_t, engine::Vec2) override { throw NotImplemented(); }
    void Interact(int64_t, engine::Vec2) override { throw NotImplemented(); }
};

class BeatmapHoldNote : public BeatmapNote {
public:
    engine::Vec2 Position;
    Decimal Duration; ///< milliseconds
    int RepeatCount = 0;
    int64_t HoldTime = 0;
    float HoldRatio = 0;
    bool HoldFlagA = false, HoldFlagB = false;

    void Activate(int64_t songPosition) override;
    void Deactivate() override;
    void Step(int64_t, engine::Vec2) override {}
    void Interact(int64_t, engine::Vec2) override {}
};

} // namespace rvx::beatmaps
