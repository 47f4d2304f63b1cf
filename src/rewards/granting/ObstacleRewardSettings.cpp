#include "rewards/granting/ObstacleRewardSettings.h"

#include <algorithm>

#include "core/util/Numbers.h"
#include "core/util/Random.h"
#include "engine/base/error.h"
#include "engine/base/log.h"

CONTENT(BasicObstacleRewardListSettings, BasicRewardList, Repeats)
CONTENT(ObstacleRewardSettings, _randomRewardSettings, _gemsRewardSettings, _elixirRewardSettings,
        _trophiesRewardSettings, allMagicObstacleRewards)

static constexpr double ELIXIR_FOR_AN_EMPTY_POOL = 10;

static BasicObstacleReward currencyPayout(CurrencyTypes currency, double amount) {
    return {.RewardType = RewardTypes::DirectCurrency, .CurrencyRewardType = currency, .Value = amount};
}

static BasicObstacleReward chestPayout(ChestTypes chest, int stage) {
    return {.RewardType = RewardTypes::Chest, .ChestRewardType = chest, .Scale = double(stage)};
}

static double drawBetween(double least, double most) { return least + (most - least) * GameRandom->NextFloat(); }

const BasicObstacleReward* BasicObstacleRewardListSettings::TryGetObstacleReward(int index) const {
    if (Repeats && !BasicRewardList.empty()) index %= int(BasicRewardList.size());
    return index >= 0 && size_t(index) < BasicRewardList.size() ? &BasicRewardList[size_t(index)] : nullptr;
}

BasicObstacleReward ObstacleRewardSettings::GetRewardResultType(ObstacleRewardTypes type, int stage) const {
    using enum ObstacleRewardTypes;
    switch (type) {
        case GemsSmall:
        case GemsLarge: return currencyPayout(CurrencyTypes::Gem, GetGemsRewardAmount(type));
        case ElixirSmall:
        case ElixirLarge: return currencyPayout(CurrencyTypes::Elixir, GetElixirRewardAmount(type, stage));
        case TreatBoxA:
        case TreatBoxB:
        case TreatBoxC: return {.RewardType = RewardTypes::TreatBox, .Value = 1};
        case Flag: return currencyPayout(CurrencyTypes::Flag, 1);
        case Trophy: return currencyPayout(CurrencyTypes::Trophy, GetTrophiesRewardAmount(type, stage));
        case MetaObstacle: return GetMetaObstacleReward(stage);
        default: return chestPayout(GetChestReward(type), stage);
    }
}

ChestTypes ObstacleRewardSettings::GetChestReward(ObstacleRewardTypes type) {
    switch (type) {
        case ObstacleRewardTypes::ChestTier1: return ChestTypes::Wooden;
        case ObstacleRewardTypes::ChestTier2: return ChestTypes::Iron;
        case ObstacleRewardTypes::ChestTier3: return ChestTypes::Bronze;
        case ObstacleRewardTypes::ChestTier4: return ChestTypes::Silver;
        case ObstacleRewardTypes::ChestTier5: return ChestTypes::Golden;
        case ObstacleRewardTypes::ChestTier6: return ChestTypes::Royal;
        case ObstacleRewardTypes::ChestTier7: return ChestTypes::Ancient;
        case ObstacleRewardTypes::ChestMagicSmall: return ChestTypes::MagicWumbleSmall;
        case ObstacleRewardTypes::ChestMagicLarge: return ChestTypes::MagicWumbleLarge;
        default: throw Error("obstacleRewardType {} is out of range", enumName(type));
    }
}

double ObstacleRewardSettings::GetGemsRewardAmount(ObstacleRewardTypes type) const {
    const Gems& gems = _gemsRewardSettings;
    switch (type) {
        case ObstacleRewardTypes::GemsSmall: return gems.GemsFromSmallGemObstacles;
        case ObstacleRewardTypes::GemsLarge: return gems.GemsFromLargeGemObstacles;
        case ObstacleRewardTypes::Random:
            return RoundHalfEven(drawBetween(gems.MinGemsFromStandardObstacles, gems.MaxGemsFromStandardObstacles));
        default: return 0;
    }
}

double ObstacleRewardSettings::GetElixirRewardAmount(ObstacleRewardTypes type, int stage) const {
    const Elixir& elixir = _elixirRewardSettings;
    const bool isPlain = type == ObstacleRewardTypes::Random;
    if (isPlain && stage < elixir.RequiredProgressionToSpawn) return 0;
    const double s = isPlain ? stage - elixir.RequiredProgressionToSpawn : stage;
    const double least = elixir.BaseMinAmountToReceive + elixir.MinLinearProgression * s +
                         elixir.MinCoefficient2 * (s * s) + elixir.MinCoefficient3 * (s * s * s);
    const double most = elixir.BaseMaxAmountToReceive + elixir.MaxLinearProgression * s +
                        elixir.MaxCoefficient2 * (s * s) + elixir.MaxCoefficient3 * (s * s * s);
    float multiplier = 0;
    if (isPlain) multiplier = elixir.StandardObstacleMultiplier;
    if (type == ObstacleRewardTypes::ElixirSmall) multiplier = elixir.SmallElixirObstacleMultiplier;
    if (type == ObstacleRewardTypes::ElixirLarge) multiplier = elixir.LargeElixirObstacleMultiplier;
    return RoundHalfEven(std::max(1.0, drawBetween(least, most)) * multiplier);
}

double ObstacleRewardSettings::GetTrophiesRewardAmount(ObstacleRewardTypes type, int stage) const {
    const Trophies& trophies = _trophiesRewardSettings;
    const bool isPlain = type == ObstacleRewardTypes::Random;
    if (isPlain && stage < trophies.RequiredProgressionToSpawn) return 0;
    const double s = isPlain ? stage - trophies.RequiredProgressionToSpawn : stage;
    const double drawn = drawBetween(trophies.BaseMinAmountToReceive + s * trophies.MinLinearProgression,
                                     trophies.BaseMaxAmountToReceive + s * trophies.MaxLinearProgression);
    float multiplier = 0;
    if (isPlain) multiplier = trophies.StandardObstacleMultiplier;
    if (type == ObstacleRewardTypes::Trophy) multiplier = trophies.TrophyObstacleMultiplier;
    return RoundHalfEven(std::max(1.0, drawn) * multiplier);
}

BasicObstacleReward ObstacleRewardSettings::GetMetaObstacleReward(int stage) const {
    if (allMagicObstacleRewards.empty()) {
        logError("ObstacleRewardSettings for Magic Obstacles reward pool is empty {}", name());
        return currencyPayout(CurrencyTypes::Elixir, ELIXIR_FOR_AN_EMPTY_POOL);
    }
    const RewardHolder& drawn = allMagicObstacleRewards[GameRandom->NextInt(int(allMagicObstacleRewards.size()))];
    switch (drawn.RewardType) {
        case RewardTypes::DirectCurrency: {
            const auto& reward = *drawn.GetRewardType<RewardCurrency>();
            return currencyPayout(reward.CurrencyType, reward.Amount);
        }
        case RewardTypes::CurrencyRewardWithStageScaling: {
            const auto& reward = *drawn.GetRewardType<RewardCurrencyWithStageScaling>();
            return currencyPayout(reward.CurrencyType, reward.GetMilestoneRewardAmount(stage));
        }
        case RewardTypes::Chest: return chestPayout(drawn.GetRewardType<RewardChest>()->ChestType, stage);
        default: throw Error("A magic obstacle cannot pay {}", enumName(drawn.RewardType));
    }
}

void ObstacleRewardSettings::Loaded(const Json& json, FieldReader& reader) {
    for (const RewardHolder& reward : allMagicObstacleRewards) {
        using enum RewardTypes;
        const RewardTypes kind = reward.RewardType;
        if (kind != DirectCurrency && kind != CurrencyRewardWithStageScaling && kind != Chest)
            reader.error(json["allMagicObstacleRewards"], format("a magic obstacle cannot pay {}", enumName(kind)));
    }
}
