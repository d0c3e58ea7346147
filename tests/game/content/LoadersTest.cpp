/*
 * Checks what single loaders and a queue of loaders report when something loads, is of the wrong
 * type, is missing or never answers. Loads without a host go through Outcome, which sums up a
 * routine as text: "Pip ", "nothing ", "failed ", with "wait " for a frame spent waiting.
 * Callbacks write into a string beside it, so the tests can compare both ways of hearing about a
 * result. The queue tests share one host object, and its life limits the life of a queue's run.
 */
#include "engine/base/Files.h"
#include "engine/scene/Archive.h"
#include "game/content/loading/ObjectLoaders.h"
#include "game/content/loading/ResourceLoadQueue.h"
#include "game/stage/characters/Character.h"
#include "tests/game/content/ContentTest.h"

#include <fmt/format.h>

using namespace engine;
using namespace rvx;

namespace {

class Loaders : public test::ContentTest {
protected:
    Ref<test::Probe> host = CreateObject("Host")->Add<test::Probe>();

    /// Ends after one frame without a result.
    struct Mute : ILoadableResource {
        // Neither callback is called, so a queue can tell only from the routine's end that this
        // loader has nothing.
        Routine LoadAs(const ClassInfo*, Succeeded, Failed) override { co_await NextFrame(); }
    };

    /// Returns a queue with one loader for each character: "+" loads Pip, "-" fails, and "?" ends without a result.
    ResourceLoadQueue Queue(std::string_view places)
    {
        ResourceLoadQueue queue = ResourceLoadQueue::Create(host);
        // Loaders are tried in the order of the text: "?+" waits a frame before Pip comes.
        for (char place : places)
            if (place == '?')
                queue.Add(std::make_shared<Mute>());
            else
                queue.Add(std::make_shared<ResourceObjectLoader>(place == '+' ? "cast/pip" : "cast/nobody"));
        return queue;
    }
};

} // namespace

TEST_F(Loaders, TellByCallAndByItem)
{
    std::string calls;
    auto succeeded = [&](const LoadedAssetResult& result) { calls += result.Get<Character>() ? "pip" : "none"; };
    auto failed = [&] { calls += "failed"; };

    EXPECT_EQ(Outcome(ResourceObjectLoader("cast/pip").Load<Character>(succeeded, failed)), "Pip ");
    // Exchange empties the record, so each check sees just the calls of the load before it.
    EXPECT_EQ(std::exchange(calls, ""), "pip");
    EXPECT_EQ(Outcome(ResourceObjectLoader("cast/pip").Load<test::Probe>(succeeded, failed)), "nothing ");
    // Loading for a type that the template lacks is still a success, but with an empty result. Pip
    // has a Character, as the first load showed, so "none" means that no object came at all.
    EXPECT_EQ(std::exchange(calls, ""), "none");
    EXPECT_EQ(Outcome(ResourceObjectLoader("cast/nobody").LoadObject(succeeded, failed)), "failed ");
    EXPECT_EQ(Outcome(ResourceLoadItem("pack", "pip").LoadObject(succeeded, failed)), "failed ");
    EXPECT_EQ(calls, "failedfailed");

    // Downloaded lists name the template of each singer and look. A menu would crash the play.
    ASSERT_TRUE(Resources::Template("menu/looks/List"));
    // The template exists, as just asserted, so this failure comes from a refusal and not from a
    // wrong name.
    EXPECT_EQ(Outcome(ResourceObjectLoader("menu/looks/List").LoadObject()), "failed ");
}

TEST_F(Loaders, ADeliveredBundleHasWhatIsTriedOut)
{
    for (const char* name : {"hero_red", "hero_blue"})
        ASSERT_TRUE(WriteFile(folder / fmt::format("try/skins/{}.template", name), name));
    const std::string bundle = folder / "try.bundle";
    ASSERT_TRUE(WriteArchive(folder / "try", "try", bundle));
    // Part of a name is enough and case doesn't matter: "Hero_R" finds hero_red. The text must
    // occur in the name, though, so "heroine" finds neither hero.
    EXPECT_EQ(Outcome(StreamingAssetBundleLoader(bundle, "Hero_R").LoadObject()), "hero_red ");
    EXPECT_EQ(Outcome(StreamingAssetBundleLoader(bundle, "heroine").LoadObject()), "failed ");
    EXPECT_EQ(Outcome(StreamingAssetBundleLoader(folder / "no.bundle", "hero").LoadObject()), "failed ");
    // A path that is empty or climbs out with ".." leaves the loader with an empty bundle name.
    for (const char* outside : {"", "../SongData.asset"})
        EXPECT_EQ(StreamingAssetBundleLoader::CreateFromStreamingAssets(outside, "hero").BundleName(), "");
}

TEST_F(Loaders, AQueueTriesUntilSomebodyHasIt)
{
    struct Case {
        const char* places;
        const char* items;
        const char* call;
    };
    for (const Case& c : {Case{"", "failed ", "failed"}, Case{"--", "failed ", "failed"}, Case{"-+-", "Pip ", "Pip"},
                          Case{"?", "wait failed ", "failed"}, Case{"?+", "wait Pip ", "Pip"}}) {
        EXPECT_EQ(Outcome(Queue(c.places).LoadObject()), c.items) << c.places;

        std::string calls;
        // With callbacks the queue runs by itself on its host, while Outcome steps the routine of
        // the overload without them.
        RoutineRef run = Queue(c.places).LoadObject([&](const LoadedAssetResult& r) { calls += r.Value->name; },
                                                    [&] { calls += "failed"; });
        test::Frames(2);
        EXPECT_TRUE(run->IsDone());
        EXPECT_EQ(calls, c.call) << c.places;
    }
}

TEST_F(Loaders, AQueueEndsWithItsHost)
{
    std::string calls;
    RoutineRef run =
        Queue("?+").LoadObject([&](const LoadedAssetResult&) { calls += "came"; }, [&] { calls += "failed"; });
    EXPECT_FALSE(run->IsDone());
    DestroyNow(&host->GetObject());
    // The table above shows that "?+" needs no more than two frames, so after three an empty
    // record means that the run was stopped and neither callback came.
    test::Frames(3);
    EXPECT_TRUE(run->IsDone());
    EXPECT_EQ(calls, "");
}
