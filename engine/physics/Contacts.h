/// Notifies components when another box starts or stops overlapping the box on their object.
#pragma once

#include "engine/physics/BoxCollider2D.h"

#include <vector>

namespace engine {

class IContactListener {
public:
    virtual ~IContactListener() = default;
    virtual void OnContactStarted(BoxCollider2D& other) = 0;
    /// Also called if one of the boxes was hidden, or if the other one was destroyed.
    virtual void OnContactEnded(BoxCollider2D& other) = 0;
};

/// Looks for contacts in each fixed step, after the OnFixedFrame hooks.
class Contacts {
public:
    static Contacts& Get();

private:
    struct Pair {
        Ref<BoxCollider2D> mine, other;
        bool isSeen; ///< the boxes still overlap in this step
    };

    Contacts();
    void RunFixedStep();
    void FindPairs();
    void TellTooMany();
    void Meet(BoxCollider2D& mine, BoxCollider2D& other);

    std::vector<Pair> pairs; ///< boxes that overlap; `mine` is on the object that listens
    std::vector<BoxCollider2D*> boxes;
    bool hasToldTooMany = false;
};

} // namespace engine
