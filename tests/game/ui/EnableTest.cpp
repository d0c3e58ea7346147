/*
 * Builds small objects from lines of template text and checks whether their conditions switch them
 * on or off. A condition answers a yes or no question from the configuration, the stored settings,
 * the game mode or the screen. Managers apply such answers when they are shown, and controllers
 * apply a value whenever the remote configuration is loaded. The tests change global configuration
 * values first, because the objects read them when they are made.
 */
#include "engine/base/Settings.h"
#include "game/data/ConfigOverrides.h"
#include "game/data/GameConfig.h"
#include "game/data/RemoteConfig.h"
#include "game/ui/enable/ObjectEnableController.h"
#include "game/ui/enable/ObjectEnableManager.h"
#include "tests/engine/scene/Parts.h"
#include "tests/game/ui/UiTest.h"

using namespace engine;
using namespace rvx;
using namespace test;

class EnableTest : public UiTest {
protected:
    // Wraps the lines in a template named A and returns an instance of it. Lines have to be
    // indented by four spaces to belong to the object, and several can be joined by line breaks.
    // The package lasts only for this call, but the object stays.
    Ref<Object> Make(const char* line)
    {
        Package package = MakePackage({{"A.template", std::string("A\n") + line}});
        return Instantiate(package.Template("A"));
    }
};

TEST_F(EnableTest, ConditionsAnswer)
{
    // A value counts as switched on if it is above 0, so 2 serves as well as 1.
    GameConfig::PP_RANKING_ENABLE = 2;
    GameConfig::SONG_MUSIC_PREVIEW_ENABLE = 0;
    StoredSettings().SetText("theme", "dark");
    struct Case {
        const char* line;
        bool isEnabled;
    };
    // The defaults matter here: without a list of modes or orientations the answer is no. A list
    // of configuration values that is empty gives yes when all must hold, but no with OR, where at
    // least one must. The name "none" doesn't spoil a list. Stored texts are compared by case, and
    // a key that was never stored meets a condition without a value.
    for (Case c :
         {Case{"+ObjectEnableByGameModeCondition gameModes=[FreePlay Food]", true},
          Case{"+ObjectEnableByGameModeCondition gameModes=[FreePlay Food]  notInMode=yes", false},
          Case{"+ObjectEnableByGameModeCondition", false},
          Case{"+ObjectEnableByScreenOrientation screenOrientationAvaiables=[Portrait]", true},
          Case{"+ObjectEnableByScreenOrientation", false}, Case{"+ObjectEnableByEngineVersionCondition", true},
          Case{"+ObjectEnableByEngineVersionCondition maxVersion=1", false},
          Case{"+ObjectEnableByMultiGameConfig", true}, Case{"+ObjectEnableByMultiGameConfig conditionMode=OR", false},
          Case{"+ObjectEnableByMultiGameConfig gameConfigVariableName=[none PP_RANKING_ENABLE]", true},
          Case{"+ObjectEnableByMultiGameConfig gameConfigVariableName=[PP_RANKING_ENABLE SONG_MUSIC_PREVIEW_ENABLE]",
               false},
          Case{"+ObjectEnableByMultiGameConfig conditionMode=OR gameConfigVariableName=[SONG_MUSIC_PREVIEW_ENABLE "
               "PP_RANKING_ENABLE]",
               true},
          Case{"+ObjectEnableByPlayerPref key=theme value=dark", true},
          Case{"+ObjectEnableByPlayerPref key=theme value=Dark", false},
          Case{"+ObjectEnableByPlayerPref key=unknown", true}}) {
        Ref<Object> object = Make((std::string("    ") + c.line).c_str());
        // Asks through the common base class, as a manager does that doesn't know the kind of its
        // conditions.
        EXPECT_EQ(object->Get<BaseObjectEnableCondition>()->IsEnabled(), c.isEnabled) << c.line;
    }
}

TEST_F(EnableTest, ManagersDecideWheneverTheyAreShown)
{
    // The dot names the object itself, so condition and manager share it. The key isn't stored
    // yet, and the object is already hidden when it is returned.
    Ref<Object> at =
        Make("    +ObjectEnableByPlayerPref key=met value=yes\n    +ObjectEnableManager objectEnables=[.]");
    EXPECT_FALSE(at->IsActive());
    // Now the condition holds, but the object comes back only by being shown, and this time the
    // manager lets it stay.
    at->Get<ObjectEnableByPlayerPref>()->SetEnable(true);
    at->SetActive(true);
    EXPECT_TRUE(at->IsActive());

    // With a list of objects the manager switches those instead of its own. The delay of 0.5 s
    // lies between the two checks, at 0.4 s and 0.6 s.
    Ref<Object> later = Make("    +ObjectEnableByPlayerPref key=met value=no\n"
                             "    +ObjectEnableManager objectEnables=[.]  listObject=[Door]  delay=0.5\n    Door");
    Seconds(0.4);
    EXPECT_TRUE(later->Find("Door")->IsActive());
    Seconds(0.2);
    EXPECT_FALSE(later->Find("Door")->IsActive());
}

TEST_F(EnableTest, FeaturesFollowTheirRemoteSwitch)
{
    Ref<RemoteConfig> remote = CreateObject("RemoteConfig")->Add<RemoteConfig>();
    // Replaces the value first and then reports a load, because the objects look at it only on
    // that report.
    auto set = [&](const char* value) {
        EXPECT_TRUE(OverrideConfig("FOOD_MODE", value));
        remote->onRemoteConfigLoad();
    };
    GameConfig::PP_RANKING_ENABLE = 0;
    Ref<Object> food = Make("    +ObjectEnableController  name=FOOD_MODE  defaultVariableName=PP_RANKING_ENABLE");
    Ref<Object> second = Make("    +GroupObjectEnableController  name=FOOD_MODE  objectEnableConfigValues=[2 3]");
    Frames();
    // Nothing was loaded so far, and the default value named by the first object is 0.
    EXPECT_FALSE(food->IsActive() || second->IsActive());
    set("1");
    EXPECT_TRUE(food->IsActive());
    // The group wants one of its listed values, 2 or 3, while the single controller is content
    // with 1. A value of 3 suits both, and -1 counts as off.
    EXPECT_FALSE(second->IsActive());
    set("3");
    EXPECT_TRUE(food->IsActive() && second->IsActive());
    set("-1");
    EXPECT_FALSE(food->IsActive() || second->IsActive());
    DestroyNow(food);
    set("1"); // must do nothing to the destroyed object
    // The replaced value is global and would otherwise reach later tests.
    ForgetConfigOverrides();
}
