/// Makes a LevelController with songs that the test chooses.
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
        // In reverse order, because the first entry of a value holds the original.
        for (auto& restore : restores | std::views::reverse)
            restore();
    }

    /// Makes a LevelController with these songs, each written as "id:week".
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

    /// Sets a value until the end of the test.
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

/// Returns the modes for which `ask` gives another answer than for free play. A new mode isn't among them as long as
/// its rules are those of free play.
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
