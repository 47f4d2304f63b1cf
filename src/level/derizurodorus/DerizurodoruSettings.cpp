#include "level/derizurodorus/DerizurodoruSettings.h"

#include <algorithm>
#include <cmath>

#include "core/util/Random.h"

CONTENT(DerizurodoruSettings, Version, IsEnabled, MaxConcurrentBlossoms, SupportedDestroyObstacleRewardsMask,
        SupportedTargetObstacleRewardsMask, LevelSettings, SpawnConsiderationPoints, MinutesRoundedTo, LongestInHours,
        SystemPriority, ResetClaimLimitInHours, ClaimLimit)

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

// Returns at least MinutesRoundedTo, so that the player has time to claim a blossom that can be reached immediately.
TimeSpan DerizurodoruSettings::TimeOfBloom(double seconds) const {
    const double step = 60.0 * MinutesRoundedTo, most = 3600.0 * LongestInHours;
    return TimeSpan::FromSeconds(std::max(step, std::min(step * std::ceil(seconds / step), most)));
}
