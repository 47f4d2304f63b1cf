#pragma once
#include <string>

#include "engine/data/fields.h"
#include "engine/data/json.h"
#include "engine/scene/scene.h"
#include "engine/world/look.h"

class WorldView;
struct LevelLayout;
struct LevelLayoutSet;

// What a land has of its own, apart from its banks: the light, the colours of the ground and of the clouds, the look of
// the barriers, and the landmark that promises it at the end of the quarry before.
struct Scenery {
    Light light;  // where the haze begins is the view's business
    Ground ground;
    std::string barrierModel, landmark;
    Json look = Json::object();  // variables of both
    std::string sound;           // a label of the sounds' GlobalLTEState: which tunes and which ambience are heard
    Json fog = Json::object();   // variables of the clouds and of the sky behind them, which has the colour of the haze
    FIELDS(light, ground, barrierModel, landmark, look, sound, fog)

    static Scenery Of(std::string_view background);  // by its address; it need not be in the scene
    // What is seen behind the level's last gate: the land of the next level, or after the last one its own with
    // LastLandmark.
    static Scenery Behind(const LevelLayout& level, const LevelLayoutSet& levels);

    void Colour(WorldView& view) const;
    void Dress(SceneObject& barrier) const;
    void ColourClouds(SceneObject& clouds) const;
    // This land's sky, out of which the landmark of another one may rise.
    SceneObject& ShowSky(SceneObject& parent, Vec3 place, const Scenery& risen) const;
};

// Stands on the background of a level, and says what belongs to it.
class LevelScenery : public Component, public Scenery {};
