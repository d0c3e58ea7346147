/// The values of a figure that clips change, found by the names of its parts. It knows the figure at rest.
#pragma once

#include "engine/motion/AnimatedValue.h"

#include <vector>

namespace engine {

/// A value as it is without animation. Stored, since copies of a figure in mid-movement must know it too.
struct RestValue {
    void Describe(Describer&);

    std::string key;
    AnimatedValue value;
    bool isKnown = false;
};

class Rig {
public:
    explicit Rig(std::vector<RestValue>& rest) : rest(rest) {}

    /// The number of the target's value; the same for all clips that change it.
    size_t Add(const AnimatedTarget& target);
    size_t Size() const { return slots.size(); }
    /// Puts everything back to rest and forgets it.
    void Clear();

    /// Parts may have been renamed, added or destroyed since the last frame.
    void FindParts(Object& root);
    AnimatedValue Read(size_t slot) const { return slots[slot].bound.Read(); }
    const AnimatedValue& Rest(size_t slot) const { return rest[slots[slot].rest].value; }
    bool IsStep(size_t slot) const { return slots[slot].target.IsStep(); }

    /// What the pose holds so far, else the value at rest.
    const AnimatedValue& Pose(size_t slot) const { return slots[slot].isPosed ? slots[slot].pose : Rest(slot); }
    void SetPose(size_t slot, const AnimatedValue& value);
    /// Carries out the pose, and starts the next one.
    void Write();

private:
    struct Slot {
        AnimatedTarget target;
        BoundValue bound;
        Ref<Object> part;
        size_t rest;
        bool wasFound = false;
        AnimatedValue pose;
        bool isPosed = false;
    };

    std::vector<Slot> slots;
    std::vector<RestValue>& rest;
};

} // namespace engine
