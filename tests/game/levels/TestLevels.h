/// A level controller with songs of the test's own.
#pragma once

#include "game/data/GameConfig.h"
#include "game/levels/LevelController.h"
#include "game/levels/SongCatalog.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/engine/object/Probe.h"

#include <functional>
#include <ranges>
#include <vector>

namespace test {

class LevelTest : public WorldTest {
protected:
    ~LevelTest() override
    {
        if (rvx::LevelController::ins)
            engine::DestroyNow(&rvx::LevelController::ins->GetObject());
        for (auto& restore : restores | std::views::reverse) // the first one set knows the value from before
            restore();
    }

    /// "id:week" for each song.
    rvx::LevelController& Make(const std::vector<std::string>& songs)
    {
        auto data = std::make_shared<rvx::SongData>();
        for (const std::string& text : songs) {
            size_t colon = text.find(':');
            auto song = std::make_shared<rvx::Song>();
            song->id = text.substr(0, colon);
            song->weekId = text.substr(colon + 1);
            song->singer = "Singers of " + song->weekId;
            song->gameType = rvx::SongGameType::RVX;
            data->listSong.push_back(std::move(song));
        }
        return Make(std::move(data));
    }
    rvx::LevelController& Make(engine::AssetRef<rvx::SongData> data)
    {
        engine::Ref<engine::Object> object = engine::CreateObject("Levels");
        object->SetActive(false);
        object->Add<rvx::SongCatalog>()->songData = std::move(data);
        engine::Ref<rvx::LevelController> levels = object->Add<rvx::LevelController>();
        object->SetActive(true);
        return *levels;
    }

    /// For this test only.
    template<class T> void Set(T& value, std::type_identity_t<T> now)
    {
        restores.push_back([&value, before = value] { value = before; });
        value = std::move(now);
    }

    TestFolder folder;

private:
    std::vector<std::function<void()>> restores;
};

inline std::string Ids(const rvx::SongCatalog::Songs& songs)
{
    std::string ids;
    for (const rvx::SongRef& song : songs)
        ids += (ids.empty() ? "" : " ") + song->id;
    return ids;
}

/// The modes for which `ask` answers another thing than for free play. A new mode is like it until it says otherwise.
template<class Ask> std::string ModesUnlikeFreePlay(Ask ask)
{
    const auto usual = ask(rvx::GameMode::FreePlay);
    std::string modes;
    for (int mode = 1; mode < rvx::GameModeCount; ++mode)
        if (ask(rvx::GameMode(mode)) != usual)
            modes += (modes.empty() ? "" : " ") + std::string(rvx::NameOf(rvx::GameMode(mode)));
    return modes;
}

} // namespace test
