#pragma once
#include "engine/particles/particle_simulation.h"
#include "engine/scene/scene.h"

class CanvasParticlePainter;
class ModelCopies;
class Painter;
struct Sprite;

// Emits small pictures or models that fly and fade, in the world or on the canvas where its object is. It costs nothing
// until somebody plays it. An effect is a prefab in content/particles/, of one system or several:
//
//     {"components": {"ParticleSystem": {"sprite": "crumb", "bursts": [{"count": [5, 8]}], "gravity": 9}},
//      "children": [{"components": {"ParticleSystem": {"sprite": "puff", "rate": 20, "duration": 0.2}}}]}
class ParticleSystem : public Component {
public:
    ParticleSettings settings;

    // With `withChildren`, `play`, `stop` and `clear` also act on the systems of all objects below.
    void play(bool withChildren = true);
    void stop(bool withChildren = true);   // emits no more particles; those that fly live on
    void clear(bool withChildren = true);  // stops, and removes all particles
    void turn(float degrees);              // turns all particles to this angle; new ones begin with it and do not spin
    // Moves its object to this place and emits all bursts there at once. With `staysBehind`, particles that already fly
    // do not move along, so one effect serves many places in a frame.
    void burstAt(Vec3 place);
    bool playing() const { return _playing; }
    int count() const { return int(_particles.all().size()); }

protected:
    void OnEnable() override;
    void OnDisable() override;

    bool _playsAtOnce = false;
    bool _isWide = false;  // on a canvas, widens its box to both edges of the window, with more particles to match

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
    void placeModels();  // brings particles that are models to their places, before each drawing
    // Draws the particles, and returns the rectangle around them in pixels.
    Rect paint(Painter& painter, const Matrix& toPixels, const Matrix* toDepth = nullptr);

    ParticleSimulation _particles{settings};
    bool _playing = false;    // whether it emits particles, or has emitted all and waits for the last to go
    bool _busy = false;       // whether the system has something to do in each frame
    bool _isInWorld = false;  // whether the WorldParticlePainter has it
    const Sprite* _sprite = nullptr;
    Ref<CanvasParticlePainter> _canvasPainter;
    Ref<ModelCopies> _models;
};
