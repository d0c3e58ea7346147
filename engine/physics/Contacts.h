/// Tells components when a box starts or stops to overlap the one on their object.
#pragma once

#include "engine/physics/BoxCollider2D.h"

#include <vector>

namespace engine {

class IContactListener {
public:
    virtual ~IContactListener() = default;
    virtual void OnContactStarted(BoxCollider2D& other) = 0;
    /// Also when one of them was hidden or destroyed.
    virtual void OnContactEnded(BoxCollider2D& other) = 0;
};

/// Looks for contacts in every fixed step, after its hooks.
class Contacts {
public:
    static Contacts& Get();

private:
    struct Pair {
        Ref<BoxCollider2D> mine, other;
        bool isSeen; ///< in this step
    };

    Contacts();
    void RunFixedStep();
    void FindPairs();
    void TellTooMany();
    void Meet(BoxCollider2D& mine, BoxCollider2D& other);

    std::vector<Pair> pairs; ///< that overlap, seen from the one whose object listens
    std::vector<BoxCollider2D*> boxes;
    bool hasToldTooMany = false;
};

} // namespace engine
