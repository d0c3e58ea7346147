/*
 * Plays small GIF files made in memory and checks which picture shows at which time, that two
 * players of one file share its memory, and what a broken file leads to. Loading runs frames of
 * its own, so the tests restart a player after Load and count time from there.
 */
#include "engine/video/GifPlayer.h"

#include "engine/view/SpriteRenderer.h"
#include "tests/engine/graphics/TestGif.h"
#include "tests/engine/object/Probe.h"

using namespace engine;
using namespace test;

namespace {

class GifPlayers : public WorldTest {
protected:
    static Ref<GifPlayer> Make()
    {
        const Ref<Object> object = CreateObject("Pose");
        object->Add<SpriteRenderer>();
        return object->Add<GifPlayer>();
    }
    static void Load(const Ref<GifPlayer>& player, const std::string& file)
    {
        player->Load(file);
        // Work and frames alternate until the player has loaded. The limit of 1000 rounds turns a
        // load that doesn't end into failed expectations instead of a hang.
        for (int i = 0; i < 1000 && player->IsLoading(); ++i) {
            FinishAllWork();
            Frames();
        }
    }

    std::string file = MakeGif(2, 1, {{.pixels = "rr"}, {.pixels = "gg", .hundredths = 30}, {.pixels = "bb"}});
};

} // namespace

TEST_F(GifPlayers, RunsRoundAndRoundAndFromTheStartWhenShownAgain)
{
    const Ref<GifPlayer> player = Make();
    Load(player, file);
    EXPECT_FLOAT_EQ(player->Length(), 0.5f);
    player->Restart();
    std::string seen;
    for (int i = 0; i < 6; ++i) {
        Frames(6); // a tenth of a second
        seen += std::to_string(player->Frame());
    }
    // The pictures last 0.1, 0.3 and 0.1 seconds. So the second one shows at 0.1, 0.2 and 0.3
    // seconds, the third at 0.4, and at 0.5 the round begins again.
    EXPECT_EQ(seen, "111201");
    player->speed = 3;
    // The round stands at 0.1 seconds. Six frames at triple speed add 0.3, and 0.4 belongs to the
    // last picture.
    Frames(6);
    EXPECT_EQ(player->Frame(), 2u);
    player->GetObject().SetActive(false);
    EXPECT_FALSE(player->Get<SpriteRenderer>()->sprite);
    player->GetObject().SetActive(true);
    EXPECT_EQ(player->Frame(), 0u);
    EXPECT_EQ(player->Get<SpriteRenderer>()->sprite->size, Vec2(2, 1));
}

TEST_F(GifPlayers, OneFileIsKeptOnceButRunsForEachInItsOwnTime)
{
    const Ref<GifPlayer> first = Make(), second = Make();
    const size_t before = GifPicture::MemoryInUse();
    Load(first, file);
    const size_t one = GifPicture::MemoryInUse();
    EXPECT_GT(one, before);
    Load(second, file);
    EXPECT_EQ(GifPicture::MemoryInUse(), one);
    first->Restart();
    second->Restart();
    second->speed = 0;
    Frames(12);
    EXPECT_EQ(first->Frame(), 1u);
    EXPECT_EQ(second->Frame(), 0u);
    EXPECT_NE(first->Get<SpriteRenderer>()->sprite->texture, second->Get<SpriteRenderer>()->sprite->texture);
    first->Clear();
    second->Clear();
    EXPECT_EQ(GifPicture::MemoryInUse(), before);
}

TEST_F(GifPlayers, ADamagedFileIsAPlaceholderWithAReason)
{
    const Ref<GifPlayer> player = Make();
    Load(player, "no picture");
    EXPECT_EQ(player->Problem(), "no GIF file");
    EXPECT_EQ(player->Length(), 0);
    Frames();
    EXPECT_TRUE(player->Get<SpriteRenderer>()->sprite);
}
