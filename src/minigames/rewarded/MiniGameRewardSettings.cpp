#include "minigames/rewarded/MiniGameRewardSettings.h"

#include <algorithm>

#include "engine/base/error.h"
#include "minigames/rewarded/ScaledRewards.h"
#include "rewards/chests/ChestSettings.h"

CONTENT(MinigameRewardProfile, Rewards)
CONTENT(StandardRewardedMiniGameSettings, BASE(BaseMiniGameSettings), OverrideRewards, RewardProfile)

MiniGamePrize MiniGamePrize::Of(const MiniGameRewardBase& reward, int levelIndex) {
    const RewardData* data = reward.RewardHolder.RewardData.get();
    if (const auto* cards = dynamic_cast<const RewardScaledCard*>(data))
        return {.Cards = int(cards->RewardStageScaling.GetScaling(levelIndex))};
    if (const auto* currency = dynamic_cast<const RewardMiniGameScaledCurrency*>(data))
        return {.Elixir = currency->RewardStageScaling.GetScaling(levelIndex)};
    return {};
}

MiniGamePrize& MiniGamePrize::operator+=(const MiniGamePrize& more) {
    Elixir += more.Elixir;
    Cards += more.Cards;
    return *this;
}

const JDReward& MinigameRewardProfile::GetReward(int points) const {
    if (Rewards.empty()) throw Error("{} has no rewards", address());
    const auto next = std::ranges::find_if(Rewards, [=](const JDReward& each) { return each.PointsNeeded > points; });
    return next == Rewards.end() ? Rewards.back() : *next;
}

const JDReward* MinigameRewardProfile::GetLastReward(int points) const {
    const auto found = std::ranges::find_if(Rewards, [=](const JDReward& each) { return each.PointsNeeded >= points; });
    return found == Rewards.end() ? nullptr : &*found;
}

std::vector<JDReward> MinigameRewardProfile::GetAllReward(int points) const {
    std::vector<JDReward> reached = Rewards;
    std::erase_if(reached, [=](const JDReward& each) { return each.PointsNeeded > points; });
    return reached;
}

void MinigameRewardProfile::Loaded(const Json& json, FieldReader& reader) {
    if (Rewards.empty()) reader.error(json, "a profile needs at least one of its Rewards");
    if (!std::ranges::is_sorted(Rewards, {}, &JDReward::PointsNeeded))
        reader.error(json["Rewards"], "the Rewards must stand in the order of their points");
    for (const JDReward& each : Rewards) {
        if (!each.Reward) reader.error(json["Rewards"], format("there is no Reward for {} points", each.PointsNeeded));
    }
    std::erase_if(Rewards, [](const JDReward& each) { return !each.Reward; });
}

void StandardRewardedMiniGameSettings::Loaded(const Json& json, FieldReader& reader) {
    if (!contentExists(json["MiniGameManager"], reader)) reader.error(json, "a mini-game needs a MiniGameManager");
    if (!RewardProfile) reader.error(json, "a mini-game needs a RewardProfile");
}
