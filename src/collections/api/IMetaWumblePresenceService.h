#pragma once
#include "core/config/ElementId.h"

struct CharacterVisualElement;

// The active Wumbles that stand about in the level. Mini-games have no such service.
class IMetaWumblePresenceService {
public:
    virtual void AddMetaWumbleToSpawn(ElementId id, const CharacterVisualElement& visuals, bool showParticle) = 0;
    virtual void RemoveMetaWumble(ElementId id) = 0;
    // While a Wumble is locked it cannot be added. If it stands in the level already, it stays.
    virtual void LockFromSpawningMetaWumble(ElementId id, bool lock) = 0;

protected:
    ~IMetaWumblePresenceService() = default;
};
