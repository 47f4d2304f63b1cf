#include "level/buildings/IncomeCycles.h"

#include <algorithm>
#include <cmath>

#include "ads/api/IIncomeBoostsService.h"
#include "core/save/data/IncomeGeneratorData.h"
#include "core/time/ITimeService.h"
#include "core/util/Random.h"
#include "engine/base/error.h"
#include "level/buildings/IncomeGeneratorSettings.h"
#include "level/gates/CheckPointStatService.h"
#include "rewards/cards/CardSettings.h"
#include "rewards/cards/ICardInfo.h"
#include "rewards/cards/TreatBoxService.h"

static constexpr IncomeBoostTypes VideoBoost = IncomeBoostTypes::WatchAd_FactoryIncomeBoost;

float IncomeCycles::GetSpeedMultiplier() const {
    float speed = float(_treatBoxService->ModifyValue(TreatBoxStatTypes::TreatBoxFactorySpeed, 1));
    const float reduction = float(_checkPointStatService->ModifyValue(CheckPointStatTypes::CheckPointFactorySpeed, 0));
    if (reduction > 0) speed *= 1 - reduction;
    return speed * float(_cardInfo->TryGetStatCardValue(CardStatTypes::GlobalFactorySpeed).value_or(1));
}

float IncomeCycles::GetSecondsPerCycle() const {
    return std::max(_settings.SecondsPerIncomeCycle * GetSpeedMultiplier(), _all.MinSecondsPerIncomeCycle);
}

bool IncomeCycles::AreTooFastToBeSeen() const { return GetSecondsPerCycle() <= _all.MinSecondsPerIncomeCycle; }

double IncomeCycles::GetBoost() const { return _incomeBoostsService->GetIncomeBoostMultiplier(VideoBoost); }

double IncomeCycles::GetIncome(int level) const { return GetIncome(level, GetBoost()); }

double IncomeCycles::GetIncome(int level, double boost) const {
    double income = _settings.GetIncomePerCycle(level);
    for (const Asset<CardData>& card : _settings.CardDirectIncomeMultipliers)
        income *= _cardInfo->TryGetCardValue(card->CardID()).value_or(1);
    income *= _cardInfo->TryGetStatCardValue(CardStatTypes::GlobalFactoryIncome).value_or(1);
    income *= boost;
    income = _treatBoxService->ModifyValue(TreatBoxStatTypes::TreatBoxAllFactoryIncome, income);
    return _checkPointStatService->ModifyValue(CheckPointStatTypes::CheckPointAllFactoryIncome, income);
}

double IncomeCycles::GetAverageCrit() const {
    return 1 +
           _all.CritChance * (_cardInfo->TryGetStatCardValue(CardStatTypes::GlobalFactoryCritIncome).value_or(1) - 1);
}

// Computes the remainder first and derives the cycle count from it, so that rounding cannot add or lose a cycle.
IncomeCycles::Elapsed IncomeCycles::ElapsedUntil(int64_t nowTicks) const {
    const double elapsed = _data ? TicksToSeconds(nowTicks - PaidUntil()) : 0, cycle = GetSecondsPerCycle();
    if (elapsed <= 0 || cycle <= 0) return {};
    const double remainder = std::fmod(elapsed, cycle);
    return {Truncate<int64_t>(std::round((elapsed - remainder) / cycle)), remainder};
}

int64_t IncomeCycles::CountUntil(int64_t now) const { return ElapsedUntil(now).cycles; }

float IncomeCycles::GetProgressToNextPayout(int64_t nowTicks) const {
    return clamp(float(ElapsedUntil(nowTicks).secondsOfNext / GetSecondsPerCycle()), 0.f, 1.f);
}

TimeSpan IncomeCycles::GetTimeTillNextPayout(int64_t nowTicks) const {
    if (!_data) return {};
    return TimeSpan::FromSeconds(GetSecondsPerCycle() - ElapsedUntil(nowTicks).secondsOfNext);
}

int64_t IncomeCycles::GetTicksUntilNextPayout() const {
    if (_data->LevelIndex < 0) throw Error("Cannot get next payout ticks for inactive income generator");
    return PaidUntil() + SecondsToTicks(GetSecondsPerCycle()) - _timeService->NowTicks();
}

int64_t IncomeCycles::PaidUntil() const { return _data->LastPayoutTicks; }

void IncomeCycles::MarkAsPaid(int64_t nowTicks) {
    _data->LastPayoutTicks = nowTicks - SecondsToTicks(ElapsedUntil(nowTicks).secondsOfNext);
}

void IncomeCycles::BeginAnew() { _data->LastPayoutTicks = _timeService->NowTicks(); }

void IncomeCycles::Skip(int64_t ticks) {
    if (_data) _data->LastPayoutTicks = LimitTicks(__int128(PaidUntil()) - ticks);
}

IncomeCycles::Payout IncomeCycles::EarnOne() const { return Earn(1, GetBoost()); }

IncomeCycles::Payout IncomeCycles::EarnUntil(int64_t nowTicks) const {
    const IncomeBoost boost = _incomeBoostsService->GetLatestBoost(VideoBoost);
    const int64_t boosted = CountUntil(std::min(nowTicks, boost.Time.End()));
    const Payout during = Earn(boosted, boost.IncomeMultiplier), after = Earn(CountUntil(nowTicks) - boosted, 1);
    return {during.amount + after.amount, during.crit + after.crit};
}

// Rolls how many of these cycles are critical. After a long absence there are too many cycles to roll each one, so the
// number is picked from a normal distribution instead.
static double rollCrits(int64_t cycles, float chance) {
    Random& random = GameRandom.get();
    double crits = 0;
    if (cycles <= 10'000) {
        for (int64_t i = 0; i < cycles; ++i) crits += random.NextFloat() <= chance;
        return crits;
    }
    double normal = -6;  // the sum of 12 uniform random numbers is roughly normally distributed
    for (int i = 0; i < 12; ++i) normal += random.NextFloat();
    const double mean = double(cycles) * chance;
    return std::round(mean + normal * std::sqrt(mean * (1 - chance)));
}

IncomeCycles::Payout IncomeCycles::Earn(int64_t cycles, double boost) const {
    if (cycles < 1) return {};
    const double income = GetIncome(_data->LevelIndex, boost);
    const std::optional<double> critFactor = _cardInfo->TryGetStatCardValue(CardStatTypes::GlobalFactoryCritIncome);
    const double crits = critFactor ? rollCrits(cycles, _all.CritChance) : 0;
    const double critIncome = crits * income * critFactor.value_or(1);
    return {(double(cycles) - crits) * income + critIncome, critIncome};
}
