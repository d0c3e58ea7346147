// Checks that singers, targets and lyrics can be seen in windows of all shapes.
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "engine/view/SpriteRenderer.h"
#include "game/content/characters/SelectedCharacterResource.h"
#include "game/data/PlayerSettingStorage.h"
#include "game/data/SettingController.h"
#include "game/data/StoredValue.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/SongCatalog.h"
#include "game/modes/shooting/GunController.h"
#include "game/play/camera/CameraWork.h"
#include "game/play/field/TapAreaController.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/hud/MusicTimeBar.h"
#include "game/play/judging/LaneKeys.h"
#include "game/play/stage/AllModLoader.h"
#include "game/play/stage/InWideWindow.h"
#include "game/play/talk/Dialog.h"
#include "game/ui/layout/BannerArea.h"
#include "tests/game/ads/OfferAds.h"
#include "tests/game/play/SongPlay.h"

#include <fmt/format.h>

using namespace engine;
using namespace rvx;
using namespace ::test;

// Starts songs, changes the window's shape while they run and compares places on the screen, where
// a larger y is higher. Parts of the stage are converted by the map camera, lanes, targets and
// notes by the main camera, and text by Canvas::ScreenPoint. After each change of the window some
// time is played, so that the layout can follow before it is measured. Helpers return the names of
// what is in the wrong place, so an empty text means success. The destructor puts back the window,
// while tests that change settings put those back themselves.
class FieldLayoutTest : public SongPlay {
protected:
    ~FieldLayoutTest() override
    {
        Screen::SetOrientation(ScreenOrientation::AutoRotation);
        Screen::Fit(540, 960);
    }

    /// Returns the parts of singers whose middle lies outside of the window's sides, or above this height.
    std::string Hidden(float height) const
    {
        std::string names;
        for (const Ref<Character>& singer : {play->mapData->myPlayer, play->mapData->opPlayer})
            for (const Ref<SpriteRenderer>& part : singer->GetObject().AllInChildren<SpriteRenderer>()) {
                // Only the middle counts, so a part may stick out by up to half of its size.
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
    // The song is not started again for each shape, so the layout must follow a window that
    // changes during play.
    for (const auto& [width, height] : {std::pair(1080, 1920), {1080, 2520}, {1440, 1920}, {1080, 2430}}) {
        Screen::Fit(width, height);
        Play(1);
        EXPECT_EQ(Hidden(float(height)), "") << width << " x " << height;
    }
}

TEST_F(FieldLayoutTest, GalesGloveLeavesThePartnersFaceFree)
{
    Screen::Fit(540, 960);
    Start("storm-kite");
    const Ref<Object> mouth = play->mapData->girlFriendPlayer->GetObject().FindDeep("mouth");
    const Ref<SpriteRenderer> glove = play->mapData->opPlayer->GetObject().FindDeep("handFront")->Get<SpriteRenderer>();
    for (const int lane : {0, 1, 2, 3}) {
        // Each direction has a pose of its own, and in none of them may the glove's rectangle
        // contain the middle of the mouth.
        play->mapData->opPlayer->Sing(lane);
        Play(0.05);
        EXPECT_FALSE(glove->WorldBounds().Contains(mouth->transform.Position().XY())) << lane;
    }
}

/// In a wide window, no face may be behind the notes or outside of the picture. The targets must lie below the deck,
/// and the lyrics below the targets.
class WideWindowTest : public FieldLayoutTest {
protected:
    std::string Misplaced() const
    {
        constexpr float HalfTarget = 0.5f;
        const Vec3 aside{HalfTarget, HalfTarget, 0};
        // Takes the column from the lane's box and the height from the tap area, then moves by the
        // given way to reach a corner of the target.
        auto ofLane = [&](size_t lane, Vec3 way) {
            const Vec3 middle{play->defaulBoxPos[lane]->transform.Position().x, play->tTapAreaPosition.y, 0};
            return play->mainCamera->WorldToScreen(middle + way);
        };
        // These are the lower left corner of the first target and the upper right corner of the
        // last one, so together they enclose all four.
        const Vec3 left = ofLane(0, aside * -1), right = ofLane(3, aside);
        const float beside = -Screen::Area().x;
        const MapData& stage = *play->mapData;
        std::string found;
        for (const Ref<Character>& singer : {stage.myPlayer, stage.opPlayer, stage.girlFriendPlayer}) {
            // A stage may lack one of the singers, and a singer may have no part with this name.
            // Both are skipped and not reported.
            const Ref<Object> head = singer ? singer->GetObject().FindDeep("head") : nullptr;
            if (!head)
                continue;
            const Vec3 face = play->mapCamera->WorldToScreen(head->transform.Position());
            const bool isSeen =
                face.x > beside && face.x < float(Screen::Width()) - beside && face.y < float(Screen::Height());
            // A face between the outer edges of the first and the last target would be behind the
            // notes.
            if (!isSeen || (face.x > left.x && face.x < right.x))
                found += singer->Name() + " ";
        }
        // An equal order is reported too, because it doesn't settle who is drawn in front.
        if (stage.girlFriendPlayer && stage.girlFriendPlayer->GetSortingOrder() >= stage.myPlayer->GetSortingOrder())
            found += "partner in front "; // although she stands further back
        const Ref<Object> words = stage.GetObject().FindDeep("Words");
        // Compares the middle of the line with the lower edge of the targets. Stages without words
        // are accepted.
        if (words && Canvas::ScreenPoint(*words->Find("Line/Text"), {}).y > left.y)
            found += "words ";
        const Ref<SpriteRenderer> deck = stage.GetObject().FindDeep("Deck")->Get<SpriteRenderer>();
        // The lower edge of the deck must not be below the upper edge of the targets. A mirrored
        // deck is exempt from this rule.
        const float front = play->mapCamera->WorldToScreen({0, deck->WorldBounds().y, 0}).y;
        return !deck->mirrored && front < right.y ? found + "deck" : found;
    }
    /// Returns the place and picture of each object that changes in wide windows, so that tests can compare them.
    std::string Places() const
    {
        std::string places;
        for (const Ref<InWideWindow>& part : play->mapData->GetObject().AllInChildren<InWideWindow>(true)) {
            const Ref<SpriteRenderer> renderer = part->Get<SpriteRenderer>();
            const Vec3 place = part->GetTransform().LocalPosition();
            const void* picture = renderer ? renderer->sprite.get() : nullptr;
            // One decimal place hides tiny differences that remain after moving there and back.
            // The picture is compared by its address, so another picture is noticed even if the
            // place is the same.
            places += fmt::format("{} {:.1f} {:.1f} {}\n", part->GetObject().Path(), place.x, place.y, picture);
        }
        return places;
    }
};

TEST_F(WideWindowTest, SingersOfEverySongStandBesideTheLanes)
{
    for (const SongRef& song : SongCatalog::ins->Catalogue()) {
        if (!song->isIncludeInBuild || song->gameType != SongGameType::RVX)
            continue;
        Screen::Fit(540, 960);
        Start(song->id.c_str());
        // Is taken before the first change, so that it can be compared after all wide windows and
        // zooms.
        const std::string upright = Places();
        const float size = play->mapCameraBaseSize, height = play->mapCamera->GetTransform().Position().y;
        for (const auto& [width, windowHeight] : {std::pair(1366, 768), {2560, 1080}, {1024, 768}, {1280, 1024}})
            for (const float zoom : {1.0f, 1.2f}) {
                Screen::Fit(width, windowHeight);
                play->cameraWork.SetCameraZoom(zoom, 0, Ease::Linear);
                Play(0.5);
                EXPECT_EQ(Misplaced(), "") << song->id << ", " << width << " x " << windowHeight << ", " << zoom;
            }
        // The zoom must be back at 1 first, or the camera's size could not match the one at the
        // beginning.
        play->cameraWork.SetCameraZoom(1, 0, Ease::Linear);
        Screen::Fit(540, 960);
        Play(0.1);
        EXPECT_EQ(Places(), upright) << song->id;
        EXPECT_NEAR(play->mapCamera->size, size, 1e-4f) << song->id;
        EXPECT_NEAR(play->mapCamera->GetTransform().Position().y, height, 1e-4f) << song->id;
    }
}

TEST_F(WideWindowTest, TheDeckHidesNoShapeOnTheStepsOfTheLesson)
{
    constexpr float LowerEdgeOfShape = 0.5f; // relative to the position of the lowest step
    Start("tutorial");
    for (const auto& [width, height] : {std::pair(540, 960), {1366, 768}}) {
        Screen::Fit(width, height);
        Play(0.5);
        const Object& stage = play->mapData->GetObject();
        const float deck = stage.FindDeep("Deck")->Get<SpriteRenderer>()->WorldBounds().Top();
        // The lower edge of a shape on the lowest step must be above the upper edge of the deck,
        // or the deck would cover it.
        EXPECT_GT(stage.FindDeep("Step0")->transform.Position().y + LowerEdgeOfShape, deck) << width << " x " << height;
    }
}

TEST_F(WideWindowTest, AChosenSingerStandsBesideTheLanesOfEachStage)
{
    StoredSettings().SetText("OP-InUseCharacter", "gale");
    // Comes after the setting was changed, so that the selection follows the new value. The same
    // order is used for putting it back at the end.
    SelectedCharacterResource::Instance().ResetSelectedCharacter();
    Screen::Fit(1366, 768);
    Start("copper-carnival");
    const Ref<AllModLoader> stages = FindFirst<AllModLoader>();
    for (const int stage : {0, 1, 2}) {
        // The song changes its stage while it plays. A stage is only measured once it is the
        // current one and the change is over.
        ASSERT_TRUE(Until([&] { return stages->currentIndex == stage && !stages->isSwitching; }, 10)) << stage;
        Play(0.5);
        EXPECT_EQ(play->mapData->opPlayer->icon, Resources::Load<Sprite>("icons/gale-calm"));
        EXPECT_EQ(Misplaced(), "") << stage;
        // Going to an upright window and back must place the singers as well as the first time
        // did.
        Screen::Fit(540, 960);
        Play(0.1);
        Screen::Fit(1366, 768);
        Play(0.5);
        EXPECT_EQ(Misplaced(), "") << stage << ", after the window was upright";
        // Moves the song forward, so that the next stage appears within the time the loop waits
        // for it.
        play->SkipTime(stage == 0 ? 60 : 12);
    }
    StoredSettings().SetText("OP-InUseCharacter", PlayerSettingStorage::DefaultOpponentId);
    SelectedCharacterResource::Instance().ResetSelectedCharacter();
}

TEST_F(FieldLayoutTest, TalksAndTheShowOfALostSongKeepTheirSizeOnAStageOfAnySize)
{
    // A size of 0 is the hardest case, because whatever simply took over the size of the stage
    // would vanish.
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
        // A distance of 100 inside the box must cover more than 10 on the screen, so the text
        // can't have shrunk to nothing.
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
        // The last entry is null, which checks the view that focuses on no singer.
        for (const Ref<Character>& singer : {play->mapData->myPlayer, play->mapData->opPlayer, Ref<Character>()}) {
            play->FocusCharacter(singer);
            Play(2);
            // The limit is the height of the time bar instead of the window's upper edge, so
            // nobody's middle may be behind the display.
            EXPECT_EQ(Hidden(Canvas::ScreenPoint(FindFirst<MusicTimeBar>()->GetObject()).y), "") << height;
        }
    }
}

TEST_F(FieldLayoutTest, WordsOfALyingPlayStandBesideRisingNotes)
{
    constexpr float HalfNote = 0.5f;
    Screen::Fit(1920, 1080);
    Start("storm-kite", Difficulty::normal, GameMode::FreePlayNoteUpLandscape);
    for (const auto& [width, height] : {std::pair(1920, 1080), {1024, 768}, {2560, 1080}}) {
        Screen::Fit(width, height);
        Play(0.5);
        const Ref<Object> text = play->mapData->GetObject().FindDeep("Words")->Find("Line/Text");
        const float half = text->transform.Size().x / 2;
        auto edge = [&](const Ref<Object>& lane, float aside) {
            return play->mainCamera->WorldToScreen(lane->transform.Position() + Vec3{aside, 0, 0}).x;
        };
        // The words stand between two groups of lanes. Their left edge must be to the right of the
        // last lane of one group, and their right edge to the left of the first lane of the other,
        // each with half a note to spare.
        EXPECT_GT(Canvas::ScreenPoint(*text, {-half, 0}).x, edge(play->GetDefaultBoxPos(false, true).back(), HalfNote));
        EXPECT_LT(Canvas::ScreenPoint(*text, {half, 0}).x,
                  edge(play->GetDefaultBoxPos(false, false).front(), -HalfNote));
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
            constexpr float Air = 0.21f; // transparent edge of the target's picture
            // The picture's transparent edge may leave the window, but the visible part of the
            // target may not.
            EXPECT_GE(play->mainCamera->WorldToScreen({0, place.y + Air, 0}).y, 0) << width << " x " << height;
        }
    }
    SettingController::TapAreaPositionSetting = 1;
}

TEST_F(FieldLayoutTest, TheMissedNoteThatEndedASongIsSeenInEveryWindow)
{
    UseNotes("[500,0,0]");
    for (const auto& [width, height] : {std::pair(540, 960), {1280, 720}, {1024, 768}}) {
        SCOPED_TRACE(fmt::format("{} x {}", width, height));
        Screen::Fit(width, height);
        Start("click");
        ASSERT_TRUE(Until([this] { return play->missCount == 1; }, 10));
        // The grace has to end first, as damage would not count during it.
        play->undyingUntilTime = 0;
        play->healthBar->Decrease(999);
        Play(0.8);
        const std::vector<Ref<BoxBase>> notes = FindAll<BoxBase>();
        ASSERT_FALSE(notes.empty());
        // The note shown for the loss is drawn in front of all others, so it is the one with the
        // highest sorting order.
        const SpriteRenderer& shown =
            *std::ranges::max(notes, {}, [](const auto& note) { return note->icon->sortingOrder; })->icon;
        constexpr float HalfNote = 0.5f;
        const Vec2 middle = shown.WorldBounds().Center();
        EXPECT_GE(play->mainCamera->WorldToScreen({middle.x, middle.y - HalfNote, 0}).y, 0);
    }
}

TEST_F(FieldLayoutTest, TheWordsOfASongAreBelowTheTargetsIfThereIsRoom)
{
    // The values are written into the setting as they are, so their order must stay 0, 1, 2.
    enum Height { Low, Medium, High };
    Start("storm-kite");
    const Ref<Label> words = play->mapData->GetObject().FindDeep("Words")->Find("Line/Text")->Get<Label>();
    // A long line is the hard case, both for the width and for the space beside the targets.
    words->SetText("(ganz leise) Verzeihung. War das dein Dach?");
    Play(1); // until the camera's first zoom is over
    for (const auto& [width, height] : {std::pair(540, 960), {810, 1080}, {1024, 768}, {1920, 1080}})
        for (const Height targets : {Medium, High, Low}) {
            SCOPED_TRACE(fmt::format("{} x {}, height {}", width, height, int(targets)));
            Screen::Fit(width, height);
            SettingController::TapAreaPositionSetting = targets;
            // The new setting has no effect on the running song until the position is calculated
            // again.
            play->RefreshTapAreaPosition();
            Play(0.1);
            constexpr float HalfTarget = 0.5f, HalfLine = 30;
            auto heightOf = [&](float place) { return play->mainCamera->WorldToScreen({0, place, 0}).y; };
            const float target = play->tTapAreaPosition.y;
            // Low targets leave no room below them, so the words must be above. In the other cases
            // they must fit between the targets and the lower edge of the window.
            if (targets == Low) {
                EXPECT_GT(Canvas::ScreenPoint(words->GetObject(), {0, -HalfLine}).y, heightOf(target + HalfTarget));
            } else {
                EXPECT_LT(Canvas::ScreenPoint(words->GetObject(), {0, HalfLine}).y, heightOf(target - HalfTarget));
                EXPECT_GT(Canvas::ScreenPoint(words->GetObject(), {0, -HalfLine}).y, 0);
            }
            // The rule is only for wide windows, so upright ones pass whatever the width of the
            // text is.
            EXPECT_TRUE(width < height || words->PreferredWidth() < words->GetTransform().Size().x)
                << "a wide window has room for one long line";
        }
    SettingController::TapAreaPositionSetting = Medium;
}

TEST_F(FieldLayoutTest, NotesDoNotCoverTheWordsOfASong)
{
    Start("storm-kite", Difficulty::hell, GameMode::FreePlayNoteUp);
    const int words = Canvas::Of(*play->mapData->GetObject().FindDeep("Words"))->sortingOrder;
    int highest = 0;
    for (int second = 0; second < 20; ++second) {
        Play(1);
        // Returning false keeps the search going, so that every note on the field is looked at.
        AnyNote(*play, [&highest](const BoxBase& note) {
            highest = std::max(highest, note.icon->sortingOrder);
            return false;
        });
    }
    EXPECT_GT(highest, 0) << "no notes were found";
    EXPECT_GT(words, highest);
}

TEST_F(FieldLayoutTest, TheSightOfAGunCoversNoWords)
{
    Start("storm-kite", Difficulty::normal, GameMode::FreePlayShottingGame);
    const Ref<Object> words = play->mapData->GetObject().FindDeep("Words")->Find("Line/Text");
    const Ref<SpriteRenderer> sight = FindFirst<GunController>()->gunSightTrans->GetInChildren<SpriteRenderer>();
    for (const auto& [width, height] : {std::pair(540, 960), {1024, 768}, {1920, 1080}}) {
        Screen::Fit(width, height);
        Play(0.5);
        constexpr float HalfLine = 30;
        // The lower edge of the line has to be above the top of the sight.
        EXPECT_GT(Canvas::ScreenPoint(*words, {0, -HalfLine}).y,
                  play->mainCamera->WorldToScreen({0, sight->WorldBounds().Top(), 0}).y)
            << width << " x " << height;
    }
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
    // Converts the banner's upper edge into a height in the world. Its share of the width times
    // the aspect is its share of the height, and the rest maps 0 to 1 onto the range from -size to
    // size. With a share of 0.15, an aspect of 0.5 and a size of 10, this gives (0.15 - 1) * 10 =
    // -8.5.
    const float banner = (2 * BannerArea::heightDevideWidth * play->mainCamera->Aspect() - 1) * play->mainCamera->size;
    // Half a box is taken off, because the lower edge of the target has to clear the banner, not
    // its middle.
    EXPECT_GE(low - GameConfig::DEFAULT_BOX_SIZE / 2, banner);
    EXPECT_LE(low, play->CalculateTapAreaPositionY());
    EndAds();
    BannerArea::heightDevideWidth = 0;
}

TEST_F(FieldLayoutTest, AHeldNoteStaysOnTheTapAreaWhileTheWindowChanges)
{
    // Each side has one note that is held for six seconds, so both are still held while the window
    // changes.
    UseNotes("[500,0,6000]", 120, "[500,1,6000]");
    Start("click");
    ComingPlay::ins->isBotPlay = true;
    auto held = [this] {
        int count = 0;
        // Adds 1 for a held note and then returns false because of the comma, so that all notes
        // are counted.
        AnyNote(*play, [&count](const BoxBase& note) { return count += note.IsBeingHeld(), false; });
        return count;
    };
    ASSERT_TRUE(Until([&held] { return held() == 2; }, 5));
    for (const auto& [width, height] : {std::pair(720, 960), {411, 960}, {540, 960}}) {
        Screen::Fit(width, height);
        // Each single frame after the change is checked, because a note that catches up one frame
        // late would be seen to jump.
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
    // Remembers the note that has reached the target, so that the same one can be watched
    // afterwards.
    auto hasArrived = [&held](BoxBase& note) { return note.DistanceBeyondTapArea() >= 0 && (held = &note, true); };
    ASSERT_TRUE(Until([&] { return AnyNote(*play, hasArrived); }, 8));
    auto playWithKeys = [] {
        for (int frame = 0; frame < 3; ++frame) {
            // Input gets the current height of the window each time, because the window changes
            // while the key is down.
            Input::Get().Update(Screen::Height(), 1);
            Frames(1);
        }
    };
    const int key = Input::KeyFromName(FindFirst<LaneKeys>()->keys[3]);
    // The key stays down until the end of the test, so only the change of the window could
    // interrupt the note.
    Input::Get().InjectKey(key, true);
    playWithKeys();
    ASSERT_TRUE(held->IsBeingHeld());
    for (const auto& [width, height] : {std::pair(900, 700), {400, 900}, {540, 960}}) {
        Screen::Fit(width, height);
        playWithKeys();
        EXPECT_TRUE(held->IsBeingHeld()) << width << " x " << height;
        // The calculated position and the place where the tap area is shown must agree after each
        // change.
        EXPECT_NEAR(play->tTapAreaPosition.y, play->tTapArea->transform.Position().y, 0.001f);
    }
    Input::Get().InjectKey(key, false);
    playWithKeys();
    EXPECT_EQ(play->missCount, 0);
}
