#include "level/layout/LevelScenery.h"

#include "engine/world/model_view.h"
#include "engine/world/world_view.h"

CONTENT(LevelScenery, light, ground, barrierModel)

void LevelScenery::Colour(WorldView& view) const {
    const Vec2 hazeRows = view.light.hazeRows;
    view.light = light;
    view.light.hazeRows = hazeRows;
    view.ground = ground;
}

void LevelScenery::Dress(SceneObject& barrier) const {
    if (auto* model = barrier.getBelow<ModelView>()) model->setModel(barrierModel);
}
