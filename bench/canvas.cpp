#include "engine/canvas/canvas.h"

#include <benchmark/benchmark.h>

#include "engine/base/scope.h"
#include "engine/canvas/image.h"
#include "engine/canvas/screen.h"
#include "engine/data/content.h"
#include "engine/draw/device.h"
#include "engine/scene/prefab.h"

// Benchmarks of panels made of real widgets. A sheet has about a hundred objects.

static int countObjects(const SceneObject& object) {
    int count = 1;
    for (const SceneObject* child : object.children()) count += countObjects(*child);
    return count;
}

static SceneObject& makeCanvas(Scope& scope) {
    ContentFiles::addDownloaded("Sheet.json", ContentFiles::folder() + "/../bench/sheet.json");
    ContentFiles::addDownloaded("SheetRow.json", ContentFiles::folder() + "/../bench/sheet_row.json");
    auto& canvas = *new SceneObject(scope, "Canvas");
    canvas.add<Canvas>();
    return canvas;
}

static void MakeAPopup(benchmark::State& state) {
    Game game;
    Scope scope("Bench");
    SceneObject& canvas = makeCanvas(scope);
    spawn("Sheet", scope, &canvas).destroy();
    for (auto _ : state) {
        SceneObject& popup = spawn("Sheet", scope, &canvas);
        state.PauseTiming();
        state.counters["objects"] = countObjects(popup);
        popup.destroy();
        game.frame(0);
        state.ResumeTiming();
    }
}
BENCHMARK(MakeAPopup)->Unit(benchmark::kMicrosecond);

// A frame with three full-screen sheets, in which either nothing or one image changes. On a tiny screen, hardly any
// pixels are filled, so the result shows all other costs.
static void Frame(benchmark::State& state, int width, bool changes, bool draws = true) {
    Device device(Device::Kind::Offscreen, width, width * 16 / 9);
    Game game;
    Scope scope("Bench");
    Screen::current().resize({float(device.width()), float(device.height())});
    SceneObject& canvas = makeCanvas(scope);
    for (int i = 0; i < 3; ++i) spawn("Sheet", scope, &canvas);
    state.counters["objects"] = countObjects(canvas);
    auto* image = canvas.getBelow<Image>();
    float alpha = 1;
    for (auto _ : state) {
        if (changes) image->setAlpha(alpha = 1.5f - alpha);
        game.frame(0.01);
        if (draws) Screen::current().draw(device.screen());
    }
}
BENCHMARK_CAPTURE(Frame, UnchangedNotDrawn, 540, false, false)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Frame, Unchanged, 540, false)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Frame, Changed, 540, true)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Frame, TinyUnchanged, 36, false)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Frame, TinyChanged, 36, true)->Unit(benchmark::kMicrosecond);
