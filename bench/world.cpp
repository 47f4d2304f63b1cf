#include "engine/world/world.h"

#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

#include <cmath>

#include "engine/base/format.h"
#include "engine/draw/device.h"
#include "engine/world/model_scene.h"
#include "engine/world/models/library.h"
#include "once.h"

// A typical level in a small window: the three workers of the scene file, and seven more.
struct Level {
    Device device{Device::Kind::Offscreen, 540, 960};
    ModelLibrary models;
    World world{models, 0.7f};
    ModelScene scene{world, "scenes/still"};
    std::vector<std::unique_ptr<Thing>> workers;
    std::vector<JointPoseOffset> pose;
    double time = 0;

    Level() {
        for (int i = 0; i < 7; ++i) {
            workers.push_back(std::make_unique<Thing>(world, "worker"));
            workers.back()->setPlace(
                Matrix::of({float(i), 0, 2.5f * i - 12}, Quat::fromEuler({0, 50.f * i, 0}), {1.3f, 1.3f, 1.3f}));
            workers.back()->setOutline(2, {});
        }
    }

    void frame() {
        time += 1 / 60.0;
        scene.animate(time);
        for (const auto& worker : workers) {
            poseClip(worker->model(), *models.clip("walk"), time, pose);
            worker->setPose(pose);
        }
        world.draw(540, 960);
        glFinish();
    }
};

static void worldStanding(benchmark::State& state) {
    Level level;
    for (int i = 0; i < 40; ++i) level.frame();
    for (auto _ : state) level.frame();
    state.counters["fps"] = benchmark::Counter(double(state.iterations()), benchmark::Counter::kIsRate);
}
BENCHMARK(worldStanding)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

static void worldScrolling(benchmark::State& state) {
    Level level;
    for (int i = 0; i < 40; ++i) level.frame();
    // Scroll up and down, so that the workers stay in view while new rows keep appearing.
    double way = 0;
    for (auto _ : state) {
        way += 0.05;
        level.world.camera.row = float(6 + 4 * std::abs(way / 4 - 2 * std::floor(way / 8 + 0.5)));
        level.frame();
    }
    state.counters["fps"] = benchmark::Counter(double(state.iterations()), benchmark::Counter::kIsRate);
}
BENCHMARK(worldScrolling)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

// Workers dig in place, each with a different appearance. The argument is the number of workers. The measured frames
// only repeat poses that have been drawn before.
static void worldDigging(benchmark::State& state) {
    Level level;
    level.workers.clear();
    std::vector<JointPoseOffset> pose;
    const int count = int(state.range(0));
    for (int i = 0; i < count; ++i) {
        Json look = Json::object();
        look.set("fur", format("#{:02x}b0{:02x}", 255 - 4 * i, 60 + 3 * i));
        level.workers.push_back(std::make_unique<Thing>(level.world, "worker", look));
        Thing& worker = *level.workers.back();
        worker.setPlace(Matrix::of({float(i % 7), 0, float(i / 7) * -16.f * 7 / float(count) - 2},
                                   Quat::fromEuler({0, 90.f * float(i), 0}), {1.27f, 1.27f, 1.27f}));
        worker.setOutline(2.2f, Color::hex(0xfffaf0));
        worker.setLively(true);
    }
    const Clip& dig = *level.models.clip("dig");
    int step = 0;
    const auto frame = [&] {
        ++step;
        for (int i = 0; i < count; ++i) {
            poseClip(level.workers[size_t(i)]->model(), dig, (step + i * 5) % 42 / 60.0, pose);
            level.workers[size_t(i)]->setPose(pose);
        }
        level.world.draw(540, 960);
        glFinish();
    };
    for (int i = 0; i < rounds(42 * 30); ++i) frame();
    for (auto _ : state) frame();
    state.counters["impostors_MB"] = 4 * double(level.world.impostorPages());
}
BENCHMARK(worldDigging)
    ->Arg(30)
    ->Arg(60)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(rounds(420))
    ->MeasureProcessCPUTime()
    ->UseRealTime();

// Loads a long level, with 45 rows of obstacles and 30 different workers, and draws its first frame.
static void worldLoading(benchmark::State& state) {
    const char* const obstacles[] = {"mallow", "sponge", "biscuit", "choc", "comb", "crystal", "gob"};
    const char* const hats[] = {"hat_cup", "hat_miner", "hat_swirl", "hat_cone", "hat_crown"};
    const char* const furs[] = {"#ffab58", "#ff6f91", "#ffd84f", "#9b7bff", "#5fb7ff", "#b87f62"};
    Device device(Device::Kind::Offscreen, 540, 960);
    for (auto _ : state) {
        ModelLibrary models;
        World world(models, 0.7f);
        const ModelScene scene(world, "scenes/still");
        std::vector<std::unique_ptr<Thing>> things;
        for (int i = 0; i < 45 * 7; ++i) {
            things.push_back(std::make_unique<Thing>(world, obstacles[i * i % 7]));
            things.back()->setPlace({.at = {float(i % 7), 0, -20 - float(i / 7)}});
        }
        for (int i = 0; i < 30; ++i) {
            Json variables = Json::object();
            variables.set("hat", hats[i % 5]);
            variables.set("fur", furs[i / 5]);
            things.push_back(std::make_unique<Thing>(world, "worker", variables));
            things.back()->setLively(true);
        }
        world.draw(540, 960);
        glFinish();
    }
}
BENCHMARK(worldLoading)->Unit(benchmark::kMillisecond)->UseRealTime();
