#include "rewards/ui/screen/ChestRenderTextureController.h"

#include "engine/scene/prefab.h"
#include "engine/world/showcase.h"
#include "presentation/assets/AddressableFactory.h"

CONTENT(ChestRenderTextureController, renderParent, chestParent, camera)

void ChestRenderTextureController::SetChestVisual(DynamicMonoManager& chestModel) {
    _spawnedChestModel = &chestModel;
    SceneObject& model = chestModel.object();
    model.setParent(chestParent.get(), false);
    model.setLocalPosition({});
    model.setLocalRotation({});
}

void ChestRenderTextureController::ResetChests() {
    AddressableFactory::ReturnPooledAsset(_spawnedChestModel.get(), true);
    _spawnedChestModel = nullptr;
    SetControllerActive(false);
}
