/*
 * Checks how a stored choice of a look or singer becomes a loaded object, and when that object or
 * its collection may be replaced. The tests write a choice with Choose(), start a load from a
 * service and compare the text from Outcome(), where an empty text means that the routine gave no
 * item at all. The services read shared settings and the shared content folder, so a test gets
 * them through Service(), which has the fixture destroy them afterwards. Some tests replace a
 * service's collection or the content folder, so that the result depends on a few known entries.
 */
#include "game/content/characters/SelectedCharacterResource.h"
#include "game/content/cosmetics/CustomObjectCacheManager.h"
#include "game/content/cosmetics/SelectedCosmetics.h"
#include "game/data/GameConfig.h"
#include "tests/game/content/ContentTest.h"

using namespace engine;
using namespace rvx;

namespace {

// Gives the tests a table of the six kinds of look, so that one loop can put the same demands on
// all of them.
class Cosmetics : public test::ContentTest {
protected:
    // The collection is borrowed from the service's shared pointer, so an entry becomes stale as
    // soon as that service gets another collection.
    struct Kind {
        const char* key;
        const IResourceCollection* collection;
        // Starts a new load at each call.
        std::function<Routine()> load;
    };
    // The lambdas capture references to the services and not to anything local, so they stay
    // usable after the return, until the fixture destroys the services. Calling this also
    // registers the six services for that destruction.
    std::vector<Kind> Kinds()
    {
        auto& bars = Service<SelectedHealthBarResource>();
        auto& splashes = Service<SelectedTouchEffectResource>();
        auto& words = Service<SelectedComboTextResource>();
        auto& turns = Service<SelectedComboTextEachTurnResource>();
        auto& counts = Service<SelectedCountDownStartGameResource>();
        auto& notes = Service<SelectedNoteResource>();
        return {
            {"NOTE-InUseCharacter", notes.collection.get(), [&] { return notes.GetInUseNote(); }},
            {"healthbar-InUseCharacter", bars.collection.get(), [&] { return bars.GetCustomHealthBar(); }},
            {"toucheffect-InUseCharacter", splashes.collection.get(), [&] { return splashes.GetCustomTouchEffect(); }},
            {"combotext-InUseCharacter", words.collection.get(), [&] { return words.GetCustomComboText(); }},
            {"combotexteachturn-InUseCharacter", turns.collection.get(),
             [&] { return turns.GetCustomComboTextEachTurn(); }},
            {"countdown-InUseCharacter", counts.collection.get(), [&] { return counts.GetCountDownStartGame(); }},
        };
    }
};

} // namespace

TEST_F(Cosmetics, EveryListedLookCanBeLoaded)
{
    for (const Kind& kind : Kinds()) {
        // Without the check for an empty collection, the inner loop would run zero times and the
        // test would pass without having looked at anything.
        ASSERT_TRUE(kind.collection && kind.collection->Count() > 0) << kind.key;
        EXPECT_EQ(Outcome(kind.load()), "") << kind.key << ": the default look must not load anything";
        for (size_t i = 0; i < kind.collection->Count(); ++i) {
            AssetRef<CustomObjectResource> item = kind.collection->Item(i);
            EXPECT_TRUE(item->Icon() && item->IsDownloaded()) << item->id;
            // One step is enough to show that the load gives an item. The routine is dropped after
            // it, so the look isn't loaded to its end here.
            EXPECT_TRUE(item->LoadRoutine(nullptr).Step()) << item->id;
        }
    }
}

TEST_F(Cosmetics, TheChosenOneIsFoundInTheListOrBesideIt)
{
    auto& splashes = Service<SelectedTouchEffectResource>();
    // A list of the test's own makes the outcomes independent of the looks that the game offers.
    splashes.collection = std::make_shared<TouchEffectCollection>();
    // The null entry comes first, so each search has to step over it before it can reach a real
    // look.
    splashes.collection->Collection() = {nullptr, CreateLook<TouchEffectResource>("Rain", nullptr, "play/hud"),
                                         CreateLook<TouchEffectResource>("Splash", nullptr, "play/hud")};
    struct Case {
        const char* id;
        const char* outcome;
    };
    // The last id is written like a path. It must count as unknown and must not lead to a file in
    // another folder.
    for (const Case& c : {Case{"splash", "Splash "}, // upper and lower case don't matter
                          Case{"Rain", "failed "},   // listed, but its template is missing
                          // An unknown look, because the id of the default must match exactly.
                          Case{"DEFAULT-touch-effect", ""}, Case{"nobody", ""}, Case{"../items/splash", ""}}) {
        Choose("toucheffect-InUseCharacter", c.id);
        EXPECT_EQ(Outcome(splashes.GetCustomTouchEffect()), c.outcome) << c.id;
    }

    // Looks that have a file of their own but are in no list
    ASSERT_TRUE(
        WriteFile(folder / "toucheffects/items/hail.asset", "TouchEffectResource  id=hail  prefabFolder=toucheffects"));
    ASSERT_TRUE(WriteFile(folder / "toucheffects/hail.template", "Drops"));
    // From here on, content comes from the test's folder, which holds just the asset and the
    // template of "hail".
    Resources::SetFolder(folder.path);
    Choose("toucheffect-InUseCharacter", "hail");
    EXPECT_EQ(Outcome(splashes.GetCustomTouchEffect()), "Drops ");
    // The look's own file must be enough even if there is no list to search.
    splashes.collection.reset();
    EXPECT_EQ(Outcome(splashes.GetCustomTouchEffect()), "Drops ");
    // The collection is still null here, and the call has to cope with that.
    splashes.DeleteAllDownloadedAssetFiles();
}

TEST_F(Cosmetics, NoteThemesAreFoundByTheirTemplates)
{
    ASSERT_TRUE(WriteFile(folder / "notes/moons.template", "Moons"));
    // The folder is set before the service is requested, so whatever the service reads at its
    // creation comes from the test's folder.
    Resources::SetFolder(folder.path);
    auto& notes = Service<SelectedNoteResource>();
    EXPECT_FALSE(notes.GetCustomNote());
    Choose("NOTE-InUseCharacter", "moons");
    EXPECT_EQ(Outcome(notes.GetInUseNote()), "Moons ");

    notes.collection = std::make_shared<ListNoteResourceCollection>();
    notes.collection->Collection() = {CreateLook<NoteThemeDataResource>("first", nullptr, "notes")};
    // "moons" is still chosen but isn't in this list, so the first entry takes its place. Without
    // a choice and this list, the same call gave null above.
    EXPECT_EQ(notes.GetCustomNote()->id, "first");
}

TEST_F(Cosmetics, NewerCollectionsComeFromTheConfiguredAddressFirst)
{
    HealthBarCollection bars;
    bars.name = "bars";
    // The id is the name of the collection or, if it has none as in the next line, the name of its
    // type.
    EXPECT_EQ(bars.Id(), "bars");
    EXPECT_EQ(ListNoteResourceCollection().Id(), "ListNoteResourceCollection");
    bars.CloudAssetUrl() = "https://example.com/own/bars";
    const std::string own = CachedFilePath("https://example.com/own/bars"),
                      configured = CachedFilePath("https://example.com/set/bars");
    for (const std::string& file : {own, configured})
        ASSERT_TRUE(WriteFile(file, "bundle"));

    // While this address is set, it wins over the collection's own: the first deletion removes
    // only the "set" file. After it is cleared, the second deletion removes the "own" file.
    GameConfig::HEALTHBAR_CLOUD_URL = "https://example.com/set/bars";
    bars.DeleteDownloadedCollectionFile();
    EXPECT_TRUE(FileExists(own) && !FileExists(configured));
    GameConfig::HEALTHBAR_CLOUD_URL.clear();
    bars.DeleteDownloadedCollectionFile();
    EXPECT_FALSE(FileExists(own));

    // A failed download must not change the collection.
    auto& service = Service<SelectedHealthBarResource>();
    // Shares ownership, so the comparisons below stay valid even if the service takes another
    // collection.
    auto before = service.collection;
    EXPECT_EQ(Outcome(service.DownloadCollectionCor()), "");
    // Nothing is expected to listen on this local port, so the download fails without a network.
    // Outcome() joins the waiting steps into a single "wait".
    before->CloudAssetUrl() = "http://127.0.0.1:1/bars";
    EXPECT_EQ(Outcome(service.DownloadCollectionCor()), "wait failed ");
    before->CloudAssetUrl().clear();
    EXPECT_EQ(service.collection, before);
    // The decltype expression names the collection's own type, so this makes an empty collection
    // of the kind that the service holds.
    service.SetCollection(std::make_shared<std::decay_t<decltype(*before)>>());
    EXPECT_EQ(service.collection, before) << "an empty collection must be ignored, because it leaves nothing to choose";
}

TEST_F(Cosmetics, WhatIsKeptLoadedBelongsToTheChoice)
{
    using Cache = CustomObjectCacheManager;
    auto& cache = Service<Cache>();
    // The result isn't needed. The call has the fixture destroy this service after the test.
    Service<SelectedTouchEffectResource>();
    Choose("toucheffect-InUseCharacter", "one");
    Ref<Object> one = CreateObject("One");
    cache.touchEffect.Set(one, "one");
    EXPECT_EQ(cache.touchEffect.Get(), one);
    EXPECT_EQ(Outcome(cache.Preload(&Cache::touchEffect)), ""); // no look has this id, so the slot keeps its object
    EXPECT_EQ(cache.touchEffect.Get(), one);
    // Changing the stored choice is enough: the slot keeps the id "one" with its object and gives
    // nothing while the choice is "two".
    Choose("toucheffect-InUseCharacter", "two");
    EXPECT_FALSE(cache.touchEffect.Get());
}

TEST_F(Cosmetics, AllThatWasChosenIsLoadedAhead)
{
    auto& cache = Service<CustomObjectCacheManager>();
    Service<SelectedCharacterResource>();
    // Called only to register the services of all looks with the fixture.
    Kinds();
    EXPECT_EQ(Outcome(cache.PreloadAll()), "");

    Choose("GF-InUseCharacter", "pip");
    Choose("OP-InUseCharacter", "juno");
    // The opponent is loaded before the girlfriend, although the choices were stored the other way
    // round.
    EXPECT_EQ(Outcome(cache.PreloadAll()), "Juno Pip ");
    EXPECT_EQ(cache.girlfriend.Get()->name, "Pip");
    EXPECT_EQ(cache.opponent.Get()->name, "Juno");
    EXPECT_FALSE(cache.boyfriend.Get());
    // After the reset, the slot must stop giving Pip without any call to the cache.
    Service<SelectedCharacterResource>().ResetSelectedCharacter();
    EXPECT_FALSE(cache.girlfriend.Get());
}
