// Tests the music battle: phases follow the loops, the fastest singer attacks first, and a side without singers loses.
#include "engine/base/BuildFolders.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scenes.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "game/modes/battle/MusicBattleGameController.h"
#include "game/sound/AudioManager2.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/engine/object/Probe.h"

using namespace engine;
using namespace rvx;
using namespace ::test;

namespace {

class MusicBattle : public WorldTest {
protected:
    // The battle's static instance is read only after the scene was loaded and two frames have
    // run. Stepped mode comes before the load, so the tests decide how many frames the battle
    // gets.
    MusicBattle()
    {
        Resources::SetFolder(ContentFolder());
        World::Get().SetStepped(true);
        LoadScene("MusicBattle");
        Frames(2);
        battle = MusicBattleGameController::instance;
        clock = battle->battleMusicLoopController;
    }
    // Switches to a scene whose builder does nothing and runs two frames while stepping is still
    // on, so the next test does not start inside this battle.
    ~MusicBattle() override
    {
        World::Get().SwitchScene("Next", [] {});
        Frames(2);
        World::Get().SetStepped(false);
    }

    // Counts 60 frames to a second. Adding 0.5 rounds to the nearest frame, so 4.7 seconds are 282
    // frames even if the product falls just short of it.
    void Play(double seconds) { Frames(int(seconds * 60 + 0.5)); }
    // Stops at the first frame in which the loop is reached, and does nothing if it already was.
    // The clock must be running, as no frame limit ends the wait.
    void PlayToLoop(int loop)
    {
        while (clock->loopIndex < loop)
            Frames();
    }
    struct Stats {
        int hp, attack, defense, speed;
    };
    // Uses the same singer for either side, so only the stats tell the fighters apart. They are
    // written after SetCharacter, because they belong to the singer that is then in the slot.
    void Place(Ref<BattleCharacterSlot> slot, Stats stats)
    {
        slot->SetCharacter(battle->listPlayerCharacters.front());
        MusicBattleCharacter& placed = *slot->character->musicBattleCharacter;
        placed.maxHp = placed.hp = stats.hp;
        placed.attack = stats.attack;
        placed.defense = stats.defense;
        placed.speed = stats.speed;
    }
    // Clears the slots so that the Place calls that follow decide who fights.
    void Empty()
    {
        battle->EachSlot([](BattleCharacterSlot& slot) { slot.DestroyCharacter(); });
    }

    TestFolder folder;
    Ref<MusicBattleGameController> battle;
    Ref<MusicBattleController> clock;
    int beats = 0;
};

} // namespace

TEST_F(MusicBattle, ABroadWindowShowsAllHeads)
{
    constexpr float Tallest = 1.9f;
    Screen::Fit(720, 960);
    // Loads the scene again so that it starts in the broad window. The fixture's battle belongs to
    // the earlier load, hence the static instance below.
    LoadScene("MusicBattle");
    Frames(2);
    MusicBattleGameController::instance->EachSlot([](BattleCharacterSlot& slot) {
        // A head is taken to be at most 1.9 units above its slot, and must stay within the
        // window's height of 960.
        const Vec3 head = slot.GetTransform().Position() + Vec3{0, Tallest, 0};
        EXPECT_LT(Camera::Main()->WorldToScreen(head).y, 960) << slot.Name();
    });
    Screen::Fit(540, 960);
}

TEST_F(MusicBattle, TheSidesStayInSightWhenTheWindowChanges)
{
    const float before = Camera::Main()->size;
    // The width of 540 comes last because the camera size compared at the end belongs to it.
    for (const int width : {411, 720, 540}) {
        Screen::Fit(width, 960);
        Frames(1);
        battle->EachSlot([width](BattleCharacterSlot& slot) {
            const float x = Camera::Main()->WorldToScreen(slot.GetTransform().Position()).x;
            // Keeps a tenth of the width free at both edges: at 411, x must lie between 41.1 and
            // 369.9.
            EXPECT_TRUE(x > 0.1f * float(width) && x < 0.9f * float(width))
                << slot.Name() << " must be visible at width " << width;
        });
    }
    EXPECT_EQ(Camera::Main()->size, before);
}

TEST_F(MusicBattle, AWideWindowIsFilledAndAnUprightOneStaysAsItIs)
{
    auto places = [this] {
        std::vector<float> found;
        battle->EachSlot([&](BattleCharacterSlot& slot) { found.push_back(slot.GetTransform().Position().x); });
        return found;
    };
    const std::vector<float> upright = places();
    PlayToLoop(2);
    Play(0.6); // a singer attacks
    Screen::SetOrientation(ScreenOrientation::Portrait);
    Screen::Fit(1707, 960);
    Play(4);
    const std::vector<float> wide = places();
    // The projected point is relative to the screen's area, so the area's left edge is added
    // before comparing with the whole window. The leftmost slot must lie within the first fifth,
    // below 341.4.
    const float left = Camera::Main()->WorldToScreen({std::ranges::min(wide), 0}).x + Screen::Area().x;
    EXPECT_LT(left, 0.2f * 1707);
    Screen::Fit(540, 960);
    Play(4.8);
    // Compares exactly, so going wide and back, even after an attack, must not leave the slots
    // slightly displaced.
    EXPECT_EQ(places(), upright);
    Screen::SetOrientation(ScreenOrientation::AutoRotation);
}

TEST_F(MusicBattle, PhasesAndLayersBeginWithTheLoops)
{
    clock->onBeat.Add(battle, [this] { ++beats; });
    // Loops count from 1: the odd ones here prepare and the even one attacks.
    EXPECT_EQ(clock->loopIndex, 1);
    EXPECT_EQ(battle->gameState, BattleState::PREPARING);
    Play(4.7);
    EXPECT_EQ(clock->loopIndex, 1);
    // About eight beats in 4.7 seconds means one roughly every 0.6 seconds; the tolerance allows
    // for a beat at either end.
    EXPECT_NEAR(beats, 8, 1);
    PlayToLoop(2);
    EXPECT_EQ(battle->gameState, BattleState::ATTACKING);
    Frames();
    battle->EachSlot([&](BattleCharacterSlot& slot) {
        // A failed ASSERT_TRUE leaves only this lambda, so the missing singer is not read below
        // and the remaining slots are still checked.
        ASSERT_TRUE(slot.character) << "places that the player left empty must be filled";
        EXPECT_EQ(slot.character->musicLoop->musicLoops.size(), 2u);
    });
    const BattleCharacterSlot& enemy = *battle->listEnemyCharacterSlots.front();
    for (const Ref<BattleCharacterSlot>& slot : battle->listEnemyCharacterSlots) {
        EXPECT_TRUE(slot->audioSource->IsPlaying());
        // Layers of one loop have to run in step, so their times must be equal and not just close.
        EXPECT_EQ(slot->audioSource->Time(), enemy.audioSource->Time());
    }
    PlayToLoop(3);
    EXPECT_EQ(battle->gameState, BattleState::PREPARING);
}

TEST_F(MusicBattle, WaitsWhileThePlayerIsAwayAndKeepsRewardsWaiting)
{
    PlayToLoop(2);
    Play(1);
    EXPECT_TRUE(IsPlayUnderWay());
    const AudioSource& crowd = *clock->audioSources.back();
    World::Get().NotifyPaused(true);
    const float elapsed = clock->loopElapsed;
    Play(20);
    // The tolerance is little more than one frame of 1/60 second, so 20 seconds away must not move
    // the clock.
    EXPECT_NEAR(clock->loopElapsed, elapsed, 0.02f);
    EXPECT_FALSE(crowd.IsPlaying());
    World::Get().NotifyPaused(false);
    Play(1);
    EXPECT_EQ(clock->loopIndex, 2);
    EXPECT_NEAR(clock->loopElapsed, elapsed + 1, 0.05f);
    EXPECT_TRUE(crowd.IsPlaying());
    battle->EndBattle(false);
    EXPECT_FALSE(IsPlayUnderWay());
}

TEST_F(MusicBattle, TheMenusMusicEnds)
{
    AudioManager2::Instance().PlayBGMusicTemp(Resources::Load<AudioClip>("loops/pip0"), false);
    // The fixture's own load came before this music started, so only a second load can show that
    // the battle ends it.
    LoadScene("MusicBattle");
    Frames(2);
    EXPECT_FALSE(AudioManager2::Instance().IsPlayingBGM());
}

TEST_F(MusicBattle, ACardIsPlayedOnceIntoTheNextEmptyPlace)
{
    const Ref<MusicBattleCharacterDeckUI> card = battle->listCharacterDeckUI[1];
    const int left = battle->numPlayerCharacterAvailable;
    card->OnClick();
    // The second click must change nothing: one placement is spent, the first slot is filled and
    // the selection moves on by one slot.
    card->OnClick();
    EXPECT_EQ(battle->numPlayerCharacterAvailable, left - 1);
    EXPECT_TRUE(battle->listPlayerCharacterSlots[0]->character);
    EXPECT_EQ(battle->currentSlotSelected, battle->listPlayerCharacterSlots[1]);
    EXPECT_TRUE(card->isUsed);

    // Sets the phase by hand to show that cards are only accepted while preparing.
    battle->gameState = BattleState::ATTACKING;
    battle->listCharacterDeckUI[2]->OnClick();
    EXPECT_FALSE(battle->listCharacterDeckUI[2]->isUsed);
}

TEST_F(MusicBattle, NothingIsMarkedOnceAllPlacesAreTaken)
{
    const auto& places = battle->listPlayerCharacterSlots;
    for (size_t i = 0; i < places.size(); ++i) {
        // Checked before each click, while at least one place is still empty. The loop needs as
        // many cards as there are places.
        EXPECT_TRUE(battle->iconHand->IsActive()) << "place " << i;
        battle->listCharacterDeckUI[i]->OnClick();
    }
    EXPECT_FALSE(battle->iconHand->IsActive());
    // A freed place alone is not what is tested; the mark has to be back once the next preparation
    // has begun.
    places[0]->DestroyCharacter();
    battle->StartPreparePhase();
    EXPECT_TRUE(battle->iconHand->IsActive());
}

TEST_F(MusicBattle, TheFastestStrikesFirstAndTheFallenNoMore)
{
    Empty();
    const auto& mine = battle->listPlayerCharacterSlots;
    const auto& theirs = battle->listEnemyCharacterSlots;
    Place(mine[0], {5, 5, 1, 1});
    Place(mine[1], {9, 9, 1, 2});
    Place(theirs[0], {9, 6, 4, 2});
    Place(theirs[1], {5, 9, 1, 1}); // is defeated before its turn
    // Damage is attack minus defense: 9 - 1 = 8 takes 5 health to -3, and 6 - 1 = 5 takes 5 to 0.
    // The plan carries this health along, so both singers brought to zero or below lose their
    // turns and two attacks remain of four singers. Either attacker had another target that would
    // have survived with 4.
    const auto attacks = battle->PlanAttacks();
    const std::tuple<Ref<BattleCharacterSlot>, Ref<BattleCharacterSlot>, int, int> expected[] = {
        {mine[1], theirs[1], 8, -3}, // as fast as the next singer, but the player's side goes first
        {theirs[0], mine[0], 5, 0}};
    ASSERT_EQ(attacks.size(), std::size(expected));
    for (size_t i = 0; i < std::size(expected); ++i) {
        SCOPED_TRACE(i);
        const auto& [attacker, target, damage, hp] = expected[i];
        EXPECT_EQ(attacks[i].attacker, attacker);
        EXPECT_EQ(attacks[i].target, target);
        EXPECT_EQ(attacks[i].damage, damage);
        EXPECT_EQ(attacks[i].targetHp, hp);
    }
}

TEST_F(MusicBattle, WhoeverComesAfterThePlanIsLeftAlone)
{
    Empty();
    const Ref<BattleCharacterSlot> mine = battle->listPlayerCharacterSlots[0],
                                   enemy = battle->listEnemyCharacterSlots[0];
    Place(mine, {9, 9, 1, 2});
    Place(enemy, {5, 9, 1, 1});
    Start(battle, battle->PlayAttacks(battle->PlanAttacks()));
    Play(0.3);
    // The planned blow deals 9 - 1 = 8, enough for the newcomer's 7 health as well. It can only
    // survive if the blow is not passed on to whoever now holds the slot.
    Place(enemy, {7, 9, 1, 1});
    Play(1);
    EXPECT_TRUE(enemy->HasLiving());
}

TEST_F(MusicBattle, AnObjectOfTheSceneIsMovedAndHidden)
{
    const Ref<BattleCharacterSlot> first = battle->listPlayerCharacterSlots[0],
                                   second = battle->listPlayerCharacterSlots[1];
    const Ref<LoopCharacter> guest = Instantiate(battle->listPlayerCharacters.front(), CreateObject("Guests"));
    // Zero health shows that SetCharacter itself restores it.
    guest->musicBattleCharacter->hp = 0;
    first->SetCharacter(guest);
    EXPECT_EQ(first->character, guest);
    EXPECT_TRUE(first->HasLiving()) << "must start with full health";
    second->SetCharacter(guest);
    EXPECT_NE(second->character, guest) << "a singer that already has a place must be copied";
    first->DestroyCharacter();
    // The slot must not destroy a singer it took over from the scene, only deactivate it.
    EXPECT_TRUE(guest);
    EXPECT_FALSE(guest->GetObject().IsActive());
}

TEST_F(MusicBattle, EndsOnceAndForBothOutAsALoss)
{
    // The two numbers are the placements each side still has. An empty side with placements left
    // is not beaten yet, and a count of -1 is treated like none left.
    struct Case {
        const char* name;
        bool isMineThere, isTheirsThere;
        int mineLeft, theirsLeft;
        bool isOver, isWon;
    };
    constexpr Case cases[] = {{"placements are left", false, true, 3, 0, false, false},
                              {"won", true, false, 0, 0, true, true},
                              {"both are out", false, false, -1, 0, true, false}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        Empty();
        if (c.isMineThere)
            Place(battle->listPlayerCharacterSlots[0], {5, 5, 1, 1});
        if (c.isTheirsThere)
            Place(battle->listEnemyCharacterSlots[0], {5, 5, 1, 1});
        battle->numPlayerCharacterAvailable = c.mineLeft;
        battle->numEnemyCharacterAvailable = c.theirsLeft;
        // The case before may have ended the battle and opened a panel, so phase and panels are
        // reset before the check.
        battle->gameState = BattleState::ATTACKING;
        for (const Ref<Object>& panel : {battle->gameUI->winPopup, battle->gameUI->losePopup})
            panel->SetActive(false);
        battle->CheckBattleOver();
        EXPECT_EQ(battle->gameState == BattleState::GAME_OVER, c.isOver);
        EXPECT_EQ(battle->gameUI->winPopup->IsActive(), c.isOver && c.isWon);
        EXPECT_EQ(battle->gameUI->losePopup->IsActive(), c.isOver && !c.isWon);
    }
    const int loop = clock->loopIndex;
    // The last case ended the battle, so the clock must no longer move on to another loop.
    Play(10);
    EXPECT_EQ(clock->loopIndex, loop);
}

TEST_F(MusicBattle, AnEmptyPoolPlaysOn)
{
    battle->playerData.listCharacters.clear();
    battle->enemyData.listCharacters.clear();
    // With both pools empty and the cards spent, nothing is left to fill the slots from.
    for (const Ref<MusicBattleCharacterDeckUI>& card : battle->listCharacterDeckUI) {
        card->isUsed = true;
        card->character = nullptr;
    }
    Empty();
    // Passes through two attack phases and the preparation between them, all without singers.
    PlayToLoop(4);
    EXPECT_FALSE(battle->listPlayerCharacterSlots[0]->character);
    battle->listCharacterDeckUI[0]->OnClick();
    EXPECT_EQ(battle->gameState, BattleState::ATTACKING);
}

TEST_F(MusicBattle, ASingersStepsKeepToItsMusicsPace)
{
    const Ref<LoopCharacter> singer = Instantiate(battle->listPlayerCharacters.front());
    singer->animationDatas = {{"Sing0", 0}, {"Sing1", 1.2f}, {"Sing2", 2.4f}};
    singer->animationDatas2 = {{"Sing3", 0}};
    // Speed 2 halves the start times 0, 1.2 and 2.4 to 0, 0.6 and 1.2 seconds. Each round below
    // lasts 0.6 seconds and looks 0.1 seconds in, at 0.1, 0.7 and 1.3, just after a pose has
    // changed.
    singer->SetAnimationSpeed(2);
    singer->PlayAnimationLoop(1);
    for (const char* pose : {"Sing0", "Sing1", "Sing2"}) {
        Play(0.1);
        EXPECT_EQ(singer->curAnim, pose);
        Play(0.5);
    }
    // Loop 2 takes its poses from the second list, and the first one has to show at once, without
    // a frame in between.
    singer->PlayAnimationLoop(2);
    EXPECT_EQ(singer->curAnim, "Sing3");
}
