#pragma once
#include "engine/base/scope.h"

class IAbilityService;
class IMetaWumblePresenceService;
class MetaWumbleInstance;
class MetaWumbleService;
class SystemUnlockingService;

// Adds the player's active Wumbles to the level, and activates their abilities. Only some of the Wumbles are visible.
// This service is registered late, so that obstacles, gates and workers have been restored before an ability uses them.
class ActiveMetaWumbleSpawner : public LivingObject {
public:
    ActiveMetaWumbleSpawner();

private:
    void BringAll();
    void OnActivated(MetaWumbleInstance& wumble);
    void Place(const MetaWumbleInstance& wumble);

    Inject<MetaWumbleService> _wumbles;
    Inject<IAbilityService> _abilityService;
    Inject<IMetaWumblePresenceService> _presence;
    Inject<SystemUnlockingService> _systemUnlockingService;
};
