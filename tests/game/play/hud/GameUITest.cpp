#include "game/play/hud/GameUI.h"
#include "engine/object/Time.h"
#include "game/data/GameConfig.h"
#include "game/data/SettingController.h"
#include "tests/game/play/hud/HudTest.h"

using namespace engine;
using namespace rvx;
using namespace test;

class GameUITest : public HudTest {
protected:
    GameUITest()
    {
        play = StartPlay();
        hud = Make("play/hud/Hud")->Get<GameUI>();
        play->gameUI = hud;
        play->healthBar = hud->GetObject().GetInChildren<HealthBar>();
        Frames();
    }
    std::string Info()
    {
        hud->UpdateScoreInfo();
        return hud->textInfo->Text();
    }

    Ref<HudPlay> play;
    Ref<GameUI> hud;
};

TEST_F(GameUITest, InfoFitsInAllLanguages)
{
    play->score = 1234567;
    play->perfectCount = 345;
    play->missCount = 123;
    play->goodCount = 4;
    const int before = SettingController::CurrentLanguage;
    for (size_t i = 0; i < GameConfig::LANGUAGES_CODE.size(); ++i) {
        SettingController::CurrentLanguage = int(i);
        EXPECT_NE(Info().find("1,234,567"), std::string::npos);
        EXPECT_LE(hud->textInfo->PreferredWidth(), hud->textInfo->GetTransform().Size().x) << Info();
    }
    SettingController::CurrentLanguage = before;
}
