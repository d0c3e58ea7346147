/*
 * Checks the skill buttons of the play screen from tap to recharge. Target stands in for the
 * player's side: it writes down each call to play automatically or to heal, and counts the calls
 * that stop the automatic play. Show connects a skill to this target, creates a button from the
 * real template and runs two frames before the test goes on. Tests then click, press the space bar
 * or let time pass, and read the target's log and the button's display.
 */
#include "engine/base/BuildFolders.h"
#include "engine/scene/Resources.h"
#include "game/content/characters/AutoPlaySkill.h"
#include "game/content/characters/HealingSkill.h"
#include "game/content/characters/IncreaseCoinSkill.h"
#include "game/progress/skills/SkillContainerController.h"
#include "tests/engine/input/PressKey.h"
#include "tests/engine/object/Probe.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

class Target : public Component, public IAutoPlaySkillObject, public IHealthRefillable {
public:
    void Describe(Describer&);
    void AutoPlay() override { log += "auto "; }
    void StopAutoPlay() override { stops++; }
    void RefillHealth(int percent) override { log += std::to_string(percent) + "% "; }
    std::string log;
    int stops = 0;
};
DESCRIBE(Target) { BASES(IAutoPlaySkillObject, IHealthRefillable) }

class Skills : public WorldTest {
protected:
    Ref<SkillItemController> Show(AssetRef<BaseSkill> skill, bool canActivate)
    {
        Resources::SetFolder(ContentFolder());
        // Only skills that implement ISkill take a target; others are shown without one.
        if (auto active = std::dynamic_pointer_cast<ISkill>(skill))
            active->SetTargetObject(&target->GetObject());
        Ref<SkillItemController> item = Instantiate(Resources::Template("play/hud/Skill"))->Get<SkillItemController>();
        item->Show(skill, canActivate, {});
        Frames(2);
        return item;
    }
    // Counts 60 frames to the second, so Seconds(6) runs 360 frames.
    static void Seconds(double seconds) { Frames(int(seconds * 60)); }

    Ref<Target> target = CreateObject("Target")->Add<Target>();
};

} // namespace

TEST_F(Skills, CountDownThenRecharge)
{
    Ref<SkillItemController> item = Show(std::make_shared<AutoPlaySkill>(), true);
    item->OnClick();
    EXPECT_EQ(item->countDown->Text(), "5");
    Frames();
    // The remaining time is rounded down, so the very first frame already turns 5 into 4.
    EXPECT_EQ(item->countDown->Text(), "4");
    // A click while the skill is running must be ignored, so the log still holds one entry.
    item->OnClick();
    EXPECT_EQ(target->log, "auto ");
    EXPECT_EQ(target->stops, 0);
    Seconds(6);
    EXPECT_GT(target->stops, 0);
    EXPECT_FALSE(item->countDown->GetObject().IsActive());
    // The skill ran for 5 of the 6 seconds, so recharging has only just begun and the cover is
    // almost full.
    EXPECT_GT(item->imgRefill->fillAmount, 0.9f);
    Seconds(30);
    item->OnClick();
    EXPECT_EQ(target->log, "auto auto ");
}

TEST_F(Skills, APauseTakesNothingFromThem)
{
    Ref<SkillItemController> item = Show(std::make_shared<AutoPlaySkill>(), true);
    item->OnClick();
    item->isSongRunning = [] { return false; };
    Seconds(60); // as while the latency is measured: the song is paused, but the time of the scene goes on
    EXPECT_EQ(target->stops, 0);
    // An empty function counts as a running song. From here 4 seconds are too short for the skill
    // to end, and 6 are enough.
    item->isSongRunning = {};
    Seconds(4);
    EXPECT_EQ(target->stops, 0);
    Seconds(2);
    EXPECT_GT(target->stops, 0);
}

TEST_F(Skills, TheSpaceBarStartsTheFirstThatIsReady)
{
    const Ref<SkillItemController> first = Show(std::make_shared<AutoPlaySkill>(), true);
    Show(std::make_shared<HealingSkill>(), true);
    EXPECT_TRUE(first->keyName->IsActive());
    first->isSongRunning = [] { return false; };
    // The first skill's song is paused, so this press goes to the healing skill. The next one
    // starts the first skill, and the third finds nothing ready.
    PressKey(Key::Space);
    first->isSongRunning = {};
    PressKey(Key::Space);
    PressKey(Key::Space);
    EXPECT_EQ(target->log, "50% auto ");
    EXPECT_FALSE(first->keyName->IsActive()) << "the key does nothing until the skill has recharged";
}

TEST_F(Skills, HealAtOnceAndOutliveTheirPlay)
{
    auto skill = std::make_shared<HealingSkill>();
    Ref<SkillItemController> item = Show(skill, true);
    item->OnClick();
    EXPECT_EQ(target->log, "50% ");
    DestroyNow(&target->GetObject());
    // The skill still refers to a target that is gone. Nothing is compared afterwards: the test
    // passes if this call returns.
    skill->Activate();
}

TEST_F(Skills, CoinsNeedNoTap)
{
    Ref<SkillItemController> item = Show(std::make_shared<IncreaseCoinSkill>(), true);
    EXPECT_EQ(item->extraInfo->Text(), "x2");
    item->OnClick();
    Frames(3);
    EXPECT_EQ(item->imgRefill->fillAmount, 0);
}
