#include "engine/particles/particle_graphic.h"

#include "engine/canvas/canvas.h"
#include "engine/particles/particle_system.h"

// The canvas of the particles in front of the world. It lies behind all other canvases of the world.
struct ParticleCanvas : Canvas {
    ParticleCanvas() {
        _space = CanvasSpace::World;
        _order = -1000;
        _takesPresses = false;
    }
};

ParticleGraphic& ParticleGraphic::of(SceneObject& object) {
    if (object.rectangle()) {
        auto* own = object.get<ParticleGraphic>();
        return own ? *own : object.add<ParticleGraphic>();
    }
    static PerGame<Ref<ParticleGraphic>> world;
    if (!*world) {
        auto& canvas = *new SceneObject(object.scope(), "Particles");
        canvas.add<ParticleCanvas>();
        world = Ref<ParticleGraphic>(&canvas.add<ParticleGraphic>());
        (*world)->_isOfTheWorld = true;
    }
    return **world;
}

void ParticleGraphic::paint(Painter& painter) {
    const Matrix& view = rectangle().canvas()->view();
    for (ParticleSystem* system : _systems) system->paint(painter, view);
}
