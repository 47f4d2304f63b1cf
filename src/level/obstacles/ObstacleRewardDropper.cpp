#include "level/obstacles/ObstacleRewardDropper.h"

#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/CampaignData.h"
#include "core/util/Numbers.h"
#include "core/util/Random.h"
#include "engine/base/log.h"
#include "level/api/IncomeGeneratorMessages.h"
#include "level/api/PickupMessages.h"
#include "level/gates/CheckPointStatService.h"
#include "level/layout/LevelLayout.h"
#include "level/obstacles/ObstacleInstance.h"
#include "rewards/cards/CardService.h"
#include "rewards/cards/TreatBoxService.h"
#include "rewards/granting/ObstacleRewardSettings.h"

ObstacleRewardDropper::ObstacleRewardDropper() {
    on([this](const TotalIncomePerSecondRefreshedEvent& income) {
        _currentTotalIncomePerSecond = income.currentTotalIncomePerSecond;
    });
}

const ObstacleRewardSettings& ObstacleRewardDropper::Settings() const {
    return _configService->NeedDynamicConfig<ObstacleRewardSettings>();
}

bool ObstacleRewardDropper::Drop(const ObstacleInstance& obstacle, const LevelLayout& layout, int plainOnesBefore,
                                 ObstacleModifiedAnalyticEvent& report) {
    std::optional<BasicObstacleReward> reward = Choose(obstacle, layout, plainOnesBefore);
    if (!reward) return false;
    switch (reward->RewardType) {
        case RewardTypes::CurrencyInSeconds:
        case RewardTypes::DirectCurrency:
        case RewardTypes::CurrencyRewardWithStageScaling:
            if (reward->CurrencyRewardType == CurrencyTypes::Gem && AreGemsDoubled()) reward->Value *= 2;
            publish(SpawnLevelCurrencyEvent{reward->CurrencyRewardType, reward->Value, obstacle.IdPos()});
            report.RewardType = enumName(reward->CurrencyRewardType);
            report.RewardAmount = reward->Value;
            break;
        case RewardTypes::Chest:
            publish(SpawnLevelChestEvent{reward->ChestRewardType, obstacle.IdPos(), Truncate<int>(reward->Scale)});
            report.RewardType = enumName(reward->ChestRewardType);
            break;
        case RewardTypes::TreatBox:
            publish(SpawnLevelTreatBoxEvent{obstacle.RewardType, obstacle.IdPos()});
            report.RewardType = enumName(reward->TreatBoxStatType);
            break;
        default: break;
    }
    // Save at the end of the frame, when the broken obstacle has been removed from the save data.
    publish(SaveGameEvent{.EndOfFrame = true, .Source = "ObstacleReward"});
    return true;
}

std::optional<BasicObstacleReward> ObstacleRewardDropper::Choose(const ObstacleInstance& obstacle,
                                                                 const LevelLayout& layout, int plainOnesBefore) {
    const ObstacleGridObject& planned = obstacle.ObstacleLevelData;
    const int stage = planned.ForceOverrideScalingLevel ? planned.OverrideScalingLevel
                                                        : _campaignProgress->CurrentRewardProgressionLevel();
    if (obstacle.RewardType != ObstacleRewardTypes::Random)
        return Settings().GetRewardResultType(obstacle.RewardType, stage);

    const BasicObstacleRewardListSettings* list = layout.BasicObstacleRewardListSettings.get();
    const BasicObstacleReward* entry = list ? list->TryGetObstacleReward(plainOnesBefore) : nullptr;
    if (!entry) {
        return BasicObstacleReward{.RewardType = RewardTypes::CurrencyInSeconds,
                                   .CurrencyRewardType = CurrencyTypes::Gold,
                                   .Value = GetGoldInSeconds(Settings().GetSecondsOfGoldRewardAmount())};
    }

    const int scale = _activeCampaign->IsEvent() ? Truncate<int>(entry->Scale) : stage;
    if (const auto shovel =
            _cardInfo->TryGetStatCardValue(CardStatTypes::GlobalChanceOfLegendaryChestFromBasicObstacles)) {
        if (*shovel <= 0) {
            logError("Golden Shovel CardModifier is less than or equal to 0. This should not be possible.");
            return {};
        }
        if (GoldenShovelFindsChest(*entry))
            return Roll({.RewardType = RewardTypes::Chest, .ChestRewardType = ChestTypes::Legendary}, scale);
    }
    return Roll(*entry, scale);
}

BasicObstacleReward ObstacleRewardDropper::Roll(const BasicObstacleReward& entry, int stage) const {
    BasicObstacleReward reward{entry.RewardType, entry.ChestRewardType, entry.CurrencyRewardType};
    if (entry.RewardType == RewardTypes::Chest) {
        reward.Scale = stage;
    } else if (entry.RewardType == RewardTypes::CurrencyRewardWithStageScaling) {
        reward.Value = entry.CurrencyRewardType == CurrencyTypes::Gem
                           ? Settings().GetGemsRewardAmount(ObstacleRewardTypes::Random)
                           : Settings().GetElixirRewardAmount(ObstacleRewardTypes::Random, stage);
    } else if (entry.RewardType == RewardTypes::CurrencyInSeconds) {
        reward.Value = GetGoldInSeconds(float(entry.Value));
    } else if (entry.RewardType == RewardTypes::DirectCurrency) {
        reward.Value = entry.Value;
    }
    return reward;
}

// Counts the rewards of plain obstacles for the Golden Shovel card. Once the count has reached the card's threshold, a
// gold reward becomes a legendary chest, and the count restarts at 0.
bool ObstacleRewardDropper::GoldenShovelFindsChest(const BasicObstacleReward& entry) {
    double& count = _playerDataService->MainSection<CampaignData>()->TotalDestroyedBaseObstacles;
    logInfo("TotalDestroyedBaseObstacles incremented by 1 to total of {}", ++count);
    const int threshold = _scope->get<CardService>().CalculateObstaclesThresholdForGoldenShovel();
    if (count < threshold || entry.RewardType != RewardTypes::CurrencyInSeconds) return false;
    count = 0;
    logInfo("Legendary Chest rewarded from Golden Shovel card. TotalDestroyedBaseObstacles reset to 0.");
    return true;
}

bool ObstacleRewardDropper::AreGemsDoubled() const {
    const auto chance = _cardInfo->TryGetStatCardValue(CardStatTypes::GlobalRewardGemsFromObstacleChance);
    return chance && *chance >= GameRandom->NextFloat();
}

double ObstacleRewardDropper::GetGoldInSeconds(float seconds) const {
    const float treats = float(_treatBoxService->ModifyValue(TreatBoxStatTypes::TreatBoxBaseObstacleProfit, seconds));
    const float gates =
        float(_checkPointStatService->ModifyValue(CheckPointStatTypes::CheckPointBaseObstacleProfit, treats));
    const float card = float(_cardInfo->TryGetStatCardValue(CardStatTypes::GlobalBaseObstacleProfit).value_or(1));
    return _currentTotalIncomePerSecond * (gates * card);
}
