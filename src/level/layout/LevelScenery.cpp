#include "level/layout/LevelScenery.h"

#include "engine/scene/prefab.h"
#include "engine/world/model_view.h"
#include "engine/world/world_view.h"
#include "level/api/LevelLayoutSet.h"
#include "level/layout/Countryside.h"
#include "level/layout/LevelLayout.h"

CONTENT(LevelScenery, BASE(Scenery))

Scenery Scenery::Of(std::string_view background) {
    Scenery scenery;
    if (background.empty()) return scenery;
    const Json components = topComponentsAt(background);
    if (const Json* found = components.find("LevelScenery")) fromJson(scenery, *found, {background});
    return scenery;
}

Scenery Scenery::Behind(const LevelLayout& level, const LevelLayoutSet& levels) {
    const bool isLast = levels.IsLastLevel(level.Id()) && !levels.LastLandmark.empty();
    const LevelLayout* next = isLast ? nullptr : levels.GetLevel(levels.GetNextLevelId(level.Id()));
    Scenery scenery = Of((next ? *next : level).BackgroundAddressableId);
    if (isLast) {
        scenery.landmark = levels.LastLandmark;
        scenery.look = Json::object();
    }
    return scenery;
}

void Scenery::Colour(WorldView& view) const {
    const Vec2 hazeRows = view.light.hazeRows;
    view.light = light;
    view.light.hazeRows = hazeRows;
    view.ground = ground;
}

void Scenery::Dress(SceneObject& barrier) const {
    if (auto* model = barrier.getBelow<ModelView>()) model->setModel(barrierModel, look);
}

static Json colours(const Scenery& scenery) {
    Json colours = scenery.fog;
    if (!colours.find("sky")) colours.set("sky", toJson(scenery.light.haze));
    return colours;
}

void Scenery::ColourClouds(SceneObject& clouds) const {
    if (auto* model = clouds.getBelow<ModelView>()) model->setVars(colours(*this));
    if (auto* aside = clouds.getBelow<Countryside>()) aside->SetLook(colours(*this));
}

SceneObject& Scenery::ShowSky(SceneObject& parent, Vec3 place, const Scenery& risen) const {
    SceneObject& sky = spawn("levels/lands/Sky", parent.scope(), &parent);
    sky.setPosition(place);
    ColourClouds(*sky.child("Air"));
    if (auto* landmark = sky.child("Landmark")->get<ModelView>()) landmark->setModel(risen.landmark, risen.look);
    return sky;
}
