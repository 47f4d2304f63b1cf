#pragma once
#include "rewards/api/RewardData.h"

// The rewards of mini-games, which turn them into plain rewards by the player's stage and score.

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
