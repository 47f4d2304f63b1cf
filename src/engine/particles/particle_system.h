#pragma once
#include "engine/particles/particles.h"
#include "engine/scene/scene.h"

class ModelCopies;
class Painter;
class ParticleGraphic;
struct Sprite;

// Emits small pictures or models that fly and fade, in the world or on the canvas where its object is. It costs nothing
// until somebody plays it. An effect is a template in content/particles/, of one system or several:
//
//     {"components": {"ParticleSystem": {"sprite": "crumb", "bursts": [{"count": [5, 8]}], "gravity": 9}},
//      "children": [{"components": {"ParticleSystem": {"sprite": "puff", "rate": 20, "duration": 0.2}}}]}
class ParticleSystem : public Component {
public:
    ParticleSettings settings;

    // These also go for the systems below, unless told otherwise.
    void play(bool withChildren = true);
    void stop(bool withChildren = true);   // emits no more; what flies lives on
    void clear(bool withChildren = true);  // stops, and nothing is left
    void turn(float degrees);              // all particles, those to come too; they spin no more
    // Moves there and emits all bursts at once. What flies stays behind, so one effect serves many places in a frame.
    void burstAt(Vec3 place);
    bool playing() const { return _playing; }
    int count() const { return int(_particles.all().size()); }

protected:
    void OnEnable() override;
    void OnDisable() override;

    bool _playsAtOnce = false;
    bool _isWide = false;  // on a canvas, its box reaches to both edges of the window, and is no emptier for that

private:
    friend class ParticleGraphic;
    friend class WorldParticles;
    void each(bool withChildren, void (ParticleSystem::*action)());
    void playThis();
    void widen();
    void burstThis();
    void wake();
    void stopThis();
    void clearThis();
    void advance();
    void rest();
    void placeModels();  // before each drawing
    // Gives the rectangle around all that it has painted, in pixels.
    Rect paint(Painter& painter, const Matrix& toPixels, const Matrix* toDepth = nullptr);

    Particles _particles{settings};
    bool _playing = false;    // emits, or has emitted all and waits for the last to go
    bool _busy = false;       // something is to be done each frame
    bool _isInWorld = false;  // among the WorldParticles
    const Sprite* _sprite = nullptr;
    Ref<ParticleGraphic> _graphic;
    Ref<ModelCopies> _models;
};
