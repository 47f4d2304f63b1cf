#pragma once
#include "engine/scene/scene.h"
#include "presentation/effects/dress/AccessoryElement.h"

class DynamicMonoManager;

// Attaches accessories to a character's bones, and removes them. LoadAccessories replaces what the character wears.
class AccessoryManager : public Component {
public:
    void LoadAccessories(const std::vector<AccessoryElement>& accessories);
    void RemoveAccessories();
    // Finds a bone by name. If there is none, logs an error and returns false.
    bool TryGetParentBone(std::string_view boneName, SceneObject*& bone);

private:
    std::vector<Ref<DynamicMonoManager>> _spawnedAccessory;
};
