#pragma once
#include "rewards/api/RewardData.h"

// Mini-games turn these rewards into plain elixir and cards. The amounts depend on the player's level.

struct RewardMiniGameScaledCurrency : RewardOfKind<RewardTypes::MiniGameCurrencyScaled> {
    CurrencyTypes CurrencyType{};
    struct RewardStageScaling RewardStageScaling;
    FIELDS(CurrencyType, RewardStageScaling)
    Json GetRewardAnalytics(int stageIndex) const override;
};
struct RewardScaledCard : RewardOfKind<RewardTypes::MiniGameCardScaled> {
    struct RewardStageScaling RewardStageScaling;
    FIELDS(RewardStageScaling)
    Json GetRewardAnalytics(int stageIndex) const override;
};
