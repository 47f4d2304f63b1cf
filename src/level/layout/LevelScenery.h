#pragma once
#include <string>

#include "engine/data/json.h"
#include "engine/scene/scene.h"
#include "engine/world/look.h"

class WorldView;

// Stands on the background of a level and brings what goes with that land: the light, the colours of the ground and of
// the clouds, the look of the barriers, and the landmark that promises this quarry at the end of the one before.
class LevelScenery : public Component {
public:
    struct Landmark {
        std::string model;
        Json look = Json::object();
    };
    // Of a background that need not be placed anywhere.
    static Landmark LandmarkOf(std::string_view background);
    static std::string SoundOf(std::string_view background);
    Landmark OwnLandmark() const { return {landmark, look}; }

    void Colour(WorldView& view) const;
    void Dress(SceneObject& barrier) const;
    void ColourFog(SceneObject& fog) const;
    // Behind a gate at this place. It stays when the fog has gone.
    SceneObject& ShowSky(Vec3 place, const Landmark& risen);

protected:
    Json FogLook() const;

    Light light;  // where the haze begins is the view's business
    Ground ground;
    std::string barrierModel, landmark;
    Json look = Json::object();  // variables of both
    std::string sound;           // a label of the sounds' GlobalLTEState: which tunes and which ambience are heard
    Json fog = Json::object();   // variables of the clouds and of the sky behind them, which has the colour of the haze
};
