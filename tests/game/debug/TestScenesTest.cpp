/*
 * Covers two tools for trying things out by hand: keys that move a character, and a stage that
 * replaces the one of each song. For the keys, a character that only writes down its calls stands
 * in the scene, and injected key presses are compared with its notes. For the stage, real plays
 * are started with and without the tool.
 */
#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "game/debug/scenes/TestCharacterController.h"
#include "game/debug/scenes/TestMap.h"
#include "game/sound/BPMTick.h"
#include "tests/game/play/SongPlay.h"

using namespace engine;
using namespace rvx;
using namespace test;

/// Records which animations it is asked to play.
struct AskedCharacter : Character {
    void Describe(Describer&);
    void Sing(int lane) override { done += " sing" + std::to_string(lane); }
    void MissNote(int lane) override { done += " miss" + std::to_string(lane); }
    void SingLongStart(int lane) override { done += " hold" + std::to_string(lane); }
    void SingLongEnd(int lane) override { done += " release" + std::to_string(lane); }
    void PlayAnimationByName(const std::string& name) override { done += " " + name; }
    // The character's own start and frame work is switched off, so the notes hold nothing but what
    // the controller asks for.
    void OnCreated() override {}
    void OnFrame() override {}
    void Tick(int) override { ++beats; }
    std::string done;
    int beats = 0;
};
DESCRIBE(AskedCharacter) { BASES(Character) }

TEST_F(WorldTest, KeysMoveACharacter)
{
    Ref<AskedCharacter> character = CreateObject("Singer")->Add<AskedCharacter>();
    Ref<BPMTick> beat = CreateObject("Test")->Add<BPMTick>();
    // 600 beats a minute are one each 0.1 s, so the few frames of this test contain a beat.
    beat->bpm = 600;
    beat->GetObject().Add<TestCharacterController>();
    Frames();
    auto press = [](int key) {
        // Down and up get a frame each; the release is what ends a held note.
        for (bool isDown : {true, false}) {
            Input::Get().InjectKey(key, isDown);
            Input::Get().Update(960, 1);
            Frames();
        }
    };
    // The order matters, since a digit plays nothing but sets what the next arrows do: 1 sings, 2
    // misses, and 0 returns to the held notes of the start.
    const std::pair<int, const char*> cases[] = {
        {Key::Left, " hold0 release0"}, {'1', ""}, {Key::Down, " sing1"},        {'2', ""},
        {Key::Right, " miss3"},         {'0', ""}, {Key::Up, " hold2 release2"}, {Key::Space, " jump"},
    };
    for (const auto& [key, expected] : cases) {
        character->done.clear();
        press(key);
        EXPECT_EQ(character->done, expected) << "key " << key;
    }
    EXPECT_GT(character->beats, 0);
}

class TestedStage : public SongPlay {};

TEST_F(TestedStage, IsPlayedInPlaceOfEverySongsOwn)
{
    Ref<Object> holder = CreateObject("Test");
    // The stage must be below the holder before TestMap is added, which takes it from there and
    // hides it.
    Ref<Object> stage = Instantiate(Resources::Template("maps/storm-kite"), holder);
    // The plays are recognised by the beginning of this name, so a copy may carry an addition to
    // it.
    stage->name = "tested";
    Ref<TestMap> test = holder->Add<TestMap>();
    EXPECT_EQ(test->mapData, stage->Get<MapData>());
    EXPECT_FALSE(stage->IsActive());
    // The second play shows that the first doesn't use the stage up.
    for (int time = 0; time < 2; ++time)
        EXPECT_TRUE(Start("click")->mapData->Name().starts_with("tested")) << "play " << time;
    DestroyNow(holder);
    EXPECT_FALSE(Start("click")->mapData->Name().starts_with("tested"));
}
