#include "engine/world/world.h"

#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

#include "engine/draw/device.h"
#include "engine/world/library.h"
#include "engine/world/scene_file.h"

// A level as players see it on a small window: the three workers of the scene file and seven more.
struct Level {
    Device device{Device::Kind::Hidden, 540, 960};
    ModelLibrary models;
    World world{models, 0.7f};
    SceneFile scene{world, "scenes/still"};
    std::vector<std::unique_ptr<Thing>> workers;
    std::vector<JointPose> pose;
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
        world.draw(device.screen());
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
    float row = 8;
    for (auto _ : state) {
        row += 0.05f;
        level.world.camera.row = row > 20 ? row = 0 : row;
        level.frame();
    }
    state.counters["fps"] = benchmark::Counter(double(state.iterations()), benchmark::Counter::kIsRate);
}
BENCHMARK(worldScrolling)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
