#include "level/derizurodorus/DerizurodoruSettings.h"

#include <algorithm>

#include "core/util/Random.h"

CONTENT(DerizurodoruSettings, Version, IsEnabled, MaxConcurrentBlossoms, SupportedDestroyObstacleRewardsMask,
        SupportedTargetObstacleRewardsMask, LevelSettings, SpawnConsiderationPoints, SystemPriority,
        ResetClaimLimitInHours, ClaimLimit)

int DerizurodoruSettings::Range::Draw() const { return y <= x ? x : GameRandom->Range(x, y + 1); }

const DerizurodoruSettings::LevelSettingsData* DerizurodoruSettings::ForLevelIndex(int levelIndex) const {
    const auto found = std::ranges::find_if(
        LevelSettings, [&](const auto& each) { return each.ValidLevelRange.Holds(levelIndex + 1); });
    return found == LevelSettings.end() ? nullptr : &*found;
}
