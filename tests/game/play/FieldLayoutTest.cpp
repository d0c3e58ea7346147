// What is seen of the singers in windows of all shapes.
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "engine/view/SpriteRenderer.h"
#include "game/data/SettingController.h"
#include "game/levels/ComingPlay.h"
#include "game/play/field/TapAreaController.h"
#include "game/play/hud/MusicTimeBar.h"
#include "game/play/judging/LaneKeys.h"
#include "game/play/talk/Dialog.h"
#include "game/ui/layout/BannerArea.h"
#include "tests/game/ads/OfferAds.h"
#include "tests/game/play/SongPlay.h"

using namespace engine;
using namespace rvx;
using namespace ::test;

class FieldLayoutTest : public SongPlay {
protected:
    ~FieldLayoutTest() override
    {
        Screen::SetOrientation(ScreenOrientation::AutoRotation);
        Screen::Fit(540, 960);
    }

    /// Parts of singers whose middle is beside the picture, or above the height.
    std::string Hidden(float height) const
    {
        std::string names;
        for (const Ref<Character>& singer : {play->mapData->myPlayer, play->mapData->opPlayer})
            for (const Ref<SpriteRenderer>& part : singer->GetObject().AllInChildren<SpriteRenderer>()) {
                const Vec2 middle = part->WorldBounds().Center();
                const Vec3 place = play->mapCamera->WorldToScreen({middle.x, middle.y, 0});
                if (place.x < 0 || place.x > Screen::Size().x || place.y > height)
                    names += part->GetObject().Path() + " ";
            }
        return names;
    }
};

TEST_F(FieldLayoutTest, BothSingersStandInEveryWindow)
{
    Screen::Fit(1080, 1920);
    Start("click");
    for (const auto& [width, height] : {std::pair(1080, 1920), {1080, 2520}, {1440, 1920}, {1080, 2430}}) {
        Screen::Fit(width, height);
        Play(1);
        EXPECT_EQ(Hidden(float(height)), "") << width << " x " << height;
    }
}

TEST_F(FieldLayoutTest, TalksAndTheShowOfALostSongKeepTheirSizeOnAStageOfAnySize)
{
    for (const float size : {1.0f, 1.5f, 0.0f}) {
        SettingController::CommonMapZoom = size;
        Start("lost");
        const Transform& show = play->mapData->animCustomGameOver->GetTransform();
        EXPECT_NEAR(show.LocalScale().x, 2, 0.01f) << size;
        EXPECT_NEAR(show.Position().y, 1, 0.01f) << size;
        const Ref<Dialog> talk = play->mapData->GetObject().GetInChildren<Dialog>(true);
        const Object& box = talk->dialogText->GetObject();
        talk->GetObject().SetActive(true);
        Frames(2);
        EXPECT_GT(Canvas::ScreenPoint(box, {100, 0}).x - Canvas::ScreenPoint(box).x, 10) << size;
    }
    SettingController::CommonMapZoom = 1;
}

TEST_F(FieldLayoutTest, TheDisplayOfALyingPlayCoversNoHead)
{
    Screen::Fit(1920, 1080);
    Start("click", Difficulty::normal, GameMode::FreePlayLandscape);
    for (const int height : {1080, 960, 823}) {
        Screen::Fit(1920, height);
        for (const Ref<Character>& singer : {play->mapData->myPlayer, play->mapData->opPlayer}) {
            play->FocusCharacter(singer);
            Play(2);
            EXPECT_EQ(Hidden(Canvas::ScreenPoint(FindFirst<MusicTimeBar>()->GetObject()).y), "") << height;
        }
    }
}

TEST_F(FieldLayoutTest, LowTargetsAreSeenInEveryWindow)
{
    SettingController::TapAreaPositionSetting = 0;
    Start("click");
    for (const auto& [width, height] : {std::pair(540, 960), {1600, 900}, {420, 980}, {900, 900}}) {
        Screen::Fit(width, height);
        Play(1);
        for (const Ref<SpriteRenderer>& target : play->tTapArea->Get<TapAreaController>()->sNotesLayer1) {
            const Rect place = target->WorldBounds();
            constexpr float Air = 0.21f; // around the picture
            EXPECT_GE(play->mainCamera->WorldToScreen({0, place.y + Air, 0}).y, 0) << width << " x " << height;
        }
    }
    SettingController::TapAreaPositionSetting = 1;
}

TEST_F(FieldLayoutTest, LowTargetsStandAboveABannerAndNoHigherThanMediumOnes)
{
    OfferAds(false);
    const Ref<LocalAds> network = FindFirst<LocalAds>();
    network->bannerStrip = Resources::Template("ads/Banner");
    network->SwitchOn("banner");
    ASSERT_TRUE(Until([] { return AdsManager::ins->IsBannerDisplayed(); }, 3));
    Start("click");
    ASSERT_TRUE(AdsManager::ins->IsBannerDisplayed());
    SettingController::TapAreaPositionSetting = 0;
    const float low = play->CalculateTapAreaPositionY();
    SettingController::TapAreaPositionSetting = 1;
    const float banner = (2 * BannerArea::heightDevideWidth * play->mainCamera->Aspect() - 1) * play->mainCamera->size;
    EXPECT_GE(low - GameConfig::DEFAULT_BOX_SIZE / 2, banner);
    EXPECT_LE(low, play->CalculateTapAreaPositionY());
    EndAds();
    BannerArea::heightDevideWidth = 0;
}

TEST_F(FieldLayoutTest, AHeldNoteStaysOnTheTapAreaWhileTheWindowChanges)
{
    UseNotes("[500,0,6000]", 120, "[500,1,6000]");
    Start("click");
    ComingPlay::ins->isBotPlay = true;
    auto held = [this] {
        int count = 0;
        AnyNote(*play, [&count](const BoxBase& note) { return count += note.IsBeingHeld(), false; });
        return count;
    };
    ASSERT_TRUE(Until([&held] { return held() == 2; }, 5));
    for (const auto& [width, height] : {std::pair(720, 960), {411, 960}, {540, 960}}) {
        Screen::Fit(width, height);
        for (int frame = 0; frame < 3; ++frame) {
            Frames(1);
            AnyNote(*play, [&](const BoxBase& note) {
                EXPECT_NEAR(note.lineObj->transform.Position().y, play->tTapArea->transform.Position().y, 0.01f)
                    << width << " x " << height << ", lane " << note.lane << ", frame " << frame;
                return false;
            });
        }
    }
    EXPECT_EQ(held(), 2);
}

TEST_F(FieldLayoutTest, AHeldKeyStaysOnItsLaneWhileTheWindowChanges)
{
    UseNotes("[500,3,6000]");
    Start("click");
    Ref<BoxBase> held;
    auto hasArrived = [&held](BoxBase& note) { return note.WayOfLine() >= 0 && (held = &note, true); };
    ASSERT_TRUE(Until([&] { return AnyNote(*play, hasArrived); }, 8));
    auto playWithKeys = [] {
        for (int frame = 0; frame < 3; ++frame) {
            Input::Get().Update(Screen::Height(), 1);
            Frames(1);
        }
    };
    const int key = Input::KeyFromName(FindFirst<LaneKeys>()->keys[3]);
    Input::Get().InjectKey(key, true);
    playWithKeys();
    ASSERT_TRUE(held->IsBeingHeld());
    for (const auto& [width, height] : {std::pair(900, 700), {400, 900}, {540, 960}}) {
        Screen::Fit(width, height);
        playWithKeys();
        EXPECT_TRUE(held->IsBeingHeld()) << width << " x " << height;
        EXPECT_NEAR(play->tTapAreaPosition.y, play->tTapArea->transform.Position().y, 0.001f);
    }
    Input::Get().InjectKey(key, false);
    playWithKeys();
    EXPECT_EQ(play->missCount, 0);
}
