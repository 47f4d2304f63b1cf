#pragma once
#include "engine/base/ref.h"
#include "engine/draw/drawing.h"
#include "engine/world/world.h"

class ParticleSystem;

// Draws all systems whose particles fly among the things of the world.
class WorldParticlePainter final : public Billboards {
public:
    static WorldParticlePainter& current();
    void add(ParticleSystem* system);
    void remove(ParticleSystem* system);

    void placeModels();  // brings particles that are models to their places, before the world is drawn

    void record(const Matrix& toClip, float resolutionScale, std::vector<Rect>& areas) override;
    void draw(const RenderTarget& target) override;

private:
    std::vector<Ref<ParticleSystem>> _systems;
    Drawing _drawing;
};
