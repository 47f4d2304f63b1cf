#include "presentation/visuals/PooledCharacterModel.h"

#include "engine/base/log.h"
#include "engine/world/model_view.h"
#include "presentation/effects/dress/AccessoryManager.h"
#include "presentation/effects/dress/MaterialSwapperManager.h"

PooledCharacterModel::PooledCharacterModel(const CharacterVisualElement& element, Scope& scope, bool isVisible)
    : Visual(AddressableFactory::GetPooledAsset(element.CharacterModel.Address, scope)) {
    if (!Visual) {
        logError("[PooledCharacterModel] Failed to load the character model asset stored at '{}'",
                 element.CharacterModel.Address);
        return;
    }
    if (auto* accessories = Visual->GetReference<AccessoryManager>())
        accessories->LoadAccessories(element.AllAccessories);
    SceneObject& object = Visual->object();
    object.setActive(false);
    object.setLocalScale({1, 1, 1});
    if (auto* swapper = Visual->GetReference<MaterialSwapperManager>()) swapper->SetMaterials(element.Materials());
    SetInFront(true);
    object.setActive(isVisible);
    Animator.Init(Visual->GetReference<::Animator>());
}

void PooledCharacterModel::SetInFront(bool inFront) {
    for (ModelView* model : Visual->object().allBelow<ModelView>()) model->setInFront(inFront);
}
