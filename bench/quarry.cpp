#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

#include <cmath>

#include "engine/animation/animator.h"
#include "engine/base/scope.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/image.h"
#include "engine/canvas/label.h"
#include "engine/canvas/screen.h"
#include "engine/draw/device.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/prefab.h"
#include "engine/world/model_view.h"
#include "engine/world/world_view.h"

// A busy level in a small window: 60 moving objects, 300 obstacles, 200 particles and 50 UI widgets. `workerCount` of
// the moving objects are workers, the others are coins and gifts.
struct Quarry {
    Device device{Device::Kind::Offscreen, 540, 960};
    Game game;
    Scope scope{"Bench"};
    SceneObject* rig = nullptr;
    std::vector<SceneObject*> light;

    explicit Quarry(int workerCount) {
        Screen::current().resize({540, 960});
        rig = &spawn("views/World", scope);
        const char* const obstacles[] = {"mallow", "sponge", "biscuit", "choc", "comb", "crystal", "gob"};
        for (int i = 0; i < 300; ++i) {
            auto& obstacle = *new SceneObject(scope, "Obstacle");
            obstacle.setPosition({float(i % 7), 0, 8 + float(i / 7)});
            obstacle.add<ModelView>().setModel(obstacles[(i + i / 7) % 7]);
        }
        const char* const workers[] = {"characters/CupWorker", "characters/HelmetWorker", "characters/SwirlWorker"};
        for (int i = 0; i < 60 - workerCount; ++i) {
            light.push_back(new SceneObject(scope, "Light"));
            light.back()->setPosition({float(i % 7), 0, float(i / 7) - 6});
            auto& model = light.back()->add<ModelView>();
            model.setModel(i % 2 ? "coin" : "gift");
            model.setLively(true);
        }
        for (int i = 0; i < workerCount; ++i) {
            SceneObject& worker = spawn(workers[i % 3], scope);
            worker.setPosition({float(i % 7), 0, float(i / 7) - 1});
            worker.get<Animator>()->setBool("Hitting", true);
            worker.get<Animator>()->play("Dig", float(i) / 60);
        }
        for (int i = 0; i < 10; ++i) {
            auto& effect = *new SceneObject(scope, "Effect");
            effect.setPosition({float(i % 7), 0, float(i)});
            auto& system = effect.add<ParticleSystem>();
            system.settings.sprite = "crumb";
            system.settings.loop = true;
            system.settings.rate = 40;
            system.settings.lifetime = 0.5f;
            system.settings.size = 0.2f;
            system.play();
        }
        auto& canvas = *new SceneObject(scope, "Canvas");
        canvas.add<Canvas>();
        for (int i = 0; i < 50; ++i) {
            SceneObject& pill = spawn("widgets/Pill", scope, &canvas);
            pill.rectangle()->setAnchoredPosition({float(i % 4) * 260 - 390, float(i / 4) * 140 - 850});
        }
    }

    void frame() {
        for (SceneObject* each : light) each->setLocalRotation(Quat::around({0, 1, 0}, float(game.time() * 90)));
        game.frame(1 / 60.0);
        WorldView::drawAll(device.screen());
        glFinish();
    }
};

static void quarryStanding(benchmark::State& state) {
    Quarry quarry(int(state.range()));
    for (int i = 0; i < 60; ++i) quarry.frame();
    for (auto _ : state) quarry.frame();
    state.counters["fps"] = benchmark::Counter(double(state.iterations()), benchmark::Counter::kIsRate);
}
BENCHMARK(quarryStanding)->Arg(20)->Arg(60)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

static void quarryScrolling(benchmark::State& state) {
    Quarry quarry(int(state.range()));
    for (int i = 0; i < 60; ++i) quarry.frame();
    double way = 0;
    for (auto _ : state) {
        way += 0.05;
        quarry.rig->setPosition({3, 0, float(8 + 4 * std::abs(way / 4 - 2 * std::floor(way / 8 + 0.5)))});
        quarry.frame();
    }
    state.counters["fps"] = benchmark::Counter(double(state.iterations()), benchmark::Counter::kIsRate);
}
BENCHMARK(quarryScrolling)->Arg(20)->Arg(60)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
