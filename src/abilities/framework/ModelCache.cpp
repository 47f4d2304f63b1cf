#include "abilities/framework/ModelCache.h"

#include "core/config/GlobalElementRegister.h"
#include "engine/base/log.h"

bool ModelCache::HasModelLoaded(ElementId characterId) const {
    const auto entry = _loadedInstances.find(characterId);
    return entry != _loadedInstances.end() && !entry->second.expired();
}

ModelClaim ModelCache::LoadModel(ElementId characterId) {
    if (ModelClaim loaded = _loadedInstances[characterId].lock()) return loaded;

    const auto* character = _elements->TryGetElement<IVisualisedCharacter>(characterId);
    if (!character) {
        logError("[ModelCache] Failed to load the IVisualisedCharacter instance stored under the ID '{}'",
                 characterId.ToString());
        return nullptr;
    }
    const auto instance =
        std::make_shared<CharacterInstance>(characterId, character->CharacterVisualElement(), *_scope);
    if (!instance->Visual) {
        logError("[ModelCache] Failed to load the display model stored for the visual character '{}'",
                 _elements->GetElementName(characterId));
        return nullptr;
    }
    instance->SetInFront(false);  // the model stays for minutes, and must not be drawn over popups
    _loadedInstances[characterId] = instance;
    return instance;
}
