#include "events/lte/LTEFlagTotals.h"

#include <algorithm>
#include <climits>
#include <numeric>

#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "events/api/LTESettings.h"
#include "events/lte/LTEService.h"
#include "level/api/LevelLayoutSet.h"
#include "level/layout/LevelLayout.h"

std::vector<int> LTEFlagTotals::GetFlagsOfLevels() const {
    const LTESettings* event = _lteService->CurrentLTESettings();
    const auto* campaign = event ? _configService->GetDynamicConfig<LevelLayoutSet>(event->LTEID) : nullptr;
    if (!campaign) return {};
    std::vector<int> flags;
    for (const Asset<LevelLayout>& level : campaign->levels)
        flags.push_back(int(
            std::ranges::count(level->Obstacles, ObstacleRewardTypes::Flag, &ObstacleGridObject::ObstacleRewardType)));
    return flags;
}

static int FlagsBefore(int levelIndex, const std::vector<int>& flags) {
    return std::accumulate(flags.begin(), flags.begin() + std::clamp(levelIndex, 0, int(flags.size())), 0);
}

int LTEFlagTotals::GetTotalFlagsInPreviousLevels() const {
    return FlagsBefore(_campaignProgress->CurrentLevelIndex(), GetFlagsOfLevels());
}

int LTEFlagTotals::GetTotalFlagInLevel() const {
    return FlagsBefore(_campaignProgress->CurrentLevelIndex() + 1, GetFlagsOfLevels()) -
           GetTotalFlagsInPreviousLevels();
}

int LTEFlagTotals::GetAllFlagsInCampaign() const { return FlagsBefore(INT_MAX, GetFlagsOfLevels()); }
