#include "abilities/framework/ModelCache.h"

#include "core/config/GlobalElementRegister.h"
#include "engine/base/log.h"

bool ModelCache::HasModelLoaded(ElementId characterId) const {
    const auto entry = _loadedInstances.find(characterId);
    return entry != _loadedInstances.end() && !entry->second.expired();
}

Task<ModelClaim> ModelCache::LoadModelAsync(ElementId characterId) {
    while (_pendingLoads[characterId]) co_await nextFrame();
    if (ModelClaim loaded = _loadedInstances[characterId].lock()) co_return loaded;

    const auto* character = _elements->TryGetElement<IVisualisedCharacter>(characterId);
    if (!character) {
        logError("[ModelCache] Failed to load the IVisualisedCharacter instance stored under the ID '{}'",
                 characterId.ToString());
        co_return nullptr;
    }
    Living load;
    _pendingLoads[characterId] = &load;
    const HolderVisuals visuals =
        co_await VisualCharacterUtility::LoadHolderVisualsAsync(character->CharacterVisualElement(), *_scope);
    if (!visuals.Model) {
        logError("[ModelCache] Failed to load the display model stored for the visual character '{}'",
                 _elements->GetElementName(characterId));
        co_return nullptr;
    }
    const auto instance = std::make_shared<CharacterInstance>(characterId, visuals);
    instance->SetInFront(false);  // it stays for minutes, and must not show through popups
    _loadedInstances[characterId] = instance;
    co_return instance;
}
