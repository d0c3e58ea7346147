/*
 * Checks when a loop trigger fires as the set of placed singers changes. The fixture builds one
 * manager and one trigger, whose handler counts its calls. The tests set the trigger's public
 * fields, pass a new line-up to the manager through one helper, and compare how often that single
 * change fired.
 */
#include "game/modes/loops/CharacterLoopTrigger.h"
#include "tests/engine/object/Probe.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

class LoopTriggers : public WorldTest {
protected:
    LoopTriggers()
    {
        manager = CreateObject("Manager")->Add<CharacterLoopTriggerManager>();
        trigger = CreateObject("Trigger")->Add<CharacterLoopTrigger>();
        trigger->OnTrigger.Add([this] { ++fired; });
    }
    Ref<LoopCharacter> Singer(const char* name, std::vector<std::string> tags = {})
    {
        Ref<LoopCharacter> singer = CreateObject(name)->Add<LoopCharacter>();
        singer->tags = std::move(tags);
        singer->Init();
        return singer;
    }
    // Singers and places run in parallel, so the first place belongs to the first singer. The
    // count starts again at zero, so the result covers this one change and not the earlier ones.
    int Fired(std::vector<Ref<LoopCharacter>> singers, std::vector<int> places, bool added = true)
    {
        fired = 0;
        manager->SetLoopCharacters(std::move(singers), std::move(places), added);
        return fired;
    }

    Ref<CharacterLoopTriggerManager> manager;
    Ref<CharacterLoopTrigger> trigger;
    int fired = 0;
};

} // namespace

TEST_F(LoopTriggers, FireForNamesThatAreThereTogether)
{
    const auto a = Singer("A"), b = Singer("B"), c = Singer("C");
    EXPECT_EQ(Fired({a, b}, {0, 1}), 0) << "must not fire without names";
    trigger->tags = {"A", "B"};
    EXPECT_EQ(Fired({a}, {0}), 0);
    EXPECT_EQ(Fired({a, b}, {0, 1}), 1);
    EXPECT_EQ(Fired({a, b, c}, {0, 1, 2}), 1) << "must fire again at each change";
    EXPECT_EQ(Fired({b, c}, {1, 2}, false), 0);
    EXPECT_EQ(Fired({}, {}, false), 0);
}

TEST_F(LoopTriggers, FireForTheDistanceOfAPair)
{
    const auto low = Singer("A", {"low"}), high = Singer("B", {"high"}), both = Singer("C", {"low", "high"});
    trigger->tag1 = "low";
    EXPECT_EQ(Fired({low, high}, {2, 3}), 0) << "must not fire with one tag only";
    trigger->tag2 = "high";
    trigger->indexRange = 1;
    // With range 1 and offset -1, low at 2 and high at 3 fire twice, but swapped they fire once:
    // the order of the pair counts, not just the gap.
    trigger->indexOffset = -1;
    EXPECT_EQ(Fired({low, high}, {2, 3}), 2);
    EXPECT_EQ(Fired({low, high}, {3, 2}), 1);
    EXPECT_EQ(Fired({low, high}, {0, 5}), 0);
    EXPECT_EQ(Fired({low}, {0}), 0);
    trigger->indexRange = trigger->indexOffset = 0;
    EXPECT_EQ(Fired({both}, {4}), 2) << "a singer with both tags must count as a pair";
}

TEST_F(LoopTriggers, FireAfterSoManyCameOrWent)
{
    trigger->characterAddCount = 3;
    trigger->characterRemoveCount = 2;
    std::string log;
    for (bool added : {true, true, false, true, true, false, true, true})
        log += std::to_string(Fired({}, {}, added));
    // The third addition is the fourth call, the second removal the sixth and the next third
    // addition the eighth. Additions and removals are therefore counted apart, and each count
    // starts over after firing.
    EXPECT_EQ(log, "00010101");
    trigger->GetObject().SetActive(false);
    // Five additions are more than the three that fire an active trigger.
    for (int i = 0; i < 5; ++i)
        EXPECT_EQ(Fired({}, {}), 0) << "an inactive trigger must not fire";
}
