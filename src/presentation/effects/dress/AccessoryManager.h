#pragma once
#include "engine/scene/scene.h"
#include "presentation/effects/dress/AccessoryElement.h"

class DynamicMonoManager;

// Hangs accessories on a character, and takes them off again.
class AccessoryManager : public Component {
public:
    void LoadAccessories(const std::vector<AccessoryElement>& accessories);
    void RemoveAccessories();
    // If there is no such bone, returns false and logs it.
    bool TryGetParentBone(std::string_view boneName, SceneObject*& bone);

private:
    std::vector<Ref<DynamicMonoManager>> _spawnedAccessory;
};
