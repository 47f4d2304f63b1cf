#include "engine/particles/world_particle_painter.h"

#include <algorithm>

#include "engine/base/one_per_game.h"
#include "engine/canvas/screen.h"
#include "engine/draw/painter.h"
#include "engine/particles/particle_system.h"

WorldParticlePainter& WorldParticlePainter::current() { return onePerGame<WorldParticlePainter>(); }

void WorldParticlePainter::add(ParticleSystem* system) { _systems.push_back(system); }

void WorldParticlePainter::remove(ParticleSystem* system) {
    std::erase_if(_systems, [system](const Ref<ParticleSystem>& each) { return !each || each == system; });
}

static bool hasSprites(const Ref<ParticleSystem>& system) { return system && system->settings.model.empty(); }

void WorldParticlePainter::placeModels() {
    for (const Ref<ParticleSystem>& system : _systems) {
        if (system && !hasSprites(system)) system->placeModels();
    }
}

void WorldParticlePainter::record(const Matrix& toClip, float resolutionScale, std::vector<Rect>& areas) {
    if (std::ranges::none_of(_systems, hasSprites)) return _drawing.letGo();
    const Matrix toPixels =
        Matrix{{resolutionScale, 0, 0}, {0, resolutionScale, 0}, {0, 0, 1}, {}} * Screen::current().view();
    const Matrix toDepth = toClip * Matrix{{1, 0, 0}, {0, 1, 0}, flipHandedness(Vec3{0, 0, 1}), {}};
    Painter& painter = Screen::current().painter();
    _drawing.testsDepth = true;
    painter.begin(_drawing, length(toPixels.x));
    for (const Ref<ParticleSystem>& system : _systems) {
        if (hasSprites(system)) areas.push_back(system->paint(painter, toPixels, &toDepth));
    }
    painter.end();
}

void WorldParticlePainter::draw(const RenderTarget& target) { Screen::current().painter().draw(_drawing, target); }
