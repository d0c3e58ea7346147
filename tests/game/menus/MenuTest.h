/// Opens the game's menus with songs that the test chooses. The scene "Game" is empty, so that plays can start.
#pragma once

#include "engine/base/BuildFolders.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scenes.h"
#include "engine/view/Screen.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/menus/freeplay/FreePlayController.h"
#include "game/menus/home/ModeSelectController.h"
#include "tests/game/ads/OfferAds.h"
#include "tests/game/levels/TestLevels.h"

#include <filesystem>

namespace test {

class MenuTest : public LevelTest {
protected:
    MenuTest()
    {
        namespace fs = std::filesystem;
        const fs::path from = engine::ContentFolder(), to = fs::path(folder.path) / "content";
        fs::create_directories(to / "scenes");
        for (const char* part :
             {"ads", "Audio", "cast", "loginbonus", "menu", "modes", "Prefabs", "rewards", "text", "ui"})
            fs::copy(from / part, to / part, fs::copy_options::recursive);
        fs::create_directories(to / "weekselect"); // without the templates of single places, which need their stages
        for (const char* part : {"Default", "Song"})
            fs::copy(from / "weekselect" / (std::string(part) + ".template"), to / "weekselect");
        for (const fs::directory_entry& entry : fs::directory_iterator(from))
            if (entry.path().extension() == ".template" && entry.path().stem() != "Services")
                fs::copy(entry.path(), to);
        for (const char* scene : {"Home", "Leaderboard", "ModeSelect5"})
            fs::copy(from / "scenes" / (std::string(scene) + ".scene"), to / "scenes");
        EXPECT_TRUE(engine::WriteFile(to / "scenes/Game.scene", "Stage\n"));
        fs::create_directories(to / "film");
        fs::copy(from / "film/Intros.asset", to / "film");
        fs::copy(from / "WebGameCatalog.asset", to);
        engine::Resources::SetFolder(to);
        engine::Screen::Fit(1080, 1920);
        engine::World::Get().SetStepped(true);  // frames wait until scenes are loaded
        Set(rvx::GameConfig::WEB_GAME_ONLY, 0); // as in the configuration that is delivered
        rvx::FreePlayController::tabMemories.clear();
        rvx::PlayerDataPrefs::isFirstHomeVisit = true;
        rvx::PlayerDataPrefs::isLoginBonusShown = true; // the login bonus would cover the tested screens
        rvx::ModeSelectController::preSubscene.clear();
    }
    ~MenuTest() override
    {
        EndAds();
        engine::World::Get().SwitchScene("Next", [] {});
        Frames();
        engine::World::Get().SetStepped(false);
        engine::Resources::SetFolder(engine::ContentFolder());
        engine::Screen::SetOrientation(engine::ScreenOrientation::AutoRotation);
    }

    static void Seconds(double seconds) { Frames(int(seconds * 60 + 0.5)); }
    static const std::string& Scene() { return engine::World::Get().ActiveScene(); }

    static void Open(const std::string& scene)
    {
        engine::LoadScene(scene);
        Seconds(0.5);
    }
    /// Opens the list of songs without the menus around it.
    rvx::FreePlayController& OpenSongs()
    {
        screen = engine::Instantiate(engine::Resources::Template("ui/Screen"));
        engine::Instantiate(engine::Resources::Template("menu/FreePlay"), screen);
        Seconds(0.3);
        return *engine::FindFirst<rvx::FreePlayController>();
    }
    static rvx::SongUI& Row(int index)
    {
        return *engine::FindFirst<rvx::ListSongController>()->scroller->ViewOf(index).As<rvx::SongUI>();
    }

    /// Offers rewarded advertisements from now on, or none if `fill` is false.
    static void ProvideAds(bool fill)
    {
        OfferAds(rvx::LocalAdRules{.fill = fill});
        Seconds(2);
    }
    static void WatchAd(double seconds)
    {
        Seconds(seconds);
        ASSERT_TRUE(engine::FindFirst<rvx::LocalAdCard>());
        engine::FindFirst<rvx::LocalAdCard>()->OnBtnCloseClick();
        Seconds(0.1);
    }

    engine::Ref<engine::Object> screen;
};

} // namespace test
