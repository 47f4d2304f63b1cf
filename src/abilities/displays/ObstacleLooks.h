#pragma once
#include "abilities/api/CampaignAbilityVisualiserSettings.h"
#include "core/types/RewardTypes.h"
#include "level/api/LevelObjectRequests.h"
#include "presentation/assets/AssetReference.h"

class ObstacleInstance;

struct VisualElementMapping {
    int SupportedObstacleTypes = 0;  // bit mask of ObstacleRewardTypes
    AssetReference VisualModelAddress;
    DisplayType DisplayMethod = DisplayType::Base;
    FIELDS(SupportedObstacleTypes, VisualModelAddress, DisplayMethod)
};

// Settings for an ability that changes the appearance of obstacles.
struct ObstacleLookSettings : AbilityVisualiserSettings {
    bool _preLoadPfx = true;
    AssetReference TargetSpawnParticles, TargetDestroyParticles;
    std::vector<VisualElementMapping> VisualElements;

    // Returns the first entry that supports `type`, or null.
    const VisualElementMapping* LookFor(ObstacleRewardTypes type) const;
    // Answers the request with the model for this obstacle. Logs an error if `obstacle` is null or has no matching
    // entry. `who` is the caller's name for the log.
    void Answer(const RequestObstacleVisualsEvent& request, const ObstacleInstance* obstacle, int priority,
                std::string_view who) const;
    void PreLoad() override;
};
