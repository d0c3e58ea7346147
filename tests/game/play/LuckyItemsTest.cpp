/*
 * Plays a song and checks the stars that fall or are brought during it: when they can be caught,
 * what they give and where they stay. Begin starts the play and finds the manager, which the other
 * helpers use, so it must come first in each test. Fall makes a star drop, Catch touches its
 * centre, and Kind picks the controller behind a type. The tests then move the time on and compare
 * the star's place and the play's health and score boost.
 */
#include "engine/object/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "game/play/hud/GameUI.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/judging/Touching.h"
#include "game/play/lucky/DuzorAvozBoostItem.h"
#include "game/play/lucky/LuckyItemManager.h"
#include "game/play/stage/OnTapSprite.h"
#include "game/progress/skills/SkillContainerController.h"
#include "tests/game/play/SongPlay.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

class LuckyStars : public SongPlay {
protected:
    void Begin(GameMode mode = GameMode::FreePlay)
    {
        Start("click", Difficulty::normal, mode);
        manager = FindFirst<LuckyItemManager>();
        // Two seconds for each kind, so that playing 2.2 seconds outlasts a star's effect.
        for (const Ref<LuckyItemController>& kind : manager->luckyItemsController)
            kind->itemInfo->timeActivating = 2;
    }
    LuckyItemController& Kind(LuckyItemType type)
    {
        // The place in the list decides the kind: 0 for DuzorAvoz, 1 for any other type.
        return *manager->luckyItemsController[type == LuckyItemType::DuzorAvoz ? 0 : 1];
    }
    LuckyItem& Fall()
    {
        Kind(LuckyItemType::DuzorAvoz).GenerateItem();
        Frames(2);
        return *Kind(LuckyItemType::DuzorAvoz).allLuckyItems.back();
    }
    bool Catch(const LuckyItem& star)
    {
        const Vec3 place = star.GetTransform().Position();
        return manager->HandleTouch(place.x, place.y, 0, false);
    }

    Ref<LuckyItemManager> manager;
};

} // namespace

TEST_F(LuckyStars, ProtectForTheirTimeAndComeBackAtFullSize)
{
    Begin();
    LuckyItem& star = Fall();
    const float height = star.GetTransform().Position().y;
    Frames(5);
    EXPECT_LT(star.GetTransform().Position().y, height);
    EXPECT_EQ(manager->GetScoreBoost(), 1);
    ASSERT_TRUE(Catch(star));
    EXPECT_FALSE(Catch(star)) << "a star can be caught only once";
    EXPECT_EQ(manager->GetScoreBoost(), 1.5f);
    const float health = play->healthBar->currentHealth;
    play->DecreaseHP(5, 0);
    EXPECT_EQ(play->healthBar->currentHealth, health);

    Play(2.2);
    EXPECT_EQ(manager->GetScoreBoost(), 1);
    EXPECT_FALSE(manager->IsNotLoseHpWhenMissNote());
    LuckyItem& second = Fall();
    // A spent star is used again instead of a new one, so whatever catching did to its size must
    // be undone: the scale is back at 1.
    EXPECT_EQ(&second, &star);
    EXPECT_EQ(second.GetTransform().LocalScale().x, 1);
}

TEST_F(LuckyStars, WaitWhileTheNotesStand)
{
    Begin();
    const LuckyItem& star = Fall();
    play->PauseGame();
    const float height = star.GetTransform().Position().y;
    play->ResumeGame();
    EXPECT_TRUE(Until([&] { return play->isPlaying(); }, 5));
    // The star must hold still until the play runs again, not just until ResumeGame returns. Five
    // frames later it has fallen on.
    EXPECT_NEAR(star.GetTransform().Position().y, height, 0.5f);
    Frames(5);
    EXPECT_LT(star.GetTransform().Position().y, height - 0.5f);
    play->gameUI->StartAnimation();
    EXPECT_FALSE(star.GetObject().IsActiveInTree()) << "a star would cover the animation of the stage";
}

TEST_F(LuckyStars, AreSeenLongEnoughToBeCaughtWhereverTheTargetsLie)
{
    for (GameMode mode : {GameMode::FreePlay, GameMode::FreePlayNoteUp, GameMode::FreePlayLandscape,
                          GameMode::FreePlayNoteUpLandscape}) {
        Begin(mode);
        Play(2); // the targets have arrived
        const LuckyItem& star = Fall();
        const float line = play->GetPerfectAreaPosition(play->isNoteDownToUp).y;
        auto hasFallenTo = [&](float height) {
            return Until([&] { return star.GetTransform().Position().y < height; }, 10);
        };
        // The star comes into view when it is lower than the camera's size, which is half the
        // height of the view. It is then followed until it is offsetTouchY below the line of the
        // targets. Targets near the top edge leave the shortest way, and even that must take more
        // than 0.7 seconds.
        ASSERT_TRUE(hasFallenTo(play->mainCamera->size));
        const double seen = Time::Now();
        ASSERT_TRUE(hasFallenTo(line - star.offsetTouchY));
        EXPECT_GT(Time::Now() - seen, 0.7) << NameOf(mode);
    }
}

TEST_F(LuckyStars, OfTwoTheLowerOneIsCaught)
{
    Begin();
    LuckyItem& first = Fall();
    LuckyItem& other = Fall();
    first.GetTransform().SetPosition({0, 0, 0});
    other.GetTransform().SetPosition({0, 0.5f, 0});
    // The touch is 0.2 away from the lower star and 0.3 from the other, and one touch may catch
    // just one of them.
    EXPECT_TRUE(manager->HandleTouch(0, 0.2f, 0, false));
    EXPECT_TRUE(first.IsActivating());
    EXPECT_FALSE(other.IsActivating());
}

TEST_F(LuckyStars, FallMoreOftenWhenHealthIsLow)
{
    Begin();
    auto& stars = static_cast<DuzorAvozItemController&>(Kind(LuckyItemType::DuzorAvoz));
    play->healthBar->currentHealth = play->healthBar->MAX_HEALTH;
    EXPECT_EQ(stars.GetProbabilityActive(), 2);
    play->healthBar->currentHealth = play->healthBar->MAX_HEALTH * 0.6f;
    EXPECT_EQ(stars.GetProbabilityActive(), 5);
    play->healthBar->currentHealth = 1;
    EXPECT_EQ(stars.GetProbabilityActive(), 10);
    stars.itemInfo->numberItemMax = 0;
    // Health is still 1, so this raised chance is the one that counts. The refusal therefore comes
    // from the maximum of 0, not from bad luck.
    stars.probability_hp3 = 100;
    EXPECT_FALSE(stars.CanGenerateItem());
}

TEST_F(LuckyStars, ABroughtOneWaitsForItsTap)
{
    Begin();
    manager->GenerateLuckyItem(LuckyItemType::DuzorAvozItemBoost);
    // Far longer than the two seconds of an effect: a brought star doesn't use up its time before
    // the tap.
    Play(7);
    LuckyItem& star = *Kind(LuckyItemType::DuzorAvozItemBoost).allLuckyItems.at(0);
    EXPECT_TRUE(star.isStarted);
    star.Get<OnTapSprite>()->PressSprite();
    EXPECT_TRUE(star.IsActivating());
    EXPECT_TRUE(play->touching.preventTouchDownColliders.empty())
        << "the same press must also reach a note beside the star";
    EXPECT_EQ(manager->GetScoreBoost(), 1.5f);
    Play(2.2);
    EXPECT_FALSE(star.GetObject().IsActive());
}

TEST_F(LuckyStars, StayAtTheHealthBarInAWindowOfAnotherShape)
{
    Screen::Fit(540, 960);
    Begin();
    const LuckyItem& caught = Fall();
    ASSERT_TRUE(Catch(caught));
    auto bring = [&] {
        manager->GenerateLuckyItem(LuckyItemType::DuzorAvozItemBoost);
        // A fresh star shows where stars wait at the health bar now, which gives the place to
        // compare the others with.
        return Kind(LuckyItemType::DuzorAvozItemBoost).allLuckyItems.back()->GetTransform().Position();
    };
    const Vec3 before = bring();
    Play(1); // the caught star is flying to the health bar
    Screen::Fit(960, 960);
    Frames(2);
    // This refers to the star itself, not to its entry in the list, so it stays valid when bring
    // adds another entry.
    const LuckyItem& waiting = *Kind(LuckyItemType::DuzorAvozItemBoost).allLuckyItems.at(0);
    const Vec3 place = bring();
    EXPECT_GT(Vec2(place.x - before.x, place.y - before.y).Length(), 0.5f)
        << "the health bar must have moved, or this test shows nothing";
    for (const LuckyItem* star : {&waiting, &caught}) {
        EXPECT_NEAR(star->GetTransform().Position().x, place.x, 0.01f);
        EXPECT_NEAR(star->GetTransform().Position().y, place.y, 0.01f);
    }
    Screen::Fit(540, 960);
}

/// The health bar stands at the top or at the bottom, depending on the mode.
TEST_F(LuckyStars, WaitWithinTheScreenBesideSkillsAndFingersInEachMode)
{
    for (GameMode mode : {GameMode::FreePlay, GameMode::FreePlayNoteUp, GameMode::FreePlayLandscape,
                          GameMode::FreePlayNoteUpLandscape}) {
        Begin(mode);
        manager->GenerateLuckyItem(LuckyItemType::DuzorAvozItemBoost);
        const LuckyItem& star = *Kind(LuckyItemType::DuzorAvozItemBoost).allLuckyItems.at(0);
        constexpr float HalfStar = 0.4f, TapArea = 0.75f;
        const Vec3 place = star.GetTransform().Position();
        EXPECT_LT(std::abs(place.y), play->mainCamera->size - HalfStar) << NameOf(mode);
        const Vec3 hand = static_cast<const DuzorAvozBoostItem&>(star).iconHand->GetTransform().Position();
        // A star waits at the heart plus barOffset, so taking the offset away gives the heart.
        const Vec3 heart = place - Vec3{manager->barOffset.x, manager->barOffset.y, 0};
        EXPECT_GT(std::hypot(hand.x - heart.x, hand.y - heart.y), HalfStar)
            << "the hand covers the heart in " << NameOf(mode);
        const Object& skills = play->skillContainer->GetObject();
        // The corner where the rectangle of the skills begins is taken to the screen and from
        // there to the world, so that it can be compared with the star's place.
        const Vec3 nearest = play->mainCamera->ScreenToWorld(
            Canvas::ScreenPoint(skills, {skills.transform.LocalRect().x, skills.transform.LocalRect().y}));
        EXPECT_LT(place.x + TapArea, nearest.x) << NameOf(mode);
        constexpr float FingersLie = -3;
        // Fingers are taken to rest in each lane at the height -3, so the star's collider must
        // cover none of these points.
        for (const Ref<Object>& lane : play->defaulBoxPos)
            EXPECT_FALSE(star.Get<BoxCollider2D>()->WorldBounds().Contains({lane->transform.Position().x, FingersLie}))
                << "the star would take the press from a note in " << NameOf(mode);
    }
}
