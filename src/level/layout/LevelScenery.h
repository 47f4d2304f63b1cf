#pragma once
#include <string>

#include "engine/data/fields.h"
#include "engine/data/json.h"
#include "engine/scene/scene.h"
#include "engine/world/look.h"

class WorldView;
struct LevelLayout;
struct LevelLayoutSet;

// The visual style of a level's surroundings: the light, the colours of the ground and the clouds, the barriers, and
// the landmark that players see at the end of the previous level.
struct Scenery {
    Light light;  // hazeRows is ignored, because the view keeps its own
    Ground ground;
    std::string barrierModel, landmark;
    Json look = Json::object();  // model variables of the barriers and of the landmark
    // Selects the music and the ambience in the main campaign: a label of the audio parameter GlobalLTEState. Ignored
    // in events.
    std::string sound;
    // Model variables of the clouds and of the sky behind them. `sky` defaults to the colour of the haze.
    Json fog = Json::object();
    FIELDS(light, ground, barrierModel, landmark, look, sound, fog)

    // Returns the scenery defined by the background at this address, without spawning the background.
    static Scenery Of(std::string_view background);
    // Returns the scenery that is visible behind the level's last gate: that of the next level. For the last level,
    // returns its own scenery, with LastLandmark if that is set.
    static Scenery Behind(const LevelLayout& level, const LevelLayoutSet& levels);

    void Colour(WorldView& view) const;
    void Dress(SceneObject& barrier) const;
    void ColourClouds(SceneObject& clouds) const;
    // Spawns this scenery's sky at `place`. The landmark comes from `risen`, which may be another scenery.
    SceneObject& ShowSky(SceneObject& parent, Vec3 place, const Scenery& risen) const;
};

// Attaches scenery settings to a level's background.
class LevelScenery : public Component, public Scenery {};
