#pragma once
#include "abilities/api/CampaignAbilityVisualiserSettings.h"
#include "core/types/RewardTypes.h"
#include "level/api/LevelObjectRequests.h"
#include "presentation/assets/AssetReference.h"

class ObstacleInstance;

struct VisualElementMapping {
    int SupportedObstacleTypes = 0;  // a bit for each of the ObstacleRewardTypes
    AssetReference VisualModelAddress;
    DisplayType DisplayMethod = DisplayType::Base;
    FIELDS(SupportedObstacleTypes, VisualModelAddress, DisplayMethod)
};

// The display settings of a kind of ability that changes how obstacles look.
struct ObstacleLookSettings : AbilityVisualiserSettings {
    bool _preLoadPfx = true;
    AssetReference TargetSpawnParticles, TargetDestroyParticles;
    std::vector<VisualElementMapping> VisualElements;

    const VisualElementMapping* LookFor(ObstacleRewardTypes type) const;  // the first entry that fits, or null
    // Answers the request with the look for this obstacle. If the obstacle is null or no look fits, logs an error in
    // the name of `who`.
    void Answer(const RequestObstacleVisualsEvent& request, const ObstacleInstance* obstacle, int priority,
                std::string_view who) const;
    void PreLoad() override;
};
