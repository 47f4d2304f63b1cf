#pragma once
#include "engine/scene.h"
#include "engine/task.h"
#include "presentation/assets/AssetReference.h"

class DynamicMonoManager;

// Something that a character wears or holds.
struct AccessoryElement {
    AssetReference AccessoryPrefab;
    std::string BoneToAttach;  // an object below the character, or a part of its model
    Vec3 LocalOffset, LocalRotation, LocalScale{1, 1, 1};
    FIELDS(AccessoryPrefab, BoneToAttach, LocalOffset, LocalRotation, LocalScale)
};

// Hangs accessories on a character, and takes them off again.
class AccessoryManager : public Component {
public:
    Task<> LoadAccessories(std::vector<AccessoryElement> accessories);
    void RemoveAccessories();
    bool TryGetParentBone(std::string_view boneName, SceneObject*& bone);  // logs that there is none

private:
    std::vector<Ref<DynamicMonoManager>> _spawnedAccessory;
};
