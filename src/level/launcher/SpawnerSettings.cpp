#include "level/launcher/SpawnerSettings.h"

#include <algorithm>

CONTENT(SpawnerSettings, BonusBoxWumbleCatchupReward, BoxGem, BonusTimerRewards, FreeTimerReward)

int BoxGemData::GetGemCost(int index) const { return GemCosts[size_t(std::clamp(index, 0, int(GemCosts.size()) - 1))]; }

std::string SpawnerSettings::GetRewardID(const RewardData* reward) const {
    const auto holdsIt = [reward](const Asset<Reward>& asset) {
        return asset && asset->RewardHolder.RewardData.get() == reward;
    };
    if (holdsIt(BonusBoxWumbleCatchupReward)) return std::string(BonusBoxWumbleCatchupReward.name());
    for (const BonusBoxRewardType& pool : BonusTimerRewards.AllBonusBoxRewards) {
        for (const BonusTimerReward* entry : pool.GetAllRewards()) {
            if (holdsIt(entry->Reward)) return std::string(entry->Reward.name());
        }
    }
    return "";
}

void SpawnerSettings::Loaded(const Json& json, FieldReader& reader) {
    if (BoxGem.GemCosts.empty()) {
        reader.error(json, "BoxGem needs GemCosts");
        BoxGem.GemCosts = {10};
    }
    if (!BonusBoxWumbleCatchupReward || !FreeTimerReward.Reward)
        reader.error(json, "BonusBoxWumbleCatchupReward and the Reward of FreeTimerReward are needed");
    const BonusBoxRewardType* free = BonusTimerRewards.FirstPool(BonusBoxRewardTypes::Free);
    if (!free || free->AllUnlimitedRewards.empty())
        reader.error(json, "AllBonusBoxRewards needs a Free pool with an unlimited reward");
}
