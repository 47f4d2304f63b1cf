#include "ui/maker/HorAndVertLayoutGroup.h"

#include "engine/scene/prefab.h"

CONTENT(HorAndVertLayoutGroup, _nestedLayoutTemplate, _itemsPerNestedGroup)

void HorAndVertLayoutGroup::AddToLayout(SceneObject& item) {
    if (_spawnedContainers.empty() || _spawnedContainers.back().currentCount >= _itemsPerNestedGroup) {
        SceneObject& container = spawn(_nestedLayoutTemplate.Address, object().scope(), &object());
        container.setActive(true);
        _spawnedContainers.push_back({&container});
    }
    ++_spawnedContainers.back().currentCount;
    item.setParent(_spawnedContainers.back().container.get(), false);
}

void HorAndVertLayoutGroup::Clear() {
    for (const Container& each : _spawnedContainers) {
        if (each.container) each.container->destroy();
    }
    _spawnedContainers.clear();
}
