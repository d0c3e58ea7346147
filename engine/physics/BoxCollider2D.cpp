/*
 * Tests boxes, which may be rotated, against points and against each other, and lists the boxes
 * under a point of the screen. Each test starts from the same local rectangle and the object's
 * current transform; nothing is cached, so a changed field counts from the next call on. A point
 * is carried into local space, while two boxes are compared by their corners in the world.
 * CollidersAt uses the point test on each running box and sorts the hits by their draw keys.
 */
#include "engine/physics/BoxCollider2D.h"

#include "engine/object/Describe.h"
#include "engine/object/Running.h"
#include "engine/physics/ColliderPress.h"
#include "engine/physics/Contacts.h"
#include "engine/view/Camera.h"
#include "engine/view/Renderable.h"

#include <tuple>

namespace engine {

DESCRIBE(BoxCollider2D)
{
    OPEN_CLASS()
    FIELDS(offset, size, thickness)
}

void BoxCollider2D::OnCreated()
{
    // The first box creates both singletons, whose constructors subscribe to phases of the frame.
    // Later boxes find them already there.
    Contacts::Get();
    ColliderPress::Get();
}

static Rect LocalBox(const BoxCollider2D& collider)
{
    // The offset is the centre of the box: offset (1, 0) and size (2, 4) give the corner (0, -2).
    const Vec2 size = collider.size, corner = collider.offset - size / 2;
    return {corner.x, corner.y, size.x, size.y};
}

Rect BoxCollider2D::WorldBounds() const { return Bounds(GetTransform().ToWorld(), LocalBox(*this)); }

bool BoxCollider2D::Contains(Vec2 worldPoint) const
{
    const Affine& toWorld = GetTransform().ToWorld();
    // A transform that flattens the box has no inverse, so the determinant is tested first, and
    // such a box contains no point.
    return toWorld.Determinant() != 0 && LocalBox(*this).Contains(toWorld.Inverse().Apply(worldPoint));
}

// Goes around the box, so that neighbours in the array share an edge. AreApart needs this order.
void BoxCollider2D::Corners(Vec2 (&corners)[4]) const
{
    const Rect box = LocalBox(*this);
    const Affine& toWorld = GetTransform().ToWorld();
    corners[0] = toWorld.Apply({box.x, box.y});
    corners[1] = toWorld.Apply({box.Right(), box.y});
    corners[2] = toWorld.Apply({box.Right(), box.Top()});
    corners[3] = toWorld.Apply({box.x, box.Top()});
}

/// Returns true if a line along one of the first box's edges separates the two boxes.
static bool AreApart(const Vec2 (&a)[4], const Vec2 (&b)[4])
{
    for (int edge = 0; edge < 2; ++edge) {
        // Two edges are enough, because the opposite ones are parallel. `across` needn't have
        // length 1, since both ranges are scaled alike.
        const Vec2 along = a[edge + 1] - a[edge], across{-along.y, along.x};
        auto range = [&](const Vec2(&corners)[4]) {
            float low = INFINITY, high = -INFINITY;
            for (Vec2 corner : corners) {
                const float place = corner.x * across.x + corner.y * across.y;
                low = std::min(low, place);
                high = std::max(high, place);
            }
            return std::pair(low, high);
        };
        const auto [aLow, aHigh] = range(a);
        const auto [bLow, bHigh] = range(b);
        // An edge of length 0 gives the range 0 to 0 for both boxes, so a box without width or
        // height overlaps nothing.
        if (aHigh <= bLow || bHigh <= aLow)
            return true;
    }
    return false;
}

bool BoxCollider2D::Overlaps(const BoxCollider2D& other) const
{
    const float reach = (thickness + other.thickness) / 2;
    // Thicknesses 2 and 4 give a reach of 3: depths 0 and 3 are apart, 0 and 2.9 are not.
    if (thickness > 0 && other.thickness > 0 &&
        std::abs(GetTransform().Depth() - other.GetTransform().Depth()) >= reach)
        return false;
    Vec2 mine[4], its[4];
    Corners(mine);
    other.Corners(its);
    // Both calls are needed, because the separating line may run along an edge of either box.
    return !AreApart(mine, its) && !AreApart(its, mine);
}

std::vector<ColliderHit> CollidersAt(Vec2 screenPoint, const Camera& camera)
{
    struct Found {
        BoxCollider2D* collider;
        DrawKey key;
    };
    const Vec2 point = camera.ScreenToWorld(screenPoint).XY();
    std::vector<Found> found;
    ForEachRunning<BoxCollider2D>([&](BoxCollider2D& collider) {
        const Object& object = collider.GetObject();
        if (object.layer == UntouchableLayer || !collider.Contains(point))
            return;
        // A box is as far in front as the picture on the same object.
        Ref<Renderable> shown = object.Get<Renderable>();
        const float distance = object.transform.Depth() - camera.GetTransform().Depth();
        found.push_back({&collider, shown ? shown->KeyFor(&camera) : DrawKey{0, distance, collider.TreeOrder()}});
    });
    // Higher order first, then the smaller distance, then the later place in the tree. With equal
    // order, distances 5 and 9 compare as -5 > -9, so 5 comes first.
    std::sort(found.begin(), found.end(), [](const Found& a, const Found& b) {
        return std::tuple(a.key.order, -a.key.distance, a.key.tree) >
               std::tuple(b.key.order, -b.key.distance, b.key.tree);
    });
    std::vector<ColliderHit> hits;
    for (const Found& one : found)
        hits.push_back({one.collider, point});
    return hits;
}

ColliderHit FirstColliderAt(Vec2 screenPoint, const Camera& camera)
{
    std::vector<ColliderHit> hits = CollidersAt(screenPoint, camera);
    return hits.empty() ? ColliderHit{} : hits.front();
}

} // namespace engine
