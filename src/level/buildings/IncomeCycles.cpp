#include <algorithm>
#include <cmath>

#include "ads/api/IIncomeBoostsService.h"
#include "analytics/api/TransactionAnalyticEvent.h"
#include "core/save/CurrencyMessages.h"
#include "core/time/ITimeService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/util/Random.h"
#include "engine/base/error.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/buildings/IncomeGeneratorSettings.h"
#include "level/gates/CheckPointStatService.h"
#include "rewards/cards/CardSettings.h"
#include "rewards/cards/ICardInfo.h"
#include "rewards/cards/TreatBoxService.h"

// What a generator earns, and when it pays.

using States = IncomeGeneratorStates;

static constexpr IncomeBoostTypes VideoBoost = IncomeBoostTypes::WatchAd_FactoryIncomeBoost;

double IncomeGeneratorInstance::GetCurrentIncomePerCycle(int level, bool excludeManual) const {
    if (!IsGeneratingIncome() || (excludeManual && _state != States::Automated)) return 0;
    return IncomePerCycle(level, _incomeBoostsService->GetIncomeBoostMultiplier(VideoBoost));
}

double IncomeGeneratorInstance::IncomePerCycle(int level, double boost) const {
    double income = Settings.GetIncomePerCycle(level);
    for (const Asset<CardData>& card : Settings.CardDirectIncomeMultipliers)
        income *= _cardInfo->TryGetCardValue(card->CardID()).value_or(1);
    income *= _cardInfo->TryGetStatCardValue(CardStatTypes::GlobalFactoryIncome).value_or(1);
    income *= boost;
    income = _treatBoxService->ModifyValue(TreatBoxStatTypes::TreatBoxAllFactoryIncome, income);
    return _checkPointStatService->ModifyValue(CheckPointStatTypes::CheckPointAllFactoryIncome, income);
}

double IncomeGeneratorInstance::GetIncomePerSecond(bool excludeManual) const {
    return GetCurrentIncomePerCycle(LevelIndex(), excludeManual) / GetSecondsPerCycle();
}

double IncomeGeneratorInstance::GetInitialIncomePerSecond() const {
    return GetCurrentIncomePerCycle(0) / GetSecondsPerCycle();
}

float IncomeGeneratorInstance::GetSpeedMultiplier() const {
    float speed = float(_treatBoxService->ModifyValue(TreatBoxStatTypes::TreatBoxFactorySpeed, 1));
    const float reduction = float(_checkPointStatService->ModifyValue(CheckPointStatTypes::CheckPointFactorySpeed, 0));
    if (reduction > 0) speed *= 1 - reduction;
    return speed * float(_cardInfo->TryGetStatCardValue(CardStatTypes::GlobalFactorySpeed).value_or(1));
}

float IncomeGeneratorInstance::GetSecondsPerCycle() const {
    return std::max(Settings.SecondsPerIncomeCycle * GetSpeedMultiplier(),
                    _factory.Settings().MinSecondsPerIncomeCycle);
}

// The remainder decides, so that no cycle is counted twice or lost by rounding.
IncomeGeneratorInstance::Cycles IncomeGeneratorInstance::CyclesUntil(int64_t nowTicks, float secondsPerCycle) const {
    const double elapsed = TicksToSeconds(nowTicks - _stateData->LastPayoutTicks);
    if (elapsed <= 0 || secondsPerCycle <= 0) return {};
    const double remainder = std::fmod(elapsed, double(secondsPerCycle));
    return {Truncate<int64_t>(std::round((elapsed - remainder) / secondsPerCycle)), remainder};
}

float IncomeGeneratorInstance::GetProgressToNextPayout(int64_t nowTicks) const {
    if (!_stateData) return 0;
    const float cycle = GetSecondsPerCycle();
    return clamp(float(CyclesUntil(nowTicks, cycle).secondsOfNext / cycle), 0.f, 1.f);
}

TimeSpan IncomeGeneratorInstance::GetTimeTillNextPayout(int64_t nowTicks) const {
    if (!_stateData) return {};
    const float cycle = GetSecondsPerCycle();
    return TimeSpan::FromSeconds(cycle - CyclesUntil(nowTicks, cycle).secondsOfNext);
}

int64_t IncomeGeneratorInstance::GetTicksUntilNextPayout() const {
    if (!IsActivated()) throw Error("Cannot get next payout ticks for inactive income generator");
    return _stateData->LastPayoutTicks + SecondsToTicks(GetSecondsPerCycle()) - _timeService->NowTicks();
}

double IncomeGeneratorInstance::GetPredictedIncome(int64_t nowTicks) const {
    if (_state != States::Automated) return 0;
    return double(CyclesUntil(nowTicks, GetSecondsPerCycle()).whole) * GetCurrentIncomePerCycle(LevelIndex());
}

void IncomeGeneratorInstance::TimeSkipGenerator(int64_t timeToSkip) {
    if (_stateData) _stateData->LastPayoutTicks = LimitTicks(__int128(_stateData->LastPayoutTicks) - timeToSkip);
}

double IncomeGeneratorInstance::Tick(int64_t nowTicks) {
    if (!_stateData || _stateData->LevelIndex < 0) return 0;
    if (!_systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::BuildingIncome)) return 0;
    if (_model) ShowCycle(nowTicks);
    if (_state == States::ManualCollectable) return 0;
    const Cycles due = CyclesUntil(nowTicks, GetSecondsPerCycle());
    double paid = 0;
    if (due.whole >= 1 && _state == States::Automated) {
        // One that waited for a tap before it was automated has earned one cycle, however long it waited.
        const bool waited = std::exchange(_stateData->ManuelGenerated, false);
        const Payout payout = waited ? EarnOne() : EarnAll(due.whole, nowTicks);
        _stateData->LastPayoutTicks = nowTicks - SecondsToTicks(due.secondsOfNext);
        PlayIncomeCrit(payout.crit);
        Pay(payout.amount, CollectionMethodTypes::FromBuilding_Automated);
        paid = payout.amount;
    } else if (due.whole >= 1) {
        _stateData->ManuelGenerated = true;
        SetGeneratorState(States::ManualCollectable, false);
        publish(IncomeGeneratorResourceReadyEvent{this});
    }
    if (_state == States::Automated) _stateData->ManuelGenerated = false;
    return paid;
}

// How many of so many draws succeed. Years away are millions of cycles: then the share is drawn at once.
static double drawCrits(int64_t cycles, float chance) {
    Random& random = GameRandom.get();
    double crits = 0;
    if (cycles <= 10'000) {
        for (int64_t i = 0; i < cycles; ++i) crits += random.NextFloat() <= chance;
        return crits;
    }
    double normal = -6;  // twelve uniform numbers add up to a normal one
    for (int i = 0; i < 12; ++i) normal += random.NextFloat();
    const double mean = double(cycles) * chance;
    return std::round(mean + normal * std::sqrt(mean * (1 - chance)));
}

// Each cycle pays by the boost that ran when it ended, whether somebody was there or not.
IncomeGeneratorInstance::Payout IncomeGeneratorInstance::EarnAll(int64_t cycles, int64_t nowTicks) const {
    const IncomeBoost boost = _incomeBoostsService->GetLatestBoost(VideoBoost);
    const int64_t boosted = CyclesUntil(std::min(nowTicks, boost.Time.End()), GetSecondsPerCycle()).whole;
    const Payout during = Earn(boosted, boost.IncomeMultiplier), after = Earn(cycles - boosted, 1);
    return {during.amount + after.amount, during.crit + after.crit};
}

IncomeGeneratorInstance::Payout IncomeGeneratorInstance::EarnOne() const {
    return Earn(1, _incomeBoostsService->GetIncomeBoostMultiplier(VideoBoost));
}

IncomeGeneratorInstance::Payout IncomeGeneratorInstance::Earn(int64_t cycles, double boost) const {
    if (cycles < 1) return {};
    const double income = IncomePerCycle(LevelIndex(), boost);
    const std::optional<double> critFactor = _cardInfo->TryGetStatCardValue(CardStatTypes::GlobalFactoryCritIncome);
    const double crits = critFactor ? drawCrits(cycles, _factory.Settings().CritChance) : 0;
    const double critIncome = crits * income * critFactor.value_or(1);
    return {(double(cycles) - crits) * income + critIncome, critIncome};
}

void IncomeGeneratorInstance::Pay(double amount, CollectionMethodTypes method, Vec3 from) {
    publish(TransactionAnalyticEvent{.TransactionClassification = TransactionClassificationTypes::FromIncomeGenerator,
                                     .ProductDetails = {.ProductRef = CurrencyAmounts(CurrencyTypes::Gold, amount)}});
    const bool byHand = method == CollectionMethodTypes::FromBuilding_Manual;
    publish(GrantCurrencyEvent{.Type = CurrencyTypes::Gold,
                               .Amount = amount,
                               .ShowFlyout = byHand,
                               .Pos = from,
                               .ScreenSpace = byHand,
                               .CollectionMethod = method});
}

void IncomeGeneratorInstance::TryCollect(Vec3 collectedPosition) {
    if (!ManuelGenerated()) return;
    const Payout payout = EarnOne();
    PlayIncomeCrit(payout.crit);
    OnManualCollected();
    // Before the payment: whoever hears of it may save.
    _stateData->ManuelGenerated = false;
    _stateData->LastPayoutTicks = _timeService->NowTicks();
    SetGeneratorState(States::Active, false);
    Pay(payout.amount, CollectionMethodTypes::FromBuilding_Manual, collectedPosition);
}
