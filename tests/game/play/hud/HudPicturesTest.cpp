// Pictures of all that lies over a song, in the build folder, for the eye.
#include "engine/base/Log.h"
#include "engine/view/Display.h"
#include "engine/view/Screen.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/SettingController.h"
#include "game/play/hud/ComboTextEffect.h"
#include "game/play/hud/GameUI.h"
#include "game/play/hud/MusicTimeBar.h"
#include "game/play/hud/TouchEffect.h"
#include "tests/game/play/hud/HudTest.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

struct Look {
    int width, height;
    const char* language;
};

void ChooseLanguage(const std::string& code)
{
    const std::vector<std::string>& codes = GameConfig::LANGUAGES_CODE;
    SettingController::CurrentLanguage = int(std::find(codes.begin(), codes.end(), code) - codes.begin());
}

} // namespace

class HudPictures : public HudTest, public testing::WithParamInterface<Look> {};

TEST_P(HudPictures, NothingIsMissing)
{
    const Look look = GetParam();
    std::string complaints;
    SetLogListener([&](LogLevel level, std::string_view text) {
        if (level != LogLevel::Info)
            complaints += std::string(text) + "\n";
    });
    auto display = std::move(*Display::Open({.width = look.width, .height = look.height, .offscreen = true}));
    ChooseLanguage(look.language);
    auto takePicture = [&](const std::string& name) {
        display->draws = true;
        Frames();
        display->draws = false;
        const std::string file = "hud-" + std::to_string(look.width) + "-" + look.language + "-" + name + ".png";
        EXPECT_TRUE(display->ReadScreen().WritePng(std::string(RVX_BUILD_DIR "/") + file));
    };
    display->draws = false;

    StartPlay("maps/lamplight-strut");
    Ref<Camera> camera = CreateObject("Camera")->Add<Camera>();
    camera->size = std::clamp(5 * 9 / 16.0f / camera->Aspect(), 3.5f, 10.0f);
    ShowHud();
    hud->UpdateScoreInfo();

    hud->StartGameCount();
    for (const char* step : {"count-0", "count-3", "count-2", "count-1", "count-go"}) {
        Frames(5);
        takePicture(step);
        Frames(24);
    }
    Frames(10);

    play->gameState = GameState::PLAYING;
    play->score = 123456;
    play->perfectCount = 97;
    play->goodCount = 7;
    play->missCount = 3;
    hud->UpdateScoreInfo();
    Ref<MusicTimeBar> time = hud->GetObject().GetInChildren<MusicTimeBar>();
    time->sliderTime->SetValue(0.4f);
    time->txtTimeLeft->SetText("01:27");
    GameObjectPool words;
    Ref<Object> place = CreateObject("Words");
    place->transform.SetLocalPosition({0, -1});
    words.CreateInstance(Resources::Template("play/hud/Judgement"), place);
    Ref<TouchEffect> splash = Make("play/hud/Splash")->Get<TouchEffect>();
    splash->GetTransform().SetPosition({-0.7f, -2.9f});
    auto hit = [&](TextScoreBonusEffect::JudgementKind kind, const char* combo) {
        static int order = 120;
        words.Spawn(true)->Get<TextScoreBonusEffect>()->PlayEffectByState(kind, combo, "-12ms", ++order);
        splash->Play(kind + 1);
    };
    play->healthBar->SetPlayerHealth(30);
    Frames(35);
    hit(TextScoreBonusEffect::PERFECT, "98");
    for (int i = 0; i < 6; ++i) {
        Frames(2);
        takePicture("hit-" + std::to_string(i));
    }
    Frames(5);
    hit(TextScoreBonusEffect::GOOD, "99");
    Frames(3);
    takePicture("winning");
    play->healthBar->SetPlayerHealth(1);
    Frames(70);
    hit(TextScoreBonusEffect::BAD, "3");
    Frames(8);
    takePicture("losing");
    Frames(70);

    play->mapData->comboTextEachTurnEffect = Make("ComboTextEffectEachTurn")->Get<ComboTextEffect>();
    play->mapData->comboTextEachTurnEffect->GetTransform().SetPosition({0, 1});
    play->mapData->comboTextEachTurnEffect->ShowComboText(18);
    Frames(14);
    takePicture("turn");
    Frames(60);

    PlayerDataPrefs::isFreeRevivalOffered = true; // so that it costs an advertisement
    GameConfig::TIME_PLAY_SONG_FREE_REVIVAL = -1;
    Ref<Object> screen = hud->GetObject().Find("Screen");
    for (const char* name : {"PausePanel", "Revival", "RevivalCountdown"}) {
        screen->Find(name)->SetActive(true);
        Frames(20);
        takePicture(name);
        screen->Find(name)->SetActive(false);
    }
    hud->ShowGameOverScreen({});
    Frames(100);
    takePicture("over");
    GameConfig::TIME_PLAY_SONG_FREE_REVIVAL = 5;
    SetLogListener(nullptr);
    EXPECT_EQ(complaints, "");
}

INSTANTIATE_TEST_SUITE_P(Screens, HudPictures,
                         testing::Values(Look{540, 960, "en"}, Look{411, 959, "vi"}, Look{720, 960, "ru"},
                                         Look{960, 540, "ja"}),
                         [](const auto& info) { return std::string(info.param.language); });
