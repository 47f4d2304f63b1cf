#include "level/layout/LevelScenery.h"

#include "engine/scene/template.h"
#include "engine/world/model_view.h"
#include "engine/world/world_view.h"

CONTENT(LevelScenery, light, ground, barrierModel, landmark, look, fog, sound)

static Json sceneryOf(std::string_view background) {
    return background.empty() ? Json() : topComponentsAt(background)["LevelScenery"];
}

LevelScenery::Landmark LevelScenery::LandmarkOf(std::string_view background) {
    const Json scenery = sceneryOf(background);
    return {scenery["landmark"].asText(), scenery["look"]};
}

std::string LevelScenery::SoundOf(std::string_view background) { return sceneryOf(background)["sound"].asText(); }

void LevelScenery::Colour(WorldView& view) const {
    const Vec2 hazeRows = view.light.hazeRows;
    view.light = light;
    view.light.hazeRows = hazeRows;
    view.ground = ground;
}

void LevelScenery::Dress(SceneObject& barrier) const {
    if (auto* model = barrier.getBelow<ModelView>()) model->setModel(barrierModel, look);
}

void LevelScenery::ColourFog(SceneObject& clouds) const {
    if (auto* model = clouds.getBelow<ModelView>()) model->setVars(FogLook());
}

SceneObject& LevelScenery::ShowSky(Vec3 place, const Landmark& risen) {
    SceneObject& sky = spawn("levels/lands/Sky", object().scope(), &object());
    sky.setPosition(place);
    if (auto* air = sky.child("Air")->get<ModelView>()) air->setVars(FogLook());
    if (auto* landmark = sky.child("Landmark")->get<ModelView>()) landmark->setModel(risen.model, risen.look);
    return sky;
}

Json LevelScenery::FogLook() const {
    Json look = fog;
    if (!look.find("sky")) look.set("sky", toJson(light.haze));
    return look;
}
