#include <benchmark/benchmark.h>

#include "engine/base/scope.h"
#include "engine/canvas/screen.h"
#include "engine/draw/device.h"
#include "engine/particles/particle_system.h"

// A frame with 200 particles in the world. `drawn` adds the cost of rendering them.
static void TwoHundredParticles(benchmark::State& state, bool drawn) {
    Device device(Device::Kind::Offscreen, 540, 960);
    Game game;
    Scope scope("Bench");
    Screen::current().resize({540, 960});
    Screen::current().setView({{50, 0, 0}, {0, 32, 0}, {0, -38, 0}, {120, 480, 0}});
    auto& object = *new SceneObject(scope, "Effect");
    object.setPosition({3, 0, 0});
    auto& system = object.add<ParticleSystem>();
    system.settings.bursts = {{0, 200}};
    system.settings.most = 200;
    system.settings.sprite = "crumb";
    system.settings.lifetime = 1e9f;
    system.settings.speed = 0;
    system.settings.radius = 3;
    system.settings.size = 0.3f;
    system.settings.spin = 100;
    system.play();
    game.frame(0.01);
    for (auto _ : state) {
        game.frame(0.01);
        if (!drawn) continue;
        Screen::current().draw(device.screen());
        device.read();  // waits until the frame is drawn
    }
}
BENCHMARK_CAPTURE(TwoHundredParticles, flying, false)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(TwoHundredParticles, drawn, true)->Unit(benchmark::kMicrosecond);
