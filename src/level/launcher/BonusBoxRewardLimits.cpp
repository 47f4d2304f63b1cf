#include "level/launcher/BonusBoxRewardLimits.h"

#include "backend/cohorting/CohortingService.h"
#include "core/config/ConfigService.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/SpawnerData.h"
#include "core/time/ITimeService.h"
#include "level/api/GateMessages.h"
#include "level/launcher/SpawnerSettings.h"
#include "rewards/api/RewardResults.h"
#include "shop/api/ShopMessages.h"

static constexpr const char* BuyersCohort = "BonusBoxSegment";

BonusBoxRewardLimits::BonusBoxRewardLimits() : _settings(_configService->NeedDynamicConfig<SpawnerSettings>()) {
    on([this](const IAPPurchasedEvent&) { StartPurchaserSegment(); });
    on([this](const GateOpenedEvent& gate) {
        if (gate.PlayTransition && _stateData) _stateData->TotalGemBoxBoughtPerCheckpoint = 0;
    });
    on([this](const GetSaveDataEvent& sections) { _stateData = sections.GetSaveData<SpawnerData>(); });
    on([this](const SaveDataLoadedEvent&) {
        PostProcessCohortingProfiles();
        _timeService->AddBatchTick(callback(&BonusBoxRewardLimits::Tick));
    });
}

void BonusBoxRewardLimits::Tick() {
    const int64_t now = _timeService->NowTicks();
    const auto isOver = [now](std::optional<int64_t> end) { return end && now >= *end; };
    if (isOver(_stateData->SpawnLimitResetTimeTicks)) _stateData->Reset();
    if (isOver(_stateData->SegmentResetTime)) {
        _stateData->ResetSegment();
        PostProcessCohortingProfiles();
    }
}

void BonusBoxRewardLimits::BeginWindow() {
    if (_stateData->SpawnLimitResetTimeTicks) return;
    _stateData->SpawnLimitResetTimeTicks =
        _timeService->NowTicks() + SecondsToTicks(_settings.BonusTimerRewards.LimitedSpawnCooldown);
}

void BonusBoxRewardLimits::CountLimitedReward(const RewardResults& results) {
    const std::string id = _settings.GetRewardID(results.RewardGiven.get());
    if (!id.empty()) ++_stateData->LimitedSpawnedQuantity[id];
    for (const BonusBoxRewardType& pool : _settings.BonusTimerRewards.AllBonusBoxRewards) {
        if (pool.BoxRewardType != BonusBoxRewardTypes::AdWatch) continue;
        for (const BonusTimerReward& entry : pool.AllLimitedRewards) {
            if (entry.HasQuantityRemaining(*_stateData)) return;
        }
    }
    if (!_stateData->SegmentResetTime) StartPurchaserSegment();
}

void BonusBoxRewardLimits::StartPurchaserSegment() {
    if (!_stateData) return;
    const double hours = _settings.BonusTimerRewards.PurchaserSegmentDurationHours;
    _stateData->SegmentResetTime = _timeService->NowTicks() + SecondsToTicks(hours * 3600);
    PostProcessCohortingProfiles();
}

void BonusBoxRewardLimits::PostProcessCohortingProfiles() {
    if (_stateData->SegmentResetTime)
        CohortingService::AddStaticCohort(BuyersCohort);
    else
        CohortingService::RemoveStaticCohort(BuyersCohort);
}

void BonusBoxRewardLimits::IncrementGemPurchase() { ++_stateData->TotalGemBoxBoughtPerCheckpoint; }

bool BonusBoxRewardLimits::MayOfferForGems() const {
    return !_salesDeadline.HasPassed() &&
           _stateData->TotalGemBoxBoughtPerCheckpoint < _settings.BoxGem.AmountAllowedPerCheckpoint;
}
