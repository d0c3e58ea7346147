/// Runs all tweens. Other code creates and controls them through Tween.h.
#pragma once

#include "engine/motion/Tween.h"

#include <deque>
#include <vector>

namespace engine {

/// A tween or a sequence. Records are reused, together with the memory of their lists.
struct TweenRecord {
    struct Step {
        uint32_t slot;
        double at; ///< seconds after the sequence's start
        bool passed = false;
    };

    uint32_t generation = 1;
    bool ended = false, isStep = false, isSequence = false;
    bool bound = false; ///< ends with its target
    bool unscaled = false, backAndForth = false;
    bool begun = false;        ///< has read its start value
    bool isMotionDone = false; ///< was applied at once, or has failed: its motion does nothing more
    Ease ease = Ease::Unset;
    int scene = 0;
    long bornInFrame = 0;
    Ref<Managed> target;
    TweenId id;

    float length = 0, delay = 0;
    int cycles = 1;    ///< -1 = endless
    int64_t cycle = 0; ///< the current one
    double elapsed = 0;

    detail::MotionPlace motion;
    Tween::Callbacks callbacks;
    std::vector<Step> steps; ///< sorted by time
    double lastStep = 0;     ///< start of the last step; Join starts the next one there, too
    double end = 0;          ///< when all steps are over

    bool IsEndless() const { return cycles < 0; }
    double Length() const { return isSequence ? end : double(length); }
    double Span() const { return delay + Length() * cycles; } ///< not for endless ones
    bool HasTarget() const { return !bound || target; }
};

class Tweens {
public:
    static Tweens& Get();

    uint32_t Create(const TweenOwner& owner, float seconds);
    TweenRecord& At(uint32_t slot) { return records[slot]; }

    void RunFrame();
    void Kill(TweenRecord& tween, bool complete);
    void KillAll(TweenId id, bool complete);
    bool HasAny(TweenId id) const;
    /// Applies a tween immediately if it has no length and no delay.
    void ApplyAtOnce(TweenRecord& tween);
    size_t Count() const { return running.size(); }

private:
    Tweens();

    void Update(TweenRecord& tween);
    bool Seek(TweenRecord& tween, double time);
    void Place(TweenRecord& tween, double time);
    void PlaceSteps(TweenRecord& sequence, double time);
    void Rewind(TweenRecord& sequence);
    void Move(TweenRecord& tween, float progress);
    void Complete(TweenRecord& tween);
    void Sweep();
    void Free(uint32_t slot);

    std::deque<TweenRecord> records; ///< a deque, because callbacks may add records while others are in use
    std::vector<uint32_t> running;   ///< in order of creation
    std::vector<uint32_t> ended, free;
};

} // namespace engine
