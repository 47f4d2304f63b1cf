#pragma once
#include "engine/scene/scene.h"
#include "engine/world/look.h"

class WorldView;

// Stands on the background of a level and brings what goes with it: the light, the colours of the ground, and the look
// of the barriers.
class LevelScenery : public Component {
public:
    void Colour(WorldView& view) const;
    void Dress(SceneObject& barrier) const;

protected:
    Light light;  // where the haze begins is the view's business
    Ground ground;
    std::string barrierModel;
};
