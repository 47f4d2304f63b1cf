#pragma once
#include "engine/base/scope.h"

class IAbilityService;
class IMetaWumblePresenceService;
class MetaWumbleInstance;
class MetaWumbleService;
class SystemUnlockingService;

// Brings the player's active Wumbles into the level: some of them stand about in it, and the abilities of all take
// part. This service is made late, so that obstacles, gates and workers have their saved state before an ability looks
// at them.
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
