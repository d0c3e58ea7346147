// Draws everything that lies over a song into the build folder, so that people can look at it.
#include "engine/view/Camera.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/play/flow/PlayState.h"
#include "game/play/hud/GameUI.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/hud/MusicTimeBar.h"
#include "game/play/hud/TouchEffect.h"
#include "game/stage/ComboTextEffect.h"
#include "tests/game/play/hud/HudTest.h"
#include "tests/game/ui/PictureBook.h"

using namespace engine;
using namespace rvx;
using namespace test;

// Runs the test once for each Look, which gives the language among other things.
class HudPictures : public HudTest, public testing::WithParamInterface<Look> {};

TEST_P(HudPictures, NothingIsMissing)
{
    PictureBook book("hud", GetParam());

    StartPlay("maps/lamplight-strut");
    Ref<Camera> camera = CreateObject("Camera")->Add<Camera>();
    // Half of a 9:16 view with size 5 is 2.8125 wide, and dividing by the aspect keeps this width
    // in other windows. In a 16:9 window that would give about 1.6, so the lower limit of 3.5
    // applies.
    camera->size = std::clamp(5 * 9 / 16.0f / camera->Aspect(), 3.5f, 10.0f);
    ShowHud();
    hud->UpdateScoreInfo();

    hud->StartGameCount();
    // Steps change every 30 frames at 120 beats a minute. The pictures come at about frames 5, 34,
    // 63, 92 and 121, each shortly after a change; the first shows the time before any number.
    for (const char* step : {"count-0", "count-3", "count-2", "count-1", "count-go"}) {
        Frames(5);
        book.Take(step);
        Frames(24);
    }
    Frames(10);

    play->state.Begin();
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
    // Shows a word and the splash together, as a hit does. The order is static and rises with each
    // word, even across the runs for several looks. The splash's numbers begin one above those of
    // the judgements.
    auto hit = [&](TextScoreBonusEffect::JudgementKind kind, const char* combo) {
        static int order = 120;
        words.Spawn(true)->Get<TextScoreBonusEffect>()->PlayEffectByState(kind, combo, "-12ms", ++order);
        splash->Play(kind + 1);
    };
    // Full health of 30 gives the winning icons; the 35 frames let the bar finish its half second.
    play->healthBar->SetPlayerHealth(30);
    Frames(35);
    hit(TextScoreBonusEffect::PERFECT, "98");
    // Six pictures, two frames apart, show how word and splash unfold.
    for (int i = 0; i < 6; ++i) {
        Frames(2);
        book.Take("hit-" + std::to_string(i));
    }
    Frames(5);
    hit(TextScoreBonusEffect::GOOD, "99");
    Frames(3);
    book.Take("winning");
    // 1 of 30 is far below a quarter, so the losing icons and the alarm appear.
    play->healthBar->SetPlayerHealth(1);
    Frames(70);
    hit(TextScoreBonusEffect::BAD, "3");
    Frames(8);
    book.Take("losing");
    Frames(70);

    play->mapData->comboTextEachTurnEffect = Make("ComboTextEffectEachTurn")->Get<ComboTextEffect>();
    play->mapData->comboTextEachTurnEffect->GetTransform().SetPosition({0, 1});
    play->mapData->comboTextEachTurnEffect->ShowComboText(18);
    Frames(14);
    book.Take("turn");
    Frames(60);

    PlayerDataPrefs::isFreeRevivalOffered = true; // so that the revival costs an advertisement
    // The music stands at 0, which would count as early in the song and make revival free; no
    // position lies below -1.
    GameConfig::TIME_PLAY_SONG_FREE_REVIVAL = -1;
    Ref<Object> screen = hud->GetObject().Find("Screen");
    for (const char* name : {"PausePanel", "Revival", "RevivalCountdown"}) {
        screen->Find(name)->SetActive(true);
        Frames(20);
        book.Take(name);
        // Hidden before the next one opens, so that each picture holds a single panel.
        screen->Find(name)->SetActive(false);
    }
    hud->ShowGameOverScreen({});
    Frames(100);
    book.Take("over");
    // The limit is a static shared with other tests and must not stay at -1.
    GameConfig::TIME_PLAY_SONG_FREE_REVIVAL = 5;
}

// Names each run by its language, so no two looks may share one: test names have to be unique.
INSTANTIATE_TEST_SUITE_P(Screens, HudPictures, testing::ValuesIn(Looks),
                         [](const auto& info) { return std::string(info.param.language); });
