#pragma once
#include <string>

#include "engine/data/fields.h"
#include "engine/data/json.h"
#include "engine/scene/scene.h"
#include "engine/world/look.h"

class WorldView;
struct LevelLayout;
struct LevelLayoutSet;

// The looks of the land in which a level lies: the light, the colours of the ground and of the clouds, the barriers,
// and the landmark that players see at the end of the level before.
struct Scenery {
    Light light;  // the view keeps its own hazeRows
    Ground ground;
    std::string barrierModel, landmark;
    Json look = Json::object();  // model variables of the barriers and of the landmark
    std::string sound;           // the label of the sounds' GlobalLTEState that selects the tunes and the ambience
    // Model variables of the clouds and of the sky behind them. Without `sky`, the sky has the colour of the haze.
    Json fog = Json::object();
    FIELDS(light, ground, barrierModel, landmark, look, sound, fog)

    // Returns the scenery of the background with this address, which need not be in the scene.
    static Scenery Of(std::string_view background);
    // Returns the scenery behind the level's last gate: the land of the next level. After the last level, it is the
    // level's own land with LastLandmark.
    static Scenery Behind(const LevelLayout& level, const LevelLayoutSet& levels);

    void Colour(WorldView& view) const;
    void Dress(SceneObject& barrier) const;
    void ColourClouds(SceneObject& clouds) const;
    // Shows this land's sky, with the landmark of `risen`, which may be another land.
    SceneObject& ShowSky(SceneObject& parent, Vec3 place, const Scenery& risen) const;
};

// A component of a level's background. It holds the scenery.
class LevelScenery : public Component, public Scenery {};
