#pragma once
#include "engine/base/ref.h"
#include "engine/draw/drawing.h"
#include "engine/world/world.h"

class ParticleSystem;

// Draws the particle systems in the world, where nearer objects hide their particles.
class WorldParticlePainter final : public Billboards {
public:
    static WorldParticlePainter& current();
    void add(ParticleSystem* system);
    void remove(ParticleSystem* system);

    void placeModels();  // moves the models to their particles' positions; call this before the world is drawn

    void record(const Matrix& toClip, float resolutionScale, std::vector<Rect>& areas) override;
    void draw(const RenderTarget& target) override;

private:
    std::vector<Ref<ParticleSystem>> _systems;
    Drawing _drawing;
};
