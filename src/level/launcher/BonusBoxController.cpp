#include "level/launcher/BonusBoxController.h"

#include <algorithm>

#include "analytics/api/SpawnAnalyticEvent.h"
#include "analytics/api/TransactionAnalyticEvent.h"
#include "core/config/ConfigService.h"
#include "core/save/SaveMessages.h"
#include "core/time/ITimeService.h"
#include "core/time/TimeMessages.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/util/Random.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "level/boxes/BoxFactory.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/gates/CheckPointStatService.h"
#include "level/grid/LevelGridState.h"
#include "level/launcher/BonusBoxRewardLimits.h"
#include "level/launcher/SpawnerController.h"
#include "level/launcher/SpawnerSettings.h"
#include "level/workers/WorkerFactory.h"
#include "level/workers/WorkerMergeResolutionHandler.h"
#include "presentation/haptics/HapticsService.h"
#include "rewards/api/RewardResults.h"
#include "rewards/cards/ICardInfo.h"
#include "rewards/cards/TreatBoxService.h"
#include "rewards/granting/IRewardGrantingService.h"
#include "rewards/kinds/RewardKind.h"

BonusBoxController::BonusBoxController() : _settings(_configService->NeedDynamicConfig<SpawnerSettings>()) {
    on([this](const DebugBonusBoxChangedEvent& options) { _debugOptions = options; });
    on([this](const GiveBonusBoxRewardEvent& opened) { GiveRandomBonusBoxReward(opened.Pos); });
    on([this](const TriggerTimeSkipEvent& skip) { TimeSkip(skip.SecondsToSkip); });
    on([this](const SaveDataLoadedEvent&) { _timeService->AddBatchTick(callback(&BonusBoxController::Tick)); });
}

std::optional<GridVector> BonusBoxController::CanSpawnBonusBox(bool ignoreLimit) const {
    if (_boxFactory->HasBonusBoxActive() || _isOfferOpen) return {};
    return _launcher->CanSpawnBox(ignoreLimit);
}

// Keeps resetting the timer while there is a bonus box or an open offer, or no room for a box.
void BonusBoxController::Tick() {
    if (_launcher->IsLocked() || !_systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::BonusBoxes)) return;
    const int64_t now = _timeService->NowTicks();
    const auto cell = CanSpawnBonusBox(UseBonusBoxCatchupRule());
    if (!cell || _lastBonusRewardGiven == 0) _lastBonusRewardGiven = now;
    if (!cell || TicksToSeconds(now - _lastBonusRewardGiven) <= _settings.BonusTimerRewards.SpawnTimer) return;
    _lastBonusRewardGiven = now;
    publish(SpawnBoxEvent{.Pos = *cell, .RewardType = RewardTypes::Bonus, .RewardBoxType = RewardBoxTypes::BonusBox});
    publish(SaveGameEvent{.Source = "RunBonusReward"});
}

void BonusBoxController::TimeSkip(double seconds) {
    if (!_systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::BonusBoxes)) return;
    if (_lastBonusRewardGiven == 0) _lastBonusRewardGiven = _timeService->NowTicks();
    _lastBonusRewardGiven -= SecondsToTicks(seconds);
}

bool BonusBoxController::UseBonusBoxCatchupRule() const {
    const std::optional<int> lone = _mergeHandler->LoneLowestLevelIndex();
    return lone && _mergeHandler->IsLeftBehind(*lone);
}

static WorkerRewardResults* AsWorker(RewardResults& results) { return dynamic_cast<WorkerRewardResults*>(&results); }

static SpawnAnalyticEvent WorkerReport(BonusBoxRewardTypes kind, const WorkerRewardResults& worker, GridVector pos) {
    return {enumName(kind), {enumName(RewardTypes::Worker), worker.WorkerLevelIndex + 1.0, "Level", pos.x, pos.z}};
}

void BonusBoxController::GiveRandomBonusBoxReward(GridVector pos) {
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
    const std::optional<BonusDrawResult> choice = Choose();
    if (!choice) return;
    if (UseBonusBoxCatchupRule()) return GiveCatchupWorker(choice->Kind, pos);
    _boxRepeatCounter.Count(choice->Kind, *choice->Entry);
    if (choice->Kind == BonusBoxRewardTypes::Free)
        GiveFreeReward(*choice->Entry, pos);
    else
        OfferReward(choice->Kind, *choice->Entry, pos);
}

std::optional<BonusDrawResult> BonusBoxController::Choose() const {
    return Choose({
        .Data = _limits->Counts(),
        .Repeats = _boxRepeatCounter,
        .NowTicks = _timeService->NowTicks(),
        .CanOfferGems =
            _limits->MayOfferForGems() && _systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::Store),
        .Chance = [] { return GameRandom->NextFloat(); },
        .CanSpawn = [this](RewardTypes type) { return CanSpawnReward(type); },
        .Replace = [this](RewardTypes type) { return GetRewardOverride(type); },
    });
}

static const BonusTimerReward* EntryNamed(const BonusBoxRewardType& pool, std::string_view name) {
    for (const auto* list : {&pool.AllLimitedRewards, &pool.AllUnlimitedRewards}) {
        for (const BonusTimerReward& entry : *list) {
            if (entry.Reward.name() == name) return &entry;
        }
    }
    return nullptr;
}

// Returns an empty optional only if the debug options name a reward that does not exist.
std::optional<BonusDrawResult> BonusBoxController::Choose(const BonusDrawContext& draw) const {
    const BonusTimerRewards& pools = _settings.BonusTimerRewards;
    if (_debugOptions.OverrideReward) {
        const auto& [kind, name] = _debugOptions.SelectedRewardId;
        const BonusBoxRewardType* pool = pools.FirstPool(kind);
        const BonusTimerReward* entry = pool ? EntryNamed(*pool, name) : nullptr;
        if (!entry) {
            logError("Forced Bonus Reward {} doesnt exist", name);
            return {};
        }
        if (pool->HasRewards(draw) && entry->CanGetReward(draw.Data, draw.Repeats)) return BonusDrawResult{kind, entry};
    }
    try {
        if (const BonusDrawResult choice = pools.GetRandomReward(draw); choice.Entry) return choice;
    } catch (const Error& error) {
        logError("The bonus box could not be drawn: {}", error.what());
    }
    const BonusBoxRewardType* free = pools.FirstPool(BonusBoxRewardTypes::Free);
    if (!free || free->AllUnlimitedRewards.empty()) throw Error("There is no free bonus reward");
    return BonusDrawResult{.Entry = &free->AllUnlimitedRewards.front()};
}

bool BonusBoxController::CanSpawnReward(RewardTypes type) const {
    return type != RewardTypes::DareDiri || _dareDirisFactory->CanSpawnDareDiri();
}

std::optional<RewardTypes> BonusBoxController::GetRewardOverride(RewardTypes type) const {
    if (type != RewardTypes::CurrencyInSeconds || !_dareDirisFactory->CanSpawnDareDiri()) return {};
    const double chance = _dareDirisFactory->GetDareDiriBonusBoxReplacementSpawnChance() - 1;
    if (chance > 0 && GameRandom->NextFloat() < chance) return RewardTypes::DareDiri;
    return {};
}

std::shared_ptr<RewardResults> BonusBoxController::ResultOf(const Asset<Reward>& reward, GridVector cell) const {
    return _rewardGrantingService
        ->GetRewardResults(reward->RewardHolder.RewardData, {.gridVector = cell, .allowScaling = true})
        .at(0);
}

void BonusBoxController::ApplyBonuses(RewardResults& results) const {
    if (auto* gold = dynamic_cast<CurrencyRewardInSecondsResults*>(&results))
        gold->GoldEarned = GetModifiedBonusBoxGold(gold->GoldEarned);
    if (auto* worker = AsWorker(results); worker && _debugOptions.SelectedRewardWorkerIndex)
        worker->WorkerLevelIndex = _debugOptions.OverrideRewardWorkerIndex;
}

double BonusBoxController::GetModifiedBonusBoxGold(double gold) const {
    gold = _checkPointStatService->ModifyValue(CheckPointStatTypes::CheckPointBonusBoxGold, gold);
    gold = _treatBoxService->ModifyValue(TreatBoxStatTypes::TreatBoxBonusBoxGold, gold);
    return gold * _cardInfo->TryGetStatCardValue(CardStatTypes::GlobalBonusBoxGold).value_or(1);
}

void BonusBoxController::GiveCatchupWorker(BonusBoxRewardTypes rolledKind, GridVector pos) {
    const auto results = ResultOf(_settings.BonusBoxWumbleCatchupReward, pos);
    PublishReward(*results, false, false);
    logInfo("BonusBox give with Wumble with force Catchup Rule");
    SpawnAnalyticEvent report = WorkerReport(rolledKind, dynamic_cast<WorkerRewardResults&>(*results), pos);
    report.SpawnParameters.id += "_Catchup";
    publish(report);
    publish(BonusBoxOpenedEvent{pos, BonusBoxRewardTypes::Free});
}

void BonusBoxController::GiveFreeReward(const BonusTimerReward& entry, GridVector pos) {
    const auto results = ResultOf(entry.Reward, pos);
    ApplyBonuses(*results);
    PublishReward(*results, !entry.Infinite, false);
    publish(BonusBoxOpenedEvent{pos, BonusBoxRewardTypes::Free});
    if (const auto* worker = AsWorker(*results)) publish(WorkerReport(BonusBoxRewardTypes::Free, *worker, pos));
}

void BonusBoxController::OfferReward(BonusBoxRewardTypes kind, const BonusTimerReward& entry, GridVector pos) {
    const auto results = TriggerAdWatchReward(kind, entry, pos);
    publish(BonusBoxOpenedEvent{pos, BonusBoxRewardTypes::AdWatch});
    const auto* worker = AsWorker(*results);
    if (!worker) return;
    SpawnAnalyticEvent report = WorkerReport(kind, *worker, pos);
    if (kind == BonusBoxRewardTypes::GemPurchase) {
        report.SpawnParameters.value = GemCostAmount(kind, *results);
        report.SpawnParameters.currency = enumName(kind);
    }
    publish(report);
}

std::shared_ptr<RewardResults> BonusBoxController::TriggerAdWatchReward(BonusBoxRewardTypes kind,
                                                                        const BonusTimerReward& entry, GridVector pos) {
    _isOfferOpen = true;
    _launcher->KeepFree(pos);
    auto results = ResultOf(entry.Reward, pos);
    ApplyBonuses(*results);
    if (auto* worker = AsWorker(*results); worker && kind == BonusBoxRewardTypes::GemPurchase)
        worker->WorkerLevelIndex = GemWorkerLevel();
    publish(UIShowAdWatchBonusBoxPopupEvent{kind, GemCostAmount(kind, *results), results, !entry.Infinite, pos});
    return results;
}

int BonusBoxController::GemWorkerLevel() const {
    const BoxGemData& gems = _settings.BoxGem;
    const int bought = _workerFactory->CurrentSpawnerLevelIndex();
    const int cap = bought + _grid->MaxBaseOccupiedLimit() + gems.MaxGemWumbleLevelModifier;
    if (_workerFactory->GetHighestActiveWorkerLevelIndex() > cap) return bought + gems.OverrideModifierIfOverMax;
    return std::min(cap, bought + gems.MaxGemWumbleIndex);
}

int BonusBoxController::GemCostAmount(BonusBoxRewardTypes kind, const RewardResults& results) const {
    if (kind != BonusBoxRewardTypes::GemPurchase) return 0;
    const auto* worker = dynamic_cast<const WorkerRewardResults*>(&results);
    if (!worker) return _settings.BoxGem.GemsForOtherRewards;
    return _settings.BoxGem.GetGemCost(worker->WorkerLevelIndex - _workerFactory->CurrentSpawnerLevelIndex() - 1);
}

static void ReportCrateCurrency(const RewardResults& results) {
    const std::optional<EarnedCurrency> earned = RewardKind::Of(*results.RewardGiven).CurrencyIn(results);
    if (!earned) return;
    publish(TransactionAnalyticEvent{.TransactionClassification = TransactionClassificationTypes::FromCrate,
                                     .ProductDetails = {.ProductRef = CurrencyAmounts(earned->Type, earned->Amount)}});
}

void BonusBoxController::PublishReward(RewardResults& results, bool isLimitedReward, bool holdReward) {
    _limits->BeginWindow();
    if (isLimitedReward) _limits->CountLimitedReward(results);
    ReportCrateCurrency(results);
    _rewardGrantingService->PublishReward(results, {.boxType = RewardBoxTypes::None, .holdReward = holdReward});
}

void BonusBoxController::ResolveAdWatchPopup() {
    _lastBonusRewardGiven = _timeService->NowTicks();
    _isOfferOpen = false;
    _launcher->KeepFree({});
    publish(SaveGameEvent{.Source = "ResolveAdWatchPopup"});
}
