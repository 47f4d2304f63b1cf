#pragma once
#include "engine/scene/scene.h"
#include "presentation/assets/AssetReference.h"

// Distributes items over rows or columns. Each row or column is spawned from a prefab when the previous one is full.
class HorAndVertLayoutGroup : public Component {
public:
    void AddToLayout(SceneObject& item);
    void Clear();  // also destroys the items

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
