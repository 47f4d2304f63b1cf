#include "level/derizurodorus/DerizurodoruSettings.h"

#include <algorithm>

#include "core/util/Random.h"

CONTENT(DerizurodoruSettings, Version, IsEnabled, MaxConcurrentBlossoms, SupportedDestroyObstacleRewardsMask,
        SupportedTargetObstacleRewardsMask, LevelSettings, SpawnConsiderationPoints, MinutesRoundedTo, SystemPriority,
        ResetClaimLimitInHours, ClaimLimit)

void DerizurodoruSettings::Loaded(const Json& json, FieldReader& reader) {
    if (MinutesRoundedTo > 0) return;
    reader.error(json, "MinutesRoundedTo must be at least 1");
    MinutesRoundedTo = 5;
}

int DerizurodoruSettings::Range::Draw() const { return y <= x ? x : GameRandom->Range(x, y + 1); }

const DerizurodoruSettings::LevelSettingsData* DerizurodoruSettings::ForLevelIndex(int levelIndex) const {
    const auto found = std::ranges::find_if(
        LevelSettings, [&](const auto& each) { return each.ValidLevelRange.Holds(levelIndex + 1); });
    return found == LevelSettings.end() ? nullptr : &*found;
}
