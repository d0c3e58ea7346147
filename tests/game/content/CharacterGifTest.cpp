/*
 * Tests a singer whose poses are GIF files fetched over HTTP, from its record to the sprite that
 * is shown. The fixture writes the pictures, a local server sends them, and Load runs the loading
 * until the singer has a pose. The tests then call for poses and let time pass with test::Frames,
 * at sixty frames a second, so the frame counts decide which pose or picture must be visible.
 * Others change the record or the server's mode before loading, to see what happens when pictures
 * are missing.
 */
#include "game/content/characters/CharacterGif.h"

#include "engine/base/Files.h"
#include "engine/graphics/Bitmap.h"
#include "game/content/characters/CharacterFetching.h"
#include "tests/engine/graphics/TestGif.h"
#include "tests/game/content/ContentTest.h"
#include "tests/game/stage/Playing.h"
#include "tests/server/TestServer.h"

using namespace engine;
using namespace rvx;

namespace {

/// A singer made of GIF files that a test server sends: an animation of two seconds for resting, and still pictures for
/// singing.
class GifSinger : public test::ContentTest {
protected:
    // Runs while the server member is being initialised, so it may use only what the base class
    // has already set up, such as the folder.
    test::TestServer::Options WriteFiles() const
    {
        const std::string still = test::MakeGif(2, 1, {{.pixels = "rg"}});
        EXPECT_TRUE(
            WriteFile(folder / "served/idle.gif",
                      test::MakeGif(2, 1, {{.pixels = "rg", .hundredths = 100}, {.pixels = "gr", .hundredths = 100}})));
        EXPECT_TRUE(WriteFile(folder / "served/sing.gif", still));
        // Cut off after 20 bytes, so that the file arrives but can't be decoded.
        EXPECT_TRUE(WriteFile(folder / "served/broken.gif", still.substr(0, 20)));
        // Two icons side by side: the width of 250 is split into two of 125.
        EXPECT_TRUE(WriteFile(folder / "served/icon.png", Text(Bitmap(250, 100, {255, 0, 0}).EncodePng())));
        return {.folder = folder / "served"};
    }

    // Passes the size along, because a PNG contains zero bytes at which a plain C string would
    // end.
    static std::string Text(const std::vector<std::byte>& bytes)
    {
        return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
    }
    std::string Url(const std::string& file) const { return server.Address() + "/files/" + file; }

    // Builds a new record for each call, so a test can change its own. Lane 1 has no pose, and
    // there is none for misses; several tests rely on both.
    std::shared_ptr<CharacterGifData> Record() const
    {
        auto data = std::make_shared<CharacterGifData>();
        data->id = "mika";
        data->animations = {{.name = "Idle", .url = Url("idle.gif")},
                            {.name = "Sing0", .url = Url("sing.gif")},
                            {.name = "Sing2", .url = Url("sing.gif"), .scale = 2, .xOffset = 3}};
        data->scale = 0.5f;
        return data;
    }

    /// Loads the singer in the same way as a play does.
    Ref<CharacterGif> Load(std::shared_ptr<CharacterGifData> data)
    {
        const AssetRef<CharacterResource> resource = CharacterResource::CreateFromGifData(std::move(data), false);
        // The routine may yield other things before the figure, so every step is looked at until
        // the routine ends.
        Routine find = resource->LoadRoutine({});
        Ref<Object> figure;
        while (find.Step())
            if (const auto* result = find.Current().As<LoadedAssetResult>())
                figure = result->Value;
        const Ref<CharacterGif> singer = Instantiate(figure)->Get<CharacterGif>();
        const RoutineRef load = Start(singer, singer->LoadCharacterResource());
        // Waits for the pictures and for the first pose. The short sleep gives the server's thread
        // time to answer, and the limit of 3000 rounds keeps a failed load from hanging the tests.
        // The singer is then returned as it is.
        for (int i = 0; i < 3000 && (!singer->isLoaded || singer->curAnim.empty()); ++i) {
            test::Frames();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return singer;
    }

    // The files are written as part of this initialisation, so they exist before the server
    // starts.
    test::TestServer server{WriteFiles()};
};

} // namespace

TEST_F(GifSinger, SingsHoldsMissesAndRests)
{
    const Ref<CharacterGif> singer = Load(Record());
    EXPECT_EQ(singer->curAnim, "Idle");
    EXPECT_TRUE(singer->HasParameter("SingLongStart2"))
        << "a long note must use the pose of a short one if it has none of its own";
    EXPECT_FALSE(singer->HasParameter("SingLongStart1"));

    singer->Sing(2);
    EXPECT_EQ(singer->curAnim, "Sing2");
    // The offset of 3 is used as it stands. Neither the scale of 2 of this pose nor the 0.5 of the
    // record changes it.
    EXPECT_EQ(singer->spriteRenderer->GetTransform().LocalPosition().x, 3);
    EXPECT_EQ(singer->GetObject().AllInChildren<SpriteRenderer>().size(), 1u) << "only one pose may be visible";
    // After one second, a short note is over and the singer rests again by itself.
    test::Frames(60);
    EXPECT_EQ(singer->curAnim, "Idle");

    singer->SingLongStart(0);
    // More than three seconds, far longer than a short note is shown: a held pose must stay until
    // SingLongEnd.
    test::Frames(200);
    EXPECT_EQ(singer->curAnim, "SingLongStart0");
    singer->SingLongEnd(0);
    test::Frames(60);
    EXPECT_EQ(singer->curAnim, "Idle");

    singer->MissNote(0);
    EXPECT_EQ(singer->curAnim, "Sing0") << "a miss must show the singing pose if there is no pose for misses";
    // With no pose of its own, a miss can be told from singing by its material.
    EXPECT_EQ(singer->spriteRenderer->material, singer->materialMiss);
    singer->Sing(1);
    EXPECT_EQ(singer->curAnim, "Sing0") << "a lane without a pose must not change the pose";
}

TEST_F(GifSinger, OneRoundOfRestTakesAsManyBeatsAsItDances)
{
    const Ref<CharacterGif> singer = Load(Record());
    // At 120 beats a minute, a beat takes half a second. The animation of two seconds has to fit
    // into two beats, which is one second, so it runs at double speed.
    singer->Idle(120);
    EXPECT_FLOAT_EQ(singer->currentPlayer->speed, 2);
    test::Frames(45); // 0.75 s of an animation that now takes 1 s
    // 0.75 s at double speed is 1.5 s into the animation, and the second picture starts at 1 s.
    EXPECT_EQ(singer->currentPlayer->Frame(), 1u);
    singer->Idle(120);
    EXPECT_EQ(singer->currentPlayer->Frame(), 0u) << "Idle must start the animation anew, so that it follows the beat";

    // The second Tick comes one beat later and must not start the animation anew. After 40 frames
    // it is about 1.33 s in and shows the second picture; after a restart, 10 frames would reach
    // only 0.33 s.
    singer->Tick(120);
    test::Frames(30);
    singer->Tick(120);
    test::Frames(10);
    EXPECT_EQ(singer->currentPlayer->Frame(), 1u) << "the animation must take two beats without a play too";
}

// Two singers from equal records must share neither their pose nor their sprites, or removing one
// would take the picture from the other.
TEST_F(GifSinger, TheSameSingerStandsOnBothSides)
{
    const Ref<CharacterGif> left = Load(Record()), right = Load(Record());
    left->Sing(0);
    test::Frames();
    EXPECT_EQ(right->curAnim, "Idle");
    EXPECT_NE(left->spriteRenderer->sprite, right->spriteRenderer->sprite);
    DestroyNow(&left->GetObject());
    // Lets frames pass, so that anything released late is gone before the other singer is checked.
    test::Frames(2);
    EXPECT_TRUE(right->spriteRenderer->sprite);
}

TEST_F(GifSinger, LooksAsItsRecordSays)
{
    auto data = Record();
    data->footPosition = {1, -2};
    data->camera_position = {0, 5};
    // 256 doesn't fit into a byte and wraps round to 0, while 255 and 128 stay.
    data->healthbar_colors = {255, 128, 256};
    // Two values are too few for a colour, so the default one is kept.
    data->miss_colors = {1, 2};
    data->health_icon_url = Url("icon.png");
    const Ref<CharacterGif> singer = Load(data);
    // Load waits only for the poses, so the icon gets a few more frames.
    test::Frames(5);
    EXPECT_EQ(singer->footTranform->transform.LocalPosition(), Vec3(1, -2));
    EXPECT_FALSE(singer->focusCameraTranform) << "a position that contains a zero must count as not set";
    EXPECT_EQ(Pixel(singer->healthBarColor), Pixel(255, 128, 0));
    EXPECT_EQ(Pixel(singer->colorChangeWhenMiss), Pixel(85, 40, 193));
    EXPECT_EQ(singer->icon->size, Vec2(125, 100));
    EXPECT_EQ(singer->iconFull, singer->icon);
    // The picture for losing is the other half of the same file.
    EXPECT_NE(singer->iconDie, singer->icon);
}

TEST_F(GifSinger, WhatCanNotBeHadIsAPlaceholderAndTheRestSings)
{
    auto data = Record();
    // Three kinds of failure: a damaged file, a missing file and an address that isn't on the web.
    data->animations[1].url = Url("broken.gif");
    data->animations[2].url = Url("missing.gif");
    data->animations.push_back({.name = "Sing3", .url = "file:///etc/passwd"});
    const Ref<CharacterGif> singer = Load(data);
    EXPECT_TRUE(singer->isLoaded);
    for (int lane : {0, 2, 3}) {
        singer->Sing(lane);
        test::Frames();
        EXPECT_TRUE(singer->spriteRenderer->sprite) << "lane " << lane;
        // The placeholder is a real sprite, so the reason can only be found through Problem.
        EXPECT_NE(singer->currentPlayer->Problem(), "") << "lane " << lane;
    }

    // Goes back to Idle first, because otherwise a pose wrongly shown below would not be noticed.
    singer->SetTrigger("Idle");
    const Ref<Object> play = CreateObject("Play");
    // The presence of this part is what makes it count as a play. Outside of one, as above,
    // placeholders are shown.
    play->Add<test::Playing>();
    singer->Sing(0);
    EXPECT_EQ(singer->curAnim, "Idle") << "during a play, a pose without a picture must not be shown";
    DestroyNow(play);
}

TEST_F(GifSinger, NobodyWaitsForEachPictureOfASilentServer)
{
    server.SetMode(test::TestServer::Mode::Stalled);
    // Shortened so that the test doesn't wait long. The value is static and must be put back after
    // loading.
    CharacterGif::patience = 1;
    auto data = Record();
    data->health_icon_url = Url("icon.png");
    const Ref<CharacterGif> singer = Load(data);
    CharacterGif::patience = 12;
    EXPECT_EQ(singer->curAnim, "Idle");
    // The record names three animations and an icon, but after the first picture runs out of time
    // the others aren't asked for. Otherwise the waiting times would add up.
    EXPECT_EQ(server.Requests(), 1);
}

TEST_F(GifSinger, IsFetchedWithAllPicturesForLater)
{
    const AssetRef<CharacterResource> resource = CharacterResource::CreateFromGifData(Record(), false);
    // The same resource is fetched twice, first from a failing server and then from a working one,
    // so a failure must not be remembered.
    for (auto [mode, comes] : {std::pair(test::TestServer::Mode::Error, false), {test::TestServer::Mode::Well, true}}) {
        server.SetMode(mode);
        // Shared with the routine, which reports its result here because it can't return a value.
        auto isThere = std::make_shared<bool>(false);
        Routine fetch = FetchCharacter(resource, {}, isThere);
        while (fetch.Step()) {
            test::Frames();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        EXPECT_EQ(*isThere, comes);
        EXPECT_EQ(resource->IsDownloaded(), comes);
    }
}
