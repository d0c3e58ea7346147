/*
 * Scrolls the list of touch effects in the dressing room, with as many entries as the argument
 * says. The shared collection is replaced by a longer one before the room is created, and put back
 * at the end, because the resource outlives the benchmark. The frames that build the room and open
 * the list aren't measured.
 */
#include "engine/base/BuildFolders.h"
#include "engine/scene/Resources.h"
#include "game/menus/collections/SelectCharacterViewUI.h"

#include <benchmark/benchmark.h>

using namespace engine;
using namespace rvx;

namespace {

/// Measures one frame of fast scrolling in the dressing room. A thousand looks should take as long as a hundred.
void ScrollLooks(benchmark::State& state)
{
    Resources::SetFolder(ContentFolder());
    World::Get().SwitchScene("Bench", [] {});
    World::Get().RunFrame(1 / 60.0);
    SelectedTouchEffectResource& looks = SelectedTouchEffectResource::Instance();
    const auto authored = looks.collection;
    auto many = std::make_shared<TouchEffectCollection>();
    // Repeats the authored entries in turn until the list is long enough. At least one authored
    // entry is needed, since the remainder is taken by their number.
    while (many->collection.size() < size_t(state.range(0)))
        many->collection.push_back(authored->collection[many->collection.size() % authored->collection.size()]);
    looks.collection = many;

    auto room = Instantiate(Resources::Template("menu/looks/Looks"))->Get<SelectCharacterViewUI>();
    room->OpenListTouchEffect();
    for (int frame = 0; frame < 10; ++frame)
        World::Get().RunFrame(1 / 60.0);
    List& list = *room->listTouchEffect->scroller;
    const int rows = room->listTouchEffect->GetNumberOfCells(list);
    int row = 0;
    for (auto _ : state) {
        // Moves on by one row per frame and starts again ten rows before the end. This needs more
        // than ten rows.
        list.JumpTo(row = (row + 1) % (rows - 10));
        World::Get().RunFrame(1 / 60.0);
    }
    // Guards against a meaningless time: several rows must be visible, and the row of the last
    // jump must have a view.
    if (list.FirstVisible() == list.LastVisible() || !list.ViewOf(row))
        state.SkipWithError("the list doesn't scroll");
    looks.collection = authored;
    World::Get().SwitchScene("Next", [] {});
    World::Get().RunFrame(1 / 60.0);
}
BENCHMARK(ScrollLooks)->Arg(100)->Arg(1000)->Unit(benchmark::kMicrosecond);

} // namespace
