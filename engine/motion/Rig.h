/// The values of a figure that clips change, found by the names of its parts. Also keeps the values that the figure has
/// at rest.
#pragma once

#include "engine/motion/AnimatedValue.h"

#include <vector>

namespace engine {

/// A value without animation. It is stored with the figure, because a copy that is made during a movement needs it,
/// too.
struct RestValue {
    void Describe(Describer&);

    std::string key;
    AnimatedValue value;
    bool isKnown = false;
};

class Rig {
public:
    explicit Rig(std::vector<RestValue>& rest) : rest(rest) {}

    /// Returns the number of the target's value. It is the same for all clips that change this value.
    size_t Add(const AnimatedTarget& target);
    size_t Size() const { return slots.size(); }
    /// Sets all values back to those at rest, and forgets them.
    void Clear();

    /// Looks again for parts that were renamed, added or destroyed since the last frame.
    void FindParts(Object& root);
    AnimatedValue Read(size_t slot) const { return slots[slot].bound.Read(); }
    const AnimatedValue& Rest(size_t slot) const { return rest[slots[slot].rest].value; }
    bool IsStep(size_t slot) const { return slots[slot].target.IsStep(); }

    /// Returns the value in the new pose, or the value at rest if the pose doesn't have it yet.
    const AnimatedValue& Pose(size_t slot) const { return slots[slot].isPosed ? slots[slot].pose : Rest(slot); }
    void SetPose(size_t slot, const AnimatedValue& value);
    /// Applies the pose to the figure, and begins a new pose.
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
