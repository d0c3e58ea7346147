// Writes pictures of the result screen to the build folder, to be checked by eye: while it opens, counts and rates.
#include "game/levels/SongRun.h"
#include "game/menus/results/BoostOffer.h"
#include "tests/game/menus/results/ResultTest.h"
#include "tests/game/ui/PictureBook.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

class ResultPictures : public ResultTest, public testing::WithParamInterface<Look> {};

} // namespace

TEST_P(ResultPictures, NothingIsMissing)
{
    PictureBook book("result", GetParam());

    Make(Resources::Load<SongData>("SongData"));
    SongRun::ins->StartGame(GameMode::FreePlay, "lamplight-strut", false);
    for (bool isWin : {true, false}) {
        Finish(isWin, isWin ? 123456 : 4321);
        Open();
        double now = 0;
        for (double time : {0.8, 2.0, 3.0, 8.0}) {
            // The times count from the opening of the screen, so each step waits for the
            // difference only: 0.8, 1.2, 1 and 5 seconds.
            Seconds(time - now);
            now = time;
            // The name holds tenths of a second, as in "win-8" and "win-20".
            book.Take((isWin ? "win-" : "lose-") + std::to_string(int(time * 10)));
        }
    }
    // `true` includes the inactive offers. Each is switched off again after its picture, so that
    // the next one doesn't overlap it.
    for (const Ref<BoostOffer>& offer : FindAll<BoostOffer>(true)) {
        offer->GetObject().SetActive(true);
        Seconds(0.3);
        book.Take("offer-" + std::string(NameOf(offer->boostType)));
        offer->GetObject().SetActive(false);
    }

    SongRun::ins->StartGame(GameMode::StoryMode, "copper-carnival", false);
    Finish(true, 123456);
    Open();
    Screen().OnClickBtnNext();
    Seconds(7);
    book.Take("week");
}

// GoogleTest wants a different name for each instance, so no two looks may share a language.
INSTANTIATE_TEST_SUITE_P(Looks, ResultPictures, testing::ValuesIn(Looks),
                         [](const auto& info) { return info.param.language; });
