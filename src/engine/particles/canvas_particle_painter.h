#pragma once
#include "engine/canvas/graphic.h"

class ParticleSystem;

// Draws particle systems on a canvas: those of its own UI element, or those in the world that have `inFront` set.
class CanvasParticlePainter : public Graphic {
public:
    CanvasParticlePainter() { _takesPresses = false; }
    static CanvasParticlePainter& of(SceneObject& object);

    void add(ParticleSystem* system) { _systems.push_back(system); }
    void remove(ParticleSystem* system) { std::erase(_systems, system); }

protected:
    void paint(Painter& painter) override;
    Reach reach() const override { return _isOfTheWorld ? Reach::Anywhere : Reach::Near; }

private:
    bool _isOfTheWorld = false;
    std::vector<ParticleSystem*> _systems;
};
