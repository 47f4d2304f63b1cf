#include "engine/animation/animator.h"

#include <benchmark/benchmark.h>

#include "engine/base/scope.h"
#include "engine/draw/device.h"
#include "engine/world/model_view.h"
#include "engine/world/world_view.h"

// A frame with thirty digging workers, without rendering.
static void ThirtyWorkers(benchmark::State& state) {
    Device device(Device::Kind::Offscreen, 54, 96);
    Game game;
    Scope scope("Bench");
    (new SceneObject(scope, "Camera"))->add<WorldView>();
    for (int i = 0; i < 30; ++i) {
        auto& worker = *new SceneObject(scope, "Worker");
        auto& view = worker.add<ModelView>();
        view.setModel("worker");
        auto& animator = worker.add<Animator>();
        animator.setStates(Asset<StateMachine>("animators/Worker"));
        animator.setBool("Hitting", true);
    }
    WorldView::drawAll(device.screen());  // the first draw loads the models
    for (auto _ : state) game.frame(0.01);
}
BENCHMARK(ThirtyWorkers)->Unit(benchmark::kMicrosecond);
