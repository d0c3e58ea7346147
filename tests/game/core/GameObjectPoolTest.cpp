/*
 * Checks a pool that hands out objects again instead of making new ones. Objects move between a
 * list in use and a queue of free ones: MarkInUse and Spawn put them into the first, Release and
 * its relatives into the second. Spawn(true) may also make a copy when nothing is free. The tests
 * read both sides as text made of object names, and cover objects destroyed by others as well as
 * timed releases.
 */
#include "game/core/GameObjectPool.h"

#include "tests/engine/object/Probe.h"

#include <gmock/gmock.h>

using namespace engine;
using namespace test;
using namespace rvx;

namespace {

class Pool : public WorldTest {
protected:
    Ref<Object> Make(const char* name, Ref<Object> below = {}) { return CreateObject(name, below); }
    std::string InUse() const
    {
        std::string names;
        // An entry whose object was destroyed shows as a dash.
        for (const Ref<Object>& object : pool.InUseList())
            names += object ? object->name : "-";
        return names;
    }
    std::string SpawnAll()
    {
        std::string names;
        // False forbids making copies, so the loop ends when the free objects run out.
        while (Ref<Object> object = pool.Spawn(false)) {
            EXPECT_TRUE(object->IsActive());
            names += object->name;
        }
        return names;
    }

    Ref<Object> parent = Make("parent");
    GameObjectPool pool;
};

} // namespace

TEST_F(Pool, HandsOutWhatWasReleasedFirst)
{
    Ref<Object> a = Make("a"), b = Make("b"), c = Make("c");
    for (auto object : {a, b, c})
        pool.MarkInUse(object);
    // Released before the others, so it comes out first: "cab".
    pool.Release(c, false);
    EXPECT_FALSE(c->IsActive());
    pool.ReleaseAll();
    EXPECT_FALSE(a->IsActive());
    EXPECT_EQ(SpawnAll(), "cab");
    EXPECT_EQ(InUse(), "cab");
}

TEST_F(Pool, CountsEveryEntryAsDescribed)
{
    Ref<Object> x = Make("x");
    pool.Release(x); // the pool neither made it nor was told that it is in use
    // Releasing an object that is already free adds no second entry, so it is handed out once.
    pool.Release(x);
    EXPECT_EQ(SpawnAll(), "x");
    // Marking doesn't look for duplicates: x is in use from SpawnAll already and now stands in the
    // list twice.
    pool.MarkInUse(x);
    EXPECT_EQ(InUse(), "xx");
    pool.Release(x);
    // Release took one of the two entries and this takes the other, so x is free twice and comes
    // out as "xx".
    pool.ReleaseAll();
    EXPECT_EQ(SpawnAll(), "xx");
    pool.DestroyAll();
    EXPECT_FALSE(x);
    EXPECT_EQ(SpawnAll(), "");
}

TEST_F(Pool, SkipsWhatOthersDestroyed)
{
    Ref<Object> a = Make("a"), b = Make("b"), c = Make("c");
    for (auto object : {a, b, c})
        pool.MarkInUse(object);
    Destroy(a);
    pool.ReleaseAll();
    // One object is destroyed while in use and one while free; both must be passed over without
    // ending the search before c.
    Destroy(b);
    EXPECT_EQ(SpawnAll(), "c");
}

TEST_F(Pool, GrowsOnlyWithSomethingToCopyAndAPlaceForIt)
{
    Ref<Object> below = Make("a", parent), top = Make("t"), destroyed = Make("d", parent);
    EXPECT_FALSE(pool.Spawn(true)) << "an empty pool has nothing to copy";

    pool.MarkInUse(below);
    // Nothing is free and no template was given, so the object in use is copied, and the copy goes
    // below the same parent.
    Ref<Object> copy = pool.Spawn(true);
    ASSERT_TRUE(copy);
    EXPECT_EQ(copy->name, "a(Clone)");
    EXPECT_EQ(copy->Parent(), parent);
    EXPECT_EQ(InUse(), "aa(Clone)");

    GameObjectPool atTop;
    atTop.CreateInstance(top, {});
    EXPECT_TRUE(atTop.Spawn(true));
    // The first call took the one free object, so this one would need a copy.
    EXPECT_FALSE(atTop.Spawn(true)) << "the pool can't make a copy without a parent for it";

    GameObjectPool orphan;
    orphan.CreateInstance(destroyed, parent);
    EXPECT_TRUE(orphan.Spawn(true));
    DestroyNow(destroyed);
    Frames(12, 1.0); // longer than destroyed objects stay readable
    EXPECT_FALSE(orphan.Spawn(true))
        << "if the template was destroyed, the pool must not copy an object in use instead";
}

TEST_F(Pool, GrowsAgainAfterAllWereDestroyed)
{
    pool.CreateInstance(Make("template", parent), parent);
    // The objects go but the template and its parent are remembered, so the pool can still grow.
    pool.DestroyAll();
    EXPECT_TRUE(pool.Spawn(true));
}

TEST_F(Pool, PreloadsOneAFrame)
{
    struct Case {
        // How many are made beforehand, how many are asked for, and the totals after the start and
        // at the end. Preload makes the full count unless that many are free: 3 free and 5 asked
        // for give 8, while 5 free and 5 asked for stay 5.
        int free, count, first, all;
    };
    Ref<Probe> host = Make("host")->Add<Probe>();
    Ref<Object> note = Make("note", parent);
    for (Case c : {Case{0, 3, 1, 3}, Case{3, 5, 4, 8}, Case{5, 5, 5, 5}}) {
        int made = 0;
        // Called for each object the pool makes, also by CreateInstance, and before the object is
        // active.
        GameObjectPool notes([&](Ref<Object> object) {
            EXPECT_FALSE(object->IsActive());
            made++;
        });
        for (int i = 0; i < c.free; i++)
            notes.CreateInstance(note, parent);
        Start(host, notes.Preload(note, parent, c.count));
        // Start runs the routine up to its first wait, so one object is made before any frame
        // passes.
        EXPECT_EQ(made, c.first);
        Frames();
        EXPECT_EQ(made, std::min(c.first + 1, c.all));
        Frames(10);
        EXPECT_EQ(made, c.all);
    }
}

TEST_F(Pool, ReleasesAfterATimeUnlessThePoolIsGone)
{
    Ref<Object> a = Make("a"), b = Make("b");
    Ref<PoolItemComponent> item;
    {
        GameObjectPool effects;
        effects.MarkInUse(a);
        effects.MarkInUse(b);
        effects.ReleaseAfter(a, 0.5f);
        // A time of zero means no timed release, so b stays in use throughout.
        effects.ReleaseAfter(b, 0);
        Frames(4, 0.1);
        // 0.4 of the 0.5 seconds have passed; two more frames make 0.6 and bring a back.
        EXPECT_EQ(effects.InUseList().size(), 2u);
        Frames(2, 0.1);
        EXPECT_THAT(effects.InUseList(), testing::ElementsAre(b));
        // The timed release leaves the object active.
        EXPECT_TRUE(a->IsActive());

        a->Add<PoolItemComponent>();
        effects.CreateInstance(a, parent);
        item = effects.Spawn(false)->Get<PoolItemComponent>(); // the first is `a` itself, which the pool didn't make
        item = effects.Spawn(false)->Get<PoolItemComponent>();
        EXPECT_EQ(item->pool, &effects);
        // Still waiting when the pool goes out of scope.
        effects.ReleaseAfter(b, 0.1f);
    }
    // The pool's end clears the pointer in its items, so they don't keep one to a dead pool.
    EXPECT_EQ(item->pool, nullptr);
    // Passes the 0.1 seconds of the waiting release, which must not touch the pool any more.
    Frames(3, 0.1);
}
