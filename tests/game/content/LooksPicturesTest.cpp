// Draws all looks that players can choose, as pictures in the build folder: looks-touch.png, ...
#include "engine/base/BuildFolders.h"
#include "engine/ui/Canvas.h"
#include "engine/view/Camera.h"
#include "engine/view/Display.h"
#include "engine/view/Screen.h"
#include "game/content/cosmetics/SelectedCosmetics.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/hud/TouchEffect.h"
#include "game/stage/ComboTextEffect.h"
#include "game/stage/IntroData.h"
#include "game/stage/TextScoreBonusEffect.h"
#include "tests/game/content/ContentTest.h"

using namespace engine;
using namespace rvx;

namespace {

/// Draws each look in a row of its own, at several moments from left to right.
class LooksPictures : public test::ContentTest {
protected:
    // Both are in pixels: the picture's width and the height of one row.
    static constexpr int Width = 900, Cell = 220;

    ~LooksPictures() override
    {
        // The callback puts nothing into the next scene, so the looks of one test don't appear in
        // the pictures of another.
        World::Get().SwitchScene("Next", [] {});
        test::Frames();
        Screen::Fit(540, 960);
    }

    // For each look, show gets the loaded object and the height of its row in world units, and
    // places copies itself. Rows are 3.4 apart and centred on zero: three rows lie at 3.4, 0 and
    // -3.4.
    template<class Show> void Draw(const std::string& name, const IResourceCollection& collection, Show show)
    {
        const int rows = int(collection.Count());
        auto display = std::move(*Display::Open({.width = Width, .height = rows * Cell, .offscreen = true}));
        Ref<Camera> camera = CreateObject("Camera")->Add<Camera>();
        // 1.7 is half the distance between rows. The camera's size and the picture's height both
        // grow with the number of rows, so a look is drawn equally large however many there are.
        camera->size = float(rows) * 1.7f;
        camera->clearColor = {0.17f, 0.11f, 0.32f, 1};
        for (int row = 0; row < rows; ++row) {
            Routine load = collection.Item(row)->LoadRoutine(nullptr);
            // The result must come with the first step: a look that needs more frames to load
            // fails here. The assertion leaves Draw before a picture is written.
            ASSERT_TRUE(load.Step() && load.Current().As<LoadedAssetResult>()) << collection.Item(row)->id;
            show(load.Current().As<LoadedAssetResult>()->Value, (float(rows - 1) / 2 - float(row)) * 3.4f);
        }
        // The effects started by show play for eight frames before the picture is taken.
        test::Frames(8);
        EXPECT_TRUE(display->ReadScreen().WritePng(std::string(BuildFolder() + "/looks-") + name + ".png"));
    }

    // Places a copy, so the loaded look stays unchanged and can be used for the next column. The
    // callers use the returned part without a check, so the look must have a T.
    template<class T> static Ref<T> Put(const Ref<Object>& look, float x, float y)
    {
        Ref<Object> copy = Instantiate(look);
        copy->transform.SetPosition({x, y, 0});
        return copy->Get<T>();
    }
    // The x of the four columns in world units, about 3.5 apart and centred on zero.
    static constexpr float Places[] = {-5.2f, -1.75f, 1.75f, 5.2f};
};

} // namespace

TEST_F(LooksPictures, TouchEffects)
{
    Draw("touch", *Service<SelectedTouchEffectResource>().collection, [](const Ref<Object>& look, float y) {
        for (int lane = 0; lane < 4; ++lane)
            Put<TouchEffect>(look, Places[lane], y)->Play(lane);
    });
}

TEST_F(LooksPictures, Judgements)
{
    Draw("judgement", *Service<SelectedComboTextResource>().collection, [](const Ref<Object>& look, float y) {
        // The kinds are made from the numbers 0 to 3, so a kind beyond these gets no picture until
        // both this loop and Places grow.
        for (int kind = 0; kind < 4; ++kind)
            Put<TextScoreBonusEffect>(look, Places[kind], y + 0.5f)
                ->PlayEffectByState(TextScoreBonusEffect::JudgementKind(kind), "128", "12 ms", 100);
    });
}

TEST_F(LooksPictures, Turns)
{
    Draw("turn", *Service<SelectedComboTextEachTurnResource>().collection, [](const Ref<Object>& look, float y) {
        // A number of one digit and one of three show whether the look has room for both. They
        // take the two middle columns.
        Put<ComboTextEffect>(look, Places[1], y)->Preview(7);
        Put<ComboTextEffect>(look, Places[2], y)->Preview(128);
    });
}

TEST_F(LooksPictures, Countdowns)
{
    Draw("countdown", *Service<SelectedCountDownStartGameResource>().collection, [](const Ref<Object>& look, float y) {
        // Steps count from 1 and columns from 0, so step 4 stands at Places[3], which is 5.2.
        for (int step = 1; step <= 4; ++step)
            Put<IntroData>(look, Places[step - 1], y)->ShowStep(step);
    });
}

TEST_F(LooksPictures, HealthBars)
{
    Ref<Object> canvas = CreateObject("Canvas");
    canvas->Add<Canvas>();
    // The canvas can be captured by reference because Draw calls the lambda before it returns.
    Draw("health", *Service<SelectedHealthBarResource>().collection, [&](const Ref<Object>& look, float y) {
        Ref<Object> bar = Instantiate(look, canvas);
        bar->transform.SetLocalScale({0.8f, 0.8f, 1});
        // Below the canvas, positions are in its own units, so the height is converted: one row
        // distance of 3.4 becomes 220, the height of a row.
        bar->transform.SetLocalPosition({0, y / 3.4f * Cell, 0});
        bar->Get<HealthBar>()->Init();
    });
}
