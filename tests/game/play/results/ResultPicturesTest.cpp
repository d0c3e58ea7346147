// Pictures of the result in the build folder, for the eye: how it opens, counts and rates.
#include "engine/base/Log.h"
#include "engine/view/Display.h"
#include "game/data/SettingController.h"
#include "game/play/results/BoostOffer.h"
#include "tests/game/play/results/ResultTest.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

// A window size in pixels and the code of a language.
struct Look {
    int width, height;
    const char* language;
};

class ResultPictures : public ResultTest, public testing::WithParamInterface<Look> {};

} // namespace

TEST_P(ResultPictures, NothingIsMissing)
{
    const Look look = GetParam();
    std::string complaints;
    // The listener writes to a local variable, so it must be removed before the test returns.
    // Everything above Info counts as a complaint.
    SetLogListener([&](LogLevel level, std::string_view text) {
        if (level != LogLevel::Info)
            complaints += std::string(text) + "\n";
    });
    auto display = std::move(*Display::Open({.width = look.width, .height = look.height, .offscreen = true}));
    const std::vector<std::string>& codes = GameConfig::LANGUAGES_CODE;
    SettingController::CurrentLanguage = int(std::ranges::find(codes, look.language) - codes.begin());
    // Drawing is on only for the frames of the picture, so the long waits between them cost
    // little. The name carries width and language to keep the runs apart.
    auto takePicture = [&](const std::string& name) {
        display->draws = true;
        Frames();
        display->draws = false;
        const std::string file = "result-" + std::to_string(look.width) + "-" + look.language + "-" + name + ".png";
        EXPECT_TRUE(display->ReadScreen().WritePng(std::string(RVX_BUILD_DIR "/") + file));
    };
    display->draws = false;

    Make(Resources::Load<SongData>("SongData"));
    LevelController::ins->StartGame(GameMode::FreePlay, "lamplight-strut", false);
    for (bool isWin : {true, false}) {
        Finish(isWin, isWin ? 123456 : 4321);
        Open();
        double now = 0;
        // Times count from the opening, so each wait is the difference to the one before: 0.8,
        // 1.2, 1 and 5 s. The file name holds tenths, 8 for 0.8.
        for (double time : {0.8, 2.0, 3.0, 8.0}) {
            Seconds(time - now);
            now = time;
            takePicture((isWin ? "win-" : "lose-") + std::to_string(int(time * 10)));
        }
    }
    // Offers are switched on by hand, one at a time, so that each gets its own picture.
    for (const Ref<BoostOffer>& offer : FindAll<BoostOffer>(true)) {
        offer->GetObject().SetActive(true);
        Seconds(0.3);
        takePicture("offer-" + std::string(NameOf(offer->boostType)));
        offer->GetObject().SetActive(false);
    }
    SetLogListener({});
    EXPECT_EQ(complaints, "");
}

// The language names the run, so each look needs a different one.
INSTANTIATE_TEST_SUITE_P(Looks, ResultPictures,
                         testing::Values(Look{540, 960, "en"}, Look{411, 960, "vi"}, Look{720, 960, "ru"},
                                         Look{960, 540, "ja"}),
                         [](const auto& info) { return info.param.language; });
