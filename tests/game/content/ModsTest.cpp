/*
 * Downloads songs, looks and a character from a test server and checks that each can be used in
 * the game. An address from GameConfig is pointed at the server for one download and emptied
 * afterwards, since these values are shared by the whole program. Newest does this for the kinds
 * of looks, while songs and characters have their own ways of loading. Names are also looked up in
 * the game's translation table, because the lists bring no translations.
 */
#include "engine/net/Http.h"
#include "game/content/characters/SelectedCharacterResource.h"
#include "game/content/cosmetics/SelectedCosmetics.h"
#include "game/content/songs/AssetDeliveryDownload.h"
#include "game/content/songs/SongDataFile.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/GameConfig.h"
#include "game/stage/MapData.h"
#include "tests/game/content/Downloads.h"
#include "tests/game/stage/TestPlay.h"

using namespace engine;
using namespace rvx;

namespace {

/// Returns whether the game's table has translations for the name. Lists from a server bring none, so the names of what
/// we publish must be in the table.
bool IsTranslated(const std::string& name) { return !TextTranslator::Instance().GetText(name, "de").empty(); }

/// Downloads the content of mods/ from a server, as the game does.
class Mods : public test::DownloadTest {
protected:
    // Takes the name without folder and ending, such as "songs".
    std::string Address(const std::string& bundle) const { return server.Address() + "/mods/" + bundle + ".bundle"; }

    /// Downloads a list and loads the first look that the game itself doesn't have. Returns its id and whether it can
    /// be used.
    template<class Service> std::string Newest(std::string& address, const std::string& bundle)
    {
        // The template parameter hides the fixture's function of the same name, so the call has to
        // go through this.
        Service& service = this->template Service<Service>();
        // New looks are added behind those the game has, so the old count is the index of the
        // first new one: with five looks before, that is Item(5).
        const size_t before = service.collection->Count();
        address = Address(bundle);
        Run(service.DownloadCollectionCor());
        address.clear();
        // Without this check, a list that brings nothing new would make Item(before) read past the
        // end.
        if (service.collection->Count() <= before)
            return "the server's list has no more looks than the game: add new ones to mods/lists too";
        const AssetRef<CustomObjectResource> look = service.collection->Item(before);
        const Item last = Run(look->LoadRoutine(&service));
        const LoadedAssetResult* result = last.As<LoadedAssetResult>();
        EXPECT_TRUE(IsTranslated(look->Name)) << "TextTranslator.json has no row for " << look->Name;
        // A look is there only if its object was loaded and it has an icon for the menu.
        return look->id + (result && result->Value && look->Icon() ? " is there" : " is missing");
    }

    test::Choices choices;
};

} // namespace

TEST_F(Mods, SongsBringTheirStageMusicAndNotes)
{
    AssetDeliveryDownload& delivery = Service<AssetDeliveryDownload>();
    const std::string list = folder / "songs.bundle";
    const HttpCallRef call = SendHttp({.url = Address("songs"), .file = list});
    // The reply goes into the file, so the bundle can't be opened before the call is done.
    Until([&] { return call->IsDone(); });
    const AssetRef<SongData> songs = TakeSongData(*Bundles::Open(list));
    ASSERT_TRUE(songs);
    int downloaded = 0;
    for (const SongRef& song : songs->listSong) {
        EXPECT_TRUE(song->modIcon) << song->id;
        // Songs of the build are in the list too, but they bring no stage from the server, so
        // their icon is all there is to check.
        if (song->isIncludeInBuild)
            continue;
        EXPECT_TRUE(song->opCharacterIcon) << song->id;
        EXPECT_TRUE(IsTranslated(song->singer) && IsTranslated(song->modName)) << song->id;
        // The flags unload the previous song's bundle, so the loop doesn't gather all the stages
        // in memory.
        Run(delivery.CheckAndDownloadMap(song, true, true));
        const Ref<Object> stage = delivery.GetMap(*song);
        ASSERT_TRUE(stage) << song->id;
        const Ref<MapData> map = stage->Get<MapData>();
        // A stage is playable with both music tracks, an opponent and at least one note.
        EXPECT_TRUE(map->musicInst && map->musicVoice && map->opPlayer && !map->noteDatas.empty()) << song->id;
        ++downloaded;
    }
    // Keeps the test from passing when the list holds no songs to download. The number must be
    // changed together with the published songs.
    EXPECT_EQ(downloaded, 4);
    delivery.UnloadAllCurrentAssets({});
}

TEST_F(Mods, BringASingerAndALookOfEachKind)
{
    // Each line passes the address that belongs to its service. The ids are those of the first new
    // look of each kind, so a look put before it in the published list changes the expected text.
    EXPECT_EQ(Newest<SelectedHealthBarResource>(GameConfig::HEALTHBAR_CLOUD_URL, "lists"), "letterbox is there");
    EXPECT_EQ(Newest<SelectedTouchEffectResource>(GameConfig::TOUCH_EFFECT_CLOUD_URL, "lists"), "letters is there");
    EXPECT_EQ(Newest<SelectedComboTextResource>(GameConfig::COMBO_TEXT_EFFECT_CLOUD_URL, "lists"), "postmark is there");
    EXPECT_EQ(Newest<SelectedComboTextEachTurnResource>(GameConfig::COMBO_TEXT_EACH_TURN_CLOUD_URL, "turns"),
              "wax-seal is there");
    EXPECT_EQ(Newest<SelectedCountDownStartGameResource>(GameConfig::COUNT_DOWN_START_GAME_CLOUD_URL, "lists"),
              "last-collection is there");
    EXPECT_EQ(Newest<SelectedNoteResource>(GameConfig::NOTE_CLOUD_URL, "lists"), "stamps is there");

    // Characters come through a manager with its own list of opponents and not as a collection, so
    // Newest can't be used and the singer is found by id.
    auto& characters = Service<SelectedCharacterResource>();
    GameConfig::CHARACTER_CLOUD_URL = Address("lists");
    Run(characters.DownloadResourceManagerCor());
    GameConfig::CHARACTER_CLOUD_URL.clear();
    const AssetRef<CharacterResource> dusty = characters.opponents->Resources().Find("dusty");
    ASSERT_TRUE(dusty);
    EXPECT_TRUE(IsTranslated(dusty->Name));
    const Item last = Run(dusty->LoadRoutine(&characters));
    ASSERT_TRUE(last.As<LoadedAssetResult>());
    EXPECT_TRUE(last.As<LoadedAssetResult>()->Get<Character>());
}
