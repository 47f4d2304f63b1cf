#include "tutorial/steps/FTUE_DerizurodoruSpawnProfile.h"

#include "core/save/CampaignProgress.h"
#include "level/derizurodorus/DerizurodoruService.h"

CONTENT(FTUE_DerizurodoruSpawnProfile, _levelAllocation)

std::optional<BlossomSpawnData> FTUE_DerizurodoruSpawnProfile::TryGetSpawn() const {
    for (const LevelAllocation& entry : _levelAllocation) {
        if (!entry.ValidLevelRange.Holds(_campaignProgress->CurrentMainLevelIndex() + 1)) continue;
        const auto& [cell, minutes] = entry.ExplicitPlacement;
        if (entry.UseExplicitPlacement && _blossoms->IsPositionValidSpawn(cell))
            return BlossomSpawnData{cell, TimeSpan::FromMinutes(minutes), TimeSpan::FromMinutes(minutes)};
        return entry.UseDynamicPlacement ? _blossoms->TryGetSpawnOption() : std::nullopt;
    }
    return {};
}
