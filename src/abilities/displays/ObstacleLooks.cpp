#include "abilities/displays/ObstacleLooks.h"

#include "abilities/framework/AbilityValues.h"
#include "engine/base/log.h"
#include "level/obstacles/ObstacleInstance.h"
#include "presentation/assets/AddressableFactory.h"

CONTENT(ObstacleLookSettings, _preLoadPfx, TargetSpawnParticles, TargetDestroyParticles, VisualElements)

const VisualElementMapping* ObstacleLookSettings::LookFor(ObstacleRewardTypes type) const {
    for (const VisualElementMapping& look : VisualElements) {
        if (MaskHolds(look.SupportedObstacleTypes, type)) return &look;
    }
    return nullptr;
}

void ObstacleLookSettings::Answer(const RequestObstacleVisualsEvent& request, const ObstacleInstance* obstacle,
                                  int priority, std::string_view who) const {
    if (!obstacle)
        return logError("[{}] Unable to find the obstacle at {} to fill visuals request", who,
                        request.IdPos.ToString());
    const VisualElementMapping* look = LookFor(obstacle->RewardType);
    if (!look) {
        return logError("[{}] Unable to find a visual element entry that would support the obstacle {} ({})", who,
                        obstacle->IdPos().ToString(), enumName(obstacle->RewardType));
    }
    publish(RequestedObstacleVisualsEvent{priority, look->VisualModelAddress.Address, look->DisplayMethod});
}

void ObstacleLookSettings::PreLoad() {
    if (!_preLoadPfx) return;
    AddressableFactory::PreLoadAsset(TargetSpawnParticles);
    AddressableFactory::PreLoadAsset(TargetDestroyParticles);
    for (const VisualElementMapping& look : VisualElements) AddressableFactory::PreLoadAsset(look.VisualModelAddress);
}
