/*
 * Tests the characters a player can choose: the built-in collections, the stored choice for each
 * role, the loading of a figure and the singers made by players. A choice is stored as an id under
 * a key for its role, and SelectedCharacterResource turns that id into a resource and a loader,
 * which it keeps for built-in characters until ResetSelectedCharacter. Loading is a routine, and
 * many tests compare its steps as the text that Outcome makes of them. The rest covers lists,
 * locks, skills and the list of singers sent by a server.
 */
#include "game/content/characters/IncreaseCoinSkill.h"
#include "game/content/characters/SelectedCharacterResource.h"
#include "game/content/cosmetics/CustomObjectCacheManager.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "tests/game/content/ContentTest.h"

using namespace engine;
using namespace rvx;

namespace {

AssetRef<CharacterResource> Make(const std::string& id) { return CharacterResource::CreateWithIcon(id, nullptr); }

class Characters : public test::ContentTest {
protected:
    // Called only for its effect; the tests don't use the result.
    Characters() { Service<CustomObjectCacheManager>(); }

    // Refers to the service itself and not to a copy, so what a test changes here is what the rest
    // of the program sees.
    SelectedCharacterResource& selected = Service<SelectedCharacterResource>();
};

} // namespace

TEST_F(Characters, EverybodyInTheCollectionsCanBeLoaded)
{
    for (const char* name : {"boyfriends", "girlfriends", "opponents"}) {
        SelectedCharacterResource::CollectionRef collection = selected.GetCollection(name);
        ASSERT_TRUE(collection) << name;
        EXPECT_GE(collection->characterResources.size(), 4u);
        for (const AssetRef<CharacterResource>& one : collection->Resources()) {
            EXPECT_TRUE(one->IsDownloaded() && one->IsAvaiable() && one->Icon()) << one->id;
            Routine load = one->LoadRoutine(&selected);
            // Files that are already there need no waiting, so the very first step must bring the
            // figure.
            ASSERT_TRUE(load.Step());
            const LoadedAssetResult* result = load.Current().As<LoadedAssetResult>();
            EXPECT_TRUE(result && result->Get<Character>()) << one->id;
        }
    }
    EXPECT_FALSE(selected.GetCollection("others"));
    EXPECT_EQ(selected.resourceManager->SelectedCharacters().size(), 9u);
}

TEST_F(Characters, TheChoiceOfEachRoleIsFoundAndKept)
{
    EXPECT_EQ(selected.Boyfriend()->Resource()->id, "default-bf");
    EXPECT_EQ(selected.Girlfriend()->Resource()->id, "default-gf");
    EXPECT_EQ(selected.Opponent()->Resource()->id, "default-op");
    EXPECT_EQ(selected.Opponent()->DefaultId(), "default-op");

    Choose("InUseCharacter", "bram");
    // The stored choice is only read again after ResetSelectedCharacter.
    EXPECT_EQ(selected.Boyfriend()->Resource()->id, "default-bf");
    selected.ResetSelectedCharacter();
    EXPECT_EQ(selected.Boyfriend()->Resource()->GetDisplayName(), "Bram");
    // Asking twice must give the same loader, so what it has loaded isn't lost between calls.
    EXPECT_EQ(selected.Boyfriend(), selected.Boyfriend());
    EXPECT_EQ(Outcome(selected.Boyfriend()->Load(&selected)), "Bram ");

    // The number is the role whose present choice has this id: 0 for the boyfriend, 1 for the
    // girlfriend. Odette exists but isn't chosen by anybody, which gives -1.
    EXPECT_EQ(selected.GetSelectedCharacterType("bram"), 0);
    EXPECT_EQ(selected.GetSelectedCharacterType("default-gf"), 1);
    EXPECT_EQ(selected.GetSelectedCharacterType("odette"), -1);

    // A stored id that is a path leads to a resource without a name, not to null, and loading it
    // yields nothing.
    Choose("OP-InUseCharacter", "../../somebody");
    selected.ResetSelectedCharacter();
    EXPECT_EQ(selected.Opponent()->Resource()->GetDisplayName(), "");
    EXPECT_EQ(Outcome(selected.Opponent()->Load(&selected)), "");
}

TEST_F(Characters, RandomChoicesLeaveOutTheFirst)
{
    auto chosen = [] { return StoredSettings().GetText("OP-InUseCharacter"); };
    // Thirty draws make it very unlikely that a wrong choice of the first would go unnoticed.
    for (int i = 0; i < 30; ++i) {
        // -1 asks for a random choice. Other numbers pick a certain one, as below.
        ASSERT_TRUE(selected.RandomOPSelect(-1));
        ASSERT_NE(chosen(), "default-op");
        // No ResetSelectedCharacter is needed here, because the random choice takes effect at
        // once.
        ASSERT_EQ(selected.Opponent()->Resource()->id, chosen());
    }
    // 9 is taken modulo 7, which gives index 2, counted from zero.
    EXPECT_TRUE(selected.RandomOPSelect(9)); // there are seven opponents, so this is the third
    EXPECT_EQ(chosen(), "odette");

    // With a single opponent, nothing is left once the first is excluded, so the call fails and
    // the former choice stays.
    selected.opponents = std::make_shared<CharacterResourceCollection>();
    selected.opponents->Resources().AddUnique(Make("only"), false);
    EXPECT_FALSE(selected.RandomOPSelect(-1));
    EXPECT_EQ(chosen(), "odette");
}

TEST_F(Characters, AnAddressIsAskedInPlaceOfTheOwnFiles)
{
    AssetRef<CharacterResource> far = Make("pip");
    far->prefabFolder = "cast";
    EXPECT_EQ(Outcome(far->LoadRoutine(&selected)), "Pip ");
    // Nothing is expected to listen on this port, so the request fails quickly and without a
    // network.
    far->cloudAssetUrl = "http://127.0.0.1:1/pip";
    EXPECT_FALSE(far->IsDownloaded());
    // The own files would load, as shown above, but an address rules them out, even when it fails.
    EXPECT_EQ(Outcome(far->LoadRoutine(&selected)), "wait failed ");
    // The loader doesn't pass the failure on; only the waiting can be seen.
    EXPECT_EQ(Outcome(CharacterResourceLoader::ForBoyfriend(far)->Load(&selected)), "wait ");
}

TEST_F(Characters, ALoadNeedsNeitherItsResourceNorItsHost)
{
    Ref<test::Probe> screen = CreateObject("Screen")->Add<test::Probe>();
    AssetRef<CharacterResource> pip = Make("pip");
    pip->prefabFolder = "cast";
    Routine load = pip->LoadRoutine(screen);
    // Both are gone before the routine takes its first step, so it has to hold everything it needs
    // by itself.
    pip.reset();
    DestroyNow(&screen->GetObject());
    test::Frames(3);
    EXPECT_EQ(Outcome(std::move(load)), "Pip ");
}

TEST_F(Characters, SkillsCountWhileTheyAreSwitchedOn)
{
    AssetRef<CharacterResource> rich = Make("rich");
    auto threefold = std::make_shared<IncreaseCoinSkill>();
    threefold->xTimes = 3;
    // The second skill keeps its default and leaves the result at 3.
    rich->skills = {threefold, std::make_shared<IncreaseCoinSkill>()};
    CharacterLoaderRef loader = CharacterResourceLoader::ForBoyfriend(rich);

    // The switch is shared by all tests, so its value is remembered and put back below.
    const int before = GameConfig::ENABLE_CHARACTER_SKILL;
    GameConfig::ENABLE_CHARACTER_SKILL = 0;
    EXPECT_EQ(loader->CoinMultiplier(), 1);
    GameConfig::ENABLE_CHARACTER_SKILL = 1;
    EXPECT_EQ(loader->CoinMultiplier(), 3);
    GameConfig::ENABLE_CHARACTER_SKILL = before;

    EXPECT_TRUE(loader->IsVoiceEnabled());
    rich->SetVoiceEnabled(false);
    EXPECT_FALSE(loader->IsVoiceEnabled());
    rich->avaiableInEventId = "harvest";
    EXPECT_FALSE(rich->IsAvaiable());
}

TEST_F(Characters, ListsAreEditedById)
{
    std::vector<AssetRef<CharacterResource>> owner;
    // The list works on the vector of its owner, so each edit shows up in it directly.
    CharacterResourceList list(owner);
    auto ids = [&] {
        std::string all;
        for (const AssetRef<CharacterResource>& one : owner)
            all += one->id;
        return all;
    };
    EXPECT_TRUE(list.AddUnique(Make("a"), true));
    EXPECT_TRUE(list.AddUnique(Make("b"), false));
    // With true, the entry goes behind the first one and not before it: "ab" becomes "arb". The
    // first place stays with "a".
    EXPECT_TRUE(list.AddUnique(Make("r"), true));
    // The id is already there, so nothing is added and the order stays.
    EXPECT_FALSE(list.AddUnique(Make("b"), true));
    EXPECT_EQ(ids(), "arb");
    // The old entry is taken out and the new one goes to the end, which turns "arb" into "rba".
    EXPECT_TRUE(list.AddOrReplace(Make("a")));
    EXPECT_EQ(ids(), "rba");
    EXPECT_TRUE(list.RemoveById("b"));
    EXPECT_FALSE(list.RemoveById("B"));
    EXPECT_EQ(ids(), "ra");
}

TEST_F(Characters, AdvertisementsOpenWhatIsLocked)
{
    CharacterResourceCollection collection;
    for (const char* id : {"default-x", "bought", "open", "locked"})
        collection.Resources().AddUnique(Make(id), false);
    // Index 1 is "bought", because each entry was added at the end.
    collection.characterResources[1]->canUnlockByAds = false;
    PlayerDataPrefs::SetUnlockFlag("GF-", "open", 1);

    // "default-x" is never locked and "bought" can't be opened by advertisements, so "open" and
    // "locked" remain. The flag of "open" belongs to another prefix and doesn't count here.
    EXPECT_EQ(collection.GetLockedAdCharacters("").size(), 2u);
    std::vector<AssetRef<CharacterResource>> locked = collection.GetLockedAdCharacters("GF-");
    ASSERT_EQ(locked.size(), 1u);
    EXPECT_EQ(locked[0]->id, "locked");
    PlayerDataPrefs::SetUnlockFlag("GF-", "locked", 1);
    EXPECT_FALSE(collection.HasLockedAdCharacter("GF-"));
    // Unlocks are kept for each role, so what is open for "GF-" is still locked for "OP-".
    EXPECT_TRUE(collection.HasLockedAdCharacter("OP-"));
}

TEST_F(Characters, ThoseMadeByPlayersGoBeforeTheListed)
{
    auto mine = std::make_shared<CharacterGifData>();
    // The same id as a built-in character, to see which of the two is found.
    mine->id = "bram";
    mine->animations = {{"idle"}, {"singLEFT"}, {"Miss"}, {"dance"}};
    EXPECT_TRUE(mine->isGFOnly());
    EXPECT_TRUE(mine->Save());
    // Nobody has asked for the boyfriend in this test yet, so the new choice is read without a
    // reset.
    Choose("InUseCharacter", "bram");
    AssetRef<CharacterResource> chosen = selected.Boyfriend()->Resource();
    ASSERT_TRUE(chosen->IsGifCharacter());
    EXPECT_EQ(chosen->gifCharacterData->animations.size(), 4u);
    EXPECT_EQ(Outcome(chosen->LoadRoutine(&selected)), "bram ");
    // With true as the second argument, only two of the four animations are taken over.
    EXPECT_EQ(CharacterResource::CreateFromGifData(mine, true)->gifCharacterData->animations.size(), 2u);
    // Unlike the other two roles below, the boyfriend keeps his loader even for a singer made by
    // players.
    EXPECT_EQ(selected.Boyfriend(), selected.Boyfriend());
    Choose("GF-InUseCharacter", "bram");
    Choose("OP-InUseCharacter", "bram");
    EXPECT_NE(selected.Girlfriend(), selected.Girlfriend()) << "each call must read a singer made by players anew";
    EXPECT_NE(selected.Opponent(), selected.Opponent());

    // The id becomes part of a file name, so one that contains a path is refused both for saving
    // and for reading.
    mine->id = "../bram";
    EXPECT_FALSE(mine->Save());
    EXPECT_FALSE(selected.GetCharacterGifData("../gif/bram"));
    EXPECT_FALSE(selected.GetCharacterGifData(""));
}

TEST_F(Characters, TheServersListIsTakenWhole)
{
    // Each record is JSON inside a JSON string. The second entry isn't a record and the third has
    // a path as its id, so both are left out, and the other two are still taken.
    const char* list = R"({"data": [
        {"Data": "{\"id\": \"owl\", \"animations\": [{\"name\": \"Sing0\"}, {\"name\": \"Idle\"}]}", "GF Only": "1",
         "Name": "Owl", "Creator": "Ann"},
        {"Data": "no record", "ID": "broken"},
        {"Data": "{\"id\": \"fox\"}", "ID": "../fox"},
        {"Data": "{\"id\": \"old\", \"animations\": [{\"name\": \"Sing0\"}]}", "ID": "new", "Name": "New", "Creator": "Bo"}]})";
    for (int i = 0; i < 2; ++i) // the second call must not add anybody again
        EXPECT_TRUE(selected.TakeCustomCharacters(list));
    ASSERT_EQ(selected.customCharacters.size(), 2u);
    EXPECT_EQ(selected.customCharacters[0]->GetDisplayName(), "Owl\nby Ann");
    // This singer is marked as "GF Only", so just one of its two animations is kept.
    EXPECT_EQ(selected.GetCharacterGifData("owl")->animations.size(), 1u);
    // The outer "ID" goes before the one inside the record: "old" is found as "new".
    EXPECT_FALSE(selected.GetCharacterGifData("new")->isGFOnly());
    // An answer that isn't JSON is refused, and the singers taken before stay.
    EXPECT_FALSE(selected.TakeCustomCharacters("<html>"));
    EXPECT_EQ(selected.customCharacters.size(), 2u);
}
