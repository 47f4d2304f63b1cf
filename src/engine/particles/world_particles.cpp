#include "engine/particles/world_particles.h"

#include <algorithm>

#include "engine/base/one_per_game.h"
#include "engine/canvas/screen.h"
#include "engine/draw/painter.h"
#include "engine/particles/particle_system.h"

WorldParticles& WorldParticles::current() { return onePerGame<WorldParticles>(); }

void WorldParticles::add(ParticleSystem* system) { _systems.push_back(system); }

void WorldParticles::remove(ParticleSystem* system) {
    std::erase_if(_systems, [system](const Ref<ParticleSystem>& each) { return !each || each == system; });
}

static bool hasSprites(const Ref<ParticleSystem>& system) { return system && system->settings.model.empty(); }

void WorldParticles::placeModels() {
    for (const Ref<ParticleSystem>& system : _systems) {
        if (system && !hasSprites(system)) system->placeModels();
    }
}

void WorldParticles::record(const Matrix& toSurface, float sharpness, std::vector<Rect>& areas) {
    if (std::ranges::none_of(_systems, hasSprites)) return _drawing.letGo();
    const Matrix toPixels = Matrix{{sharpness, 0, 0}, {0, sharpness, 0}, {0, 0, 1}, {}} * Screen::current().view();
    const Matrix toDepth = toSurface * Matrix{{1, 0, 0}, {0, 1, 0}, otherSpace(Vec3{0, 0, 1}), {}};
    Painter& painter = Screen::current().painter();
    _drawing.testsDepth = true;
    painter.begin(_drawing, length(toPixels.x));
    for (const Ref<ParticleSystem>& system : _systems) {
        if (hasSprites(system)) areas.push_back(system->paint(painter, toPixels, &toDepth));
    }
    painter.end();
}

void WorldParticles::draw(const RenderTarget& target) { Screen::current().painter().draw(_drawing, target); }
