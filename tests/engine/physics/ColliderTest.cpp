/*
 * Checks the bounds of box colliders, the order in which a point finds them, their contact notes
 * and their reaction to touches. Bounds follow the transform at once, while contacts are noticed
 * only as frames pass, so those tests move a box, run some frames and then compare the notes. The
 * camera turns world positions into the screen positions that the search takes.
 */
#include "engine/object/Describe.h"
#include "engine/physics/Contacts.h"
#include "engine/ui/Pointer.h"
#include "engine/view/SpriteRenderer.h"
#include "tests/engine/ui/Screens.h"

using namespace engine;
using namespace test;

namespace {

class Meeting : public Component, public IContactListener, public IPointerDown, public IPointerUp {
public:
    void Describe(Describer&);
    // Contact notes name the other box, whereas the pointer notes below name the component's own
    // object.
    void OnContactStarted(BoxCollider2D& other) override { Notes().push_back("+" + other.Name()); }
    void OnContactEnded(BoxCollider2D& other) override { Notes().push_back("-" + other.Name()); }
    void OnPointerDown(const PointerEvent&) override { Notes().push_back(Name() + ":down"); }
    void OnPointerUp(const PointerEvent&) override { Notes().push_back(Name() + ":up"); }
};
DESCRIBE(Meeting) {}

/// A camera that sees 6 x 10 units around the origin.
class Colliders : public ScreenTest {
protected:
    Colliders() { camera->size = 5; }

    Ref<BoxCollider2D> MakeBox(const char* name, Vec3 place, Vec2 size = {2, 2})
    {
        Ref<BoxCollider2D> box = CreateObject(name)->Add<BoxCollider2D>();
        box->size = size;
        box->GetTransform().SetPosition(place);
        return box;
    }
    std::string At(Vec2 world)
    {
        std::string names;
        for (const ColliderHit& hit : CollidersAt(camera->WorldToScreen(world).XY(), *camera))
            names += hit.collider->Name();
        return names;
    }

    Ref<Camera> camera = CreateObject("camera")->Add<Camera>();
};

} // namespace

TEST_F(Colliders, BoundsFollowTheTransformAtOnce)
{
    Ref<BoxCollider2D> box = MakeBox("a", {1, 1}, {2, 1});
    EXPECT_TRUE(box->Contains({1.9f, 1.4f}));
    EXPECT_FALSE(box->Contains({2, 1})) << "the edge is not inside";
    box->GetTransform().SetLocalScale({-2, 2, 0});
    box->offset = {1, 0};
    // The offset is scaled too: 1 times -2 moves the centre from x = 1 to x = -1. With a width of
    // 4 the box reaches from -3 to 1.
    EXPECT_EQ(box->WorldBounds(), (Rect{-3, 0, 4, 2}));
    box->GetTransform().SetLocalRotation({0, 0, 90});
    // The turn moves the centre to (1, -1) and makes the box 4 high, so its lower edge is at -3.
    EXPECT_NEAR(box->WorldBounds().y, -3, 1e-5f);
    box->GetTransform().SetLocalScale({0, 0, 0});
    EXPECT_FALSE(box->Contains({1, 1}));
}

TEST_F(Colliders, APointFindsThemInDrawOrder)
{
    MakeBox("a", {0, 0, 3});
    MakeBox("b", {0, 0, 1});
    MakeBox("c", {0, 0, 5})->GetObject().Add<SpriteRenderer>()->sortingOrder = 1;
    MakeBox("d", {0, 0, 1});
    MakeBox("e", {0, 0, 0})->GetObject().layer = UntouchableLayer;
    MakeBox("f", {3, 0, 0});
    // c comes first through its sorting order, although it is farthest away. Then the smaller z
    // wins, and of d and b, which are equally near, the one made later.
    EXPECT_EQ(At({0.5f, 0.5f}), "cdba");
    EXPECT_EQ(At({2.5f, 0}), "f");
    EXPECT_FALSE(FirstColliderAt({0, 0}, *camera).collider);
}

TEST_F(Colliders, ListenersHearOfContactsOnce)
{
    Ref<BoxCollider2D> mine = MakeBox("mine", {}), other = MakeBox("other", {2, 0}), deep = MakeBox("deep", {0, 0, 9});
    mine->GetObject().Add<Meeting>();
    mine->thickness = deep->thickness = 1;
    Frames(5);
    EXPECT_EQ(TakeNotes(), "") << "touching edges do not overlap";
    other->GetTransform().SetPosition({1.9f, 0});
    Frames(5);
    EXPECT_EQ(TakeNotes(), "+other");
    // Both are 1 thick and now only 0.5 apart in depth, so they meet. At depth 9 they didn't,
    // although they covered the same area.
    deep->GetTransform().SetPosition({0, 0, 0.5f});
    other->GetObject().SetActive(false);
    Frames(5);
    EXPECT_EQ(TakeNotes(), "+deep -other");
    DestroyNow(Ref<Object>(&deep->GetObject()));
    Frames(5);
    EXPECT_EQ(TakeNotes(), "-deep");
    other->GetObject().SetActive(true);
    other->GetTransform().SetLocalRotation({0, 0, 45});
    // The turned box reaches 1.41 from its centre along the axes. The nearest corner of "mine" is
    // (1, 1), and 0.9 + 0.9 = 1.8 is more than that.
    other->GetTransform().SetPosition({1.9f, 1.9f});
    Frames(5);
    EXPECT_EQ(TakeNotes(), "") << "only their bounding rectangles overlap";
}

TEST_F(Colliders, AHeapOfThemHoldsNoStepUp)
{
    for (int i = 0; i < 400; ++i)
        MakeBox("a", {})->GetObject().Add<Meeting>();
    Frames(3);
    // 400 listeners with 399 neighbours each could write 159,600 notes, but exactly 1000 are
    // expected. The last one has no space after it, hence the -1.
    EXPECT_EQ(TakeNotes().size(), 1000 * std::string_view("+a ").size() - 1);
}

TEST_F(Colliders, FingersPressThemUnlessTheInterfaceIsBefore)
{
    MakeBox("logo", {})->GetObject().Add<Meeting>();
    Frames();
    Touch(TouchPhase::Began, {300, 500});
    // The finger is lifted elsewhere, yet the box that was pressed gets the up note.
    Touch(TouchPhase::Ended, {0, 0});
    EXPECT_EQ(TakeNotes(), "logo:down logo:up");
    Box("window", {}, {100, 100});
    Frames();
    Tap({300, 500});
    EXPECT_EQ(TakeNotes(), "");
}
