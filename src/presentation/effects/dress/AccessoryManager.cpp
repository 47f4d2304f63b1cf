#include "presentation/effects/dress/AccessoryManager.h"

#include "engine/base/log.h"
#include "presentation/assets/AddressableFactory.h"
#include "presentation/effects/Bones.h"

CONTENT(AccessoryManager)

bool AccessoryManager::TryGetParentBone(std::string_view boneName, SceneObject*& bone) {
    bone = FindBone(object(), boneName);
    if (!bone) logError("Could Not find Bone {} on {}", boneName, object().name);
    return bone;
}

void AccessoryManager::LoadAccessories(const std::vector<AccessoryElement>& accessories) {
    RemoveAccessories();  // a model from the pool may still wear those of its last use
    for (const AccessoryElement& element : accessories) {
        SceneObject* bone = nullptr;
        if (!element.AccessoryPrefab.IsSet() || !TryGetParentBone(element.BoneToAttach, bone)) continue;
        DynamicMonoManager* accessory = AddressableFactory::AttachPooledAsset(element.AccessoryPrefab.Address, *bone);
        if (!accessory) continue;
        accessory->object().setLocalPosition(element.LocalOffset);
        accessory->object().setLocalRotation(Quat::fromEuler(element.LocalRotation));
        accessory->object().setLocalScale(element.LocalScale);
        _spawnedAccessory.emplace_back(accessory);
    }
}

void AccessoryManager::RemoveAccessories() {
    for (const Ref<DynamicMonoManager>& accessory : _spawnedAccessory)
        AddressableFactory::ReturnPooledAsset(accessory.get(), true);
    _spawnedAccessory.clear();
}
