#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

#include "engine/draw/device.h"
#include "engine/draw/painter.h"
#include "engine/draw/sprites.h"
#include "engine/text/fonts.h"
#include "engine/text/layout.h"

static constexpr std::string_view label = "Your workers dig on for 3 h 20";  // 30 characters

static void LayOutALabel(benchmark::State& state) {
    Fonts fonts;
    SpriteLibrary sprites;
    TextLayout layout;
    for (auto _ : state) {
        layout.write(label, {.size = 40}, fonts, sprites);
        layout.place({400, 100});
        benchmark::DoNotOptimize(layout.characters.data());
    }
}
BENCHMARK(LayOutALabel)->Unit(benchmark::kMicrosecond);

// A screen of 300 outlined labels.
struct LabelScreen {
    Device device{Device::Kind::Offscreen, 540, 960};
    Fonts fonts;
    SpriteLibrary sprites;
    Painter painter{sprites};
    Drawing drawing;
    std::vector<TextLayout> labels{300};

    LabelScreen() {
        for (TextLayout& each : labels) {
            each.write(label, {.font = "heading", .size = 32, .isOutlined = true, .wraps = false}, fonts, sprites);
            each.place({400, 40});
        }
        record();
    }
    void record() {
        painter.begin(drawing, 0.5f);
        for (size_t i = 0; i < labels.size(); ++i) painter.text(labels[i], {float(i % 3) * 360, float(i / 3) * 19});
        painter.end();
    }
};

static void DrawUnchangedLabels(benchmark::State& state) {
    LabelScreen screen;
    for (auto _ : state) {
        screen.painter.draw(screen.drawing, screen.device.screen());
        glFinish();
    }
}
BENCHMARK(DrawUnchangedLabels)->Unit(benchmark::kMillisecond);

static void RecordAllLabelsAnew(benchmark::State& state) {
    LabelScreen screen;
    for (auto _ : state) screen.record();
}
BENCHMARK(RecordAllLabelsAnew)->Unit(benchmark::kMillisecond);
