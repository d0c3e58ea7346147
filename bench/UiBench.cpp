/*
 * Measures what the interface costs per frame: drawing a still menu, drawing it with a few changed
 * texts, finding what a touch hits, and scrolling a long list. Each benchmark first builds its own
 * Menu, which switches the scene and runs one frame before and one after creating its elements.
 * This setup lies outside the measured loops. ScrollList additionally hangs a list with its own
 * source into the menu's canvas.
 */
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/List.h"
#include "engine/ui/ScrollView.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

Ref<Object> MakeElement(const char* name, Ref<Object> parent, Vec2 at, Vec2 size)
{
    Ref<Object> object = CreateObject(name, parent);
    object->transform.SetShape({{0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, at, size});
    return object;
}

/// A screen with 300 buttons, each with a text.
struct Menu {
    Menu()
    {
        World::Get().SwitchScene("Bench", [] {});
        World::Get().RunFrame(1 / 60.0);
        canvas = CreateObject("Canvas")->Add<Canvas>();
        // Ten columns and thirty rows in steps of 50 x 30, so x runs from -250 to 200 and y from
        // -450 to 420. At 48 x 28, neighbours stay 2 apart and never overlap.
        for (int i = 0; i < 300; ++i) {
            Ref<Object> button = MakeElement("Button", &canvas->GetObject(),
                                             {float(i % 10) * 50 - 250, float(i / 10) * 30 - 450}, {48, 28});
            button->Add<Image>();
            button->Add<Button>();
            labels.push_back(MakeElement("Text", button, {}, {48, 28})->Add<Label>());
            labels.back()->size = 12;
            labels.back()->SetText("Row " + std::to_string(i));
        }
        World::Get().RunFrame(1 / 60.0);
    }

    Ref<Canvas> canvas;
    std::vector<Ref<Label>> labels;
};

// Supplies a list with `count` cells of one fixed size, each taken from the list by means of
// `original`. Both fields must be set before the list asks for cells, so ScrollList fills them
// before SetSource.
class BenchSource : public Component, public ListSource {
public:
    void Describe(Describer&);
    int GetNumberOfCells(List&) override { return count; }
    // ScrollList multiplies by the same 100 to find where to turn back, so change both together.
    float GetCellViewSize(List&, int) override { return 100; }
    Ref<CellView> GetCellView(List& list, int, int) override { return list.Take(original); }
    int count = 0;
    Ref<CellView> original;
};
DESCRIBE(BenchSource) {}

} // namespace

static void DrawMenu(benchmark::State& state)
{
    Menu menu;
    DrawList list;
    for (auto _ : state) {
        World::Get().RunFrame(1 / 60.0);
        // Without this, the list would keep the entries of earlier frames and each frame would
        // measure more than one picture.
        list.Clear();
        menu.canvas->Draw(list, nullptr);
    }
}
BENCHMARK(DrawMenu);

static void DrawMenuWithFiveNewTexts(benchmark::State& state)
{
    Menu menu;
    DrawList list;
    int number = 0;
    for (auto _ : state) {
        // A number that grows in each frame ensures that the five texts really differ from those
        // of the frame before.
        ++number;
        for (size_t i = 0; i < 5; ++i)
            menu.labels[i]->SetText(std::to_string(number));
        World::Get().RunFrame(1 / 60.0);
        list.Clear();
        menu.canvas->Draw(list, nullptr);
    }
}
BENCHMARK(DrawMenuWithFiveNewTexts);

static void FindTouchedElement(benchmark::State& state)
{
    Menu menu;
    // Runs no frame in the loop, so each search works on the state that the last frame of Menu
    // left.
    for (auto _ : state)
        benchmark::DoNotOptimize(UiHits({40, 40}));
}
BENCHMARK(FindTouchedElement);

/// Measures one frame of fast scrolling. It must take the same time for any number of rows.
static void ScrollList(benchmark::State& state)
{
    Menu menu;
    Ref<Object> frame = MakeElement("List", &menu.canvas->GetObject(), {}, {500, 900});
    Ref<Object> rows = MakeElement("Rows", frame, {}, {500, 0});
    rows->transform.SetShape({{0, 1}, {1, 1}, {0.5f, 1}, {}, {}});
    Ref<ScrollView> view = frame->Add<ScrollView>();
    view->content = rows;
    Ref<List> list = frame->Add<List>();
    Ref<BenchSource> source = CreateObject("Source")->Add<BenchSource>();
    source->count = int(state.range(0));
    source->original = World::Get().CreateDetached("Row")->Add<CellView>();
    list->SetSource(source);
    float position = 0;
    for (auto _ : state) {
        // Moves by one and a half cells per frame and returns to 0 once it has passed the cell 20
        // before the end. With 100 cells the limit is 8000: 7950 goes on to 8100, and then back to
        // 0.
        position = position > float(source->count - 20) * 100 ? 0 : position + 150;
        list->SetScrollPosition(position);
        World::Get().RunFrame(1 / 60.0);
    }
}
BENCHMARK(ScrollList)->Arg(100)->Arg(10000)->Arg(1000000);
