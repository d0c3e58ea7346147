/// Provides the player's choices, and reads charts from text, for tests of charts and stages.
#pragma once

#include "game/data/LevelState.h"
#include "game/data/SettingController.h"
#include "game/stage/LevelData.h"
#include "game/stage/MapData.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/engine/object/Probe.h"

namespace test {

// Plays the part of the level state that the game asks for. It makes itself the current one while
// it lives, so there should be one at a time.
struct Choices : engine::Managed, rvx::ILevelState {
    Choices() { current = this; }
    ~Choices() { current = {}; }

    std::string_view EventId() const override { return ""; }
    rvx::Difficulty GetDifficulty() const override { return difficulty; }
    rvx::GameMode GetGameMode() const override { return mode; }
    bool IsIgnnoreSubCharacterInMap() const override { return mode == rvx::GameMode::Food; }
    bool IsSwapCharacter() const override { return isSwapped; }
    engine::DateTime NewSongCreatedDate() const override { return newSince; }
    void SetCurrentScore(int) override {}

    // Tests write to these fields directly, and the getters above return the new values from the
    // next call on.
    rvx::Difficulty difficulty = rvx::Difficulty::normal;
    rvx::GameMode mode = rvx::GameMode::FreePlay;
    bool isSwapped = false;
    engine::DateTime newSince;
};

// Gives each test its own folder and its own choices, both of which end with the test.
class PlayTest : public WorldTest {
protected:
    // Reads a chart straight from text, without the search for a file that loading by name
    // involves.
    engine::Ref<rvx::LevelData> Load(const std::string& text)
    {
        auto data = engine::CreateObject("Clock")->Add<rvx::LevelData>();
        data->Init(engine::TextAsset{"chart", text});
        return data;
    }

    TestFolder folder;
    Choices choices;
};

} // namespace test
