#include "engine/particles/canvas_particle_painter.h"

#include "engine/canvas/canvas.h"
#include "engine/particles/particle_system.h"

// The canvas for particles that are drawn in front of the world. It is behind the other world-space canvases.
struct ParticleCanvas : Canvas {
    ParticleCanvas() {
        _space = CanvasSpace::World;
        _order = -1000;
        _takesPresses = false;
    }
};

CanvasParticlePainter& CanvasParticlePainter::of(SceneObject& object) {
    if (object.rectangle()) {
        auto* own = object.get<CanvasParticlePainter>();
        return own ? *own : object.add<CanvasParticlePainter>();
    }
    static PerGame<Ref<CanvasParticlePainter>> world;
    if (!*world) {
        auto& canvas = *new SceneObject(object.scope(), "Particles");
        canvas.add<ParticleCanvas>();
        world = Ref<CanvasParticlePainter>(&canvas.add<CanvasParticlePainter>());
        (*world)->_isOfTheWorld = true;
    }
    return **world;
}

void CanvasParticlePainter::paint(Painter& painter) {
    const Matrix& view = rectangle().canvas()->view();
    for (ParticleSystem* system : _systems) system->paint(painter, view);
}
