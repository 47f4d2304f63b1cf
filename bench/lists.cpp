#include <benchmark/benchmark.h>

#include "engine/base/scope.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/scroll_view.h"
#include "engine/scene/prefab.h"
#include "support/allocations.h"
#include "ui/lists/InfiniteScroller.h"

// One frame of fast scrolling through a list of 10,000 rows, without rendering.
static void ScrollALongList(benchmark::State& state) {
    Game game;
    Scope scope("Bench");
    auto& canvas = *new SceneObject(scope, "Canvas");
    canvas.add<Canvas>();
    SceneObject& window = spawn("lists/LongList", scope, &canvas);
    auto& list = *window.get<InfiniteScroller>();
    auto& view = *window.get<ScrollView>();
    list.ItemCount = 10000;
    list.RefreshScrollItems();
    int frame = 0;
    const auto scroll = [&] {
        view.setVerticalPosition(1 - float(++frame % 20000) / 20000);
        game.frame(1.0 / 60);
    };
    while (frame < 100) scroll();
    const long before = allocations();
    for (auto _ : state) scroll();
    const long allocated = allocations() - before;
    state.counters["allocations"] = double(allocated);
    state.counters["objects"] = double(view.content().object().children().size());
}
BENCHMARK(ScrollALongList)->Unit(benchmark::kMicrosecond);
