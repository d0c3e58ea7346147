/*
 * Compares the boxes of all enabled detectors in each fixed frame and fires a detector's triggers
 * when a contact begins. Detectors add themselves to the manager's list and remove themselves from
 * it; the manager calls Meet for each ordered pair, and each side remembers its own contacts.
 */
#include "game/ui/controls/UIColliderDetector.h"

#include "engine/object/Describe.h"
#include "engine/physics/BoxCollider2D.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(UIColliderDetector) { FIELDS(triggers, myID, otherIDs) }
DESCRIBE(UIColliderDetectorManager) {}

void UIColliderDetector::OnEnabled() { UIColliderDetectorManager::Instance().detectors.push_back(this); }

void UIColliderDetector::OnDisabled()
{
    std::erase(UIColliderDetectorManager::Instance().detectors, Ref<UIColliderDetector>(this));
}

void UIColliderDetector::Meet(Ref<UIColliderDetector> other)
{
    // Works in one direction: this detector must list the other's id, whatever the other one
    // lists.
    if (triggers.empty() || std::ranges::find(otherIDs, other->myID) == otherIDs.end())
        return;
    const bool isTold = std::ranges::find(otherColliders, other) != otherColliders.end();
    if (!UIColliderDetectorManager::IsOverlapping(*this, *other)) {
        // Forgetting the contact lets the next overlap fire again.
        std::erase(otherColliders, other);
    } else if (!isTold) {
        TriggerAll(triggers);
        otherColliders.push_back(other);
    }
}

/// Compares the boxes without their rotation: the upright rectangles around them. Boxes that only touch don't overlap.
bool UIColliderDetectorManager::IsOverlapping(const UIColliderDetector& a, const UIColliderDetector& b)
{
    const Ref<BoxCollider2D> one = a.Get<BoxCollider2D>(), other = b.Get<BoxCollider2D>();
    if (!one || !other)
        return false;
    const Rect common = Intersection(one->WorldBounds(), other->WorldBounds());
    // Boxes from x 0 to 2 and from 1.5 to 4 share a width of 0.5, and overlap if they share some
    // height too.
    return common.width > 0 && common.height > 0;
}

void UIColliderDetectorManager::OnFixedFrame()
{
    // Triggers may hide detectors or show new ones.
    const std::vector<Ref<UIColliderDetector>> present = detectors;
    for (const Ref<UIColliderDetector>& one : present)
        for (const Ref<UIColliderDetector>& other : present)
            if (one != other && one && other && one->IsRunning() && other->IsRunning())
                one->Meet(other);
}

} // namespace rvx
