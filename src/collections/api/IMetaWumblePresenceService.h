#pragma once
#include "core/config/ElementId.h"

struct CharacterVisualElement;

// Manages the active Wumbles that stand around in the level. Mini-games do not have this service.
class IMetaWumblePresenceService {
public:
    virtual void AddMetaWumbleToSpawn(ElementId id, const CharacterVisualElement& visuals, bool showParticle) = 0;
    virtual void RemoveMetaWumble(ElementId id) = 0;
    // A locked Wumble cannot be added. If it is already in the level, it stays there.
    virtual void LockFromSpawningMetaWumble(ElementId id, bool lock) = 0;

protected:
    ~IMetaWumblePresenceService() = default;
};
