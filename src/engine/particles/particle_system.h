#pragma once
#include "engine/particles/particle_simulation.h"
#include "engine/scene/scene.h"

class CanvasParticlePainter;
class ModelCopies;
class Painter;
struct Sprite;

// Emits sprites or models as particles, in the world or on the canvas that contains its object. It costs nothing until
// it is played. A particle effect is a prefab in content/particles/, with one or more systems:
//
//     {"components": {"ParticleSystem": {"sprite": "crumb", "bursts": [{"count": [5, 8]}], "gravity": 9}},
//      "children": [{"components": {"ParticleSystem": {"sprite": "puff", "rate": 20, "duration": 0.2}}}]}
class ParticleSystem : public Component {
public:
    ParticleSettings settings;

    // With `withChildren`, `play`, `stop` and `clear` also affect the particle systems of all descendants.
    void play(bool withChildren = true);
    void stop(bool withChildren = true);   // stops emitting; existing particles live on
    void clear(bool withChildren = true);  // stops, and removes all particles
    void turn(float degrees);              // turns all particles to this angle; new ones begin with it and do not spin
    // Moves its object to `place` and emits all bursts there immediately. With `staysBehind`, existing particles do not
    // move along, so one effect can be used at many places in the same frame.
    void burstAt(Vec3 place);
    bool playing() const { return _playing; }
    int count() const { return int(_particles.all().size()); }

protected:
    void OnEnable() override;
    void OnDisable() override;

    bool _playsAtOnce = false;
    bool _isWide = false;  // on a canvas, stretches the box to the window's width, with more particles to match

private:
    friend class CanvasParticlePainter;
    friend class WorldParticlePainter;
    void each(bool withChildren, void (ParticleSystem::*action)());
    void playThis();
    void widen();
    void burstThis();
    void wake();
    void stopThis();
    void clearThis();
    void advance();
    void rest();
    void placeModels();  // moves the models to their particles' positions; call this before each frame is drawn
    // Draws the particles, and returns the rectangle around them in pixels.
    Rect paint(Painter& painter, const Matrix& toPixels, const Matrix* toDepth = nullptr);

    ParticleSimulation _particles{settings};
    bool _playing = false;    // true from the start until the last particle is gone, or until `stop` or `clear`
    bool _busy = false;       // whether the system is updated every frame
    bool _isInWorld = false;  // whether the WorldParticlePainter draws this system
    const Sprite* _sprite = nullptr;
    Ref<CanvasParticlePainter> _canvasPainter;
    Ref<ModelCopies> _models;
};
