#pragma once
#include "engine/scene/scene.h"
#include "presentation/assets/AssetReference.h"

// Spreads items over rows or columns. Each row or column is an object made from a prefab, and another one is added when
// the last is full.
class HorAndVertLayoutGroup : public Component {
public:
    void AddToLayout(SceneObject& item);
    void Clear();  // also removes the items

protected:
    AssetReference _nestedLayoutTemplate;
    int _itemsPerNestedGroup = 1;

private:
    struct Container {
        Ref<SceneObject> container;
        int currentCount = 0;
    };
    std::vector<Container> _spawnedContainers;
};
