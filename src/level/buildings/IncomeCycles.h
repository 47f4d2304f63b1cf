#pragma once
#include "core/save/data/Record.h"
#include "core/time/TimeSpan.h"
#include "engine/base/scope.h"

class CheckPointStatService;
class ICardInfo;
class IIncomeBoostsService;
class ITimeService;
class TreatBoxService;
struct AllIncomeGeneratorSettings;
struct IncomeGeneratorData;
struct IncomeGeneratorSettings;

// Tracks a building's income cycles: their length, their income, and the time up to which they have been paid.
class IncomeCycles {
public:
    // `data` may still be empty. Until it is filled, no income accumulates.
    IncomeCycles(const IncomeGeneratorSettings& settings, const AllIncomeGeneratorSettings& all,
                 const Saved<IncomeGeneratorData>& data)
        : _settings(settings), _all(all), _data(data) {}

    float GetSpeedMultiplier() const;  // Returns a multiplier for the cycle length: lower is faster.
    float GetSecondsPerCycle() const;
    bool AreTooFastToBeSeen() const;
    double GetBoost() const;                // Returns the multiplier of the active boost, or 1.
    double GetIncome(int level) const;      // Returns the income per cycle with the current bonuses, without crits.
    double GetAverageCrit() const;          // Returns the average income multiplier from critical payouts.
    int64_t CountUntil(int64_t now) const;  // Returns the number of completed, unpaid cycles.

    float GetProgressToNextPayout(int64_t nowTicks) const;
    TimeSpan GetTimeTillNextPayout(int64_t nowTicks) const;
    int64_t GetTicksUntilNextPayout() const;

    // These functions calculate and record payouts.

    struct Payout {
        double amount = 0, crit = 0;  // `crit` is the part of the amount that came from critical payouts
    };
    Payout EarnOne() const;  // Returns the payout of a single cycle, with the current boost.
    // Returns the payout of all completed, unpaid cycles. Those that ended before the latest boost ran out are boosted.
    Payout EarnUntil(int64_t nowTicks) const;
    int64_t PaidUntil() const;
    void MarkAsPaid(int64_t nowTicks);  // Marks all completed cycles as paid. The current cycle keeps its progress.
    void BeginAnew();
    void Skip(int64_t ticks);  // Fast-forwards the cycles by this time.

private:
    struct Elapsed {
        int64_t cycles = 0;
        double secondsOfNext = 0;
    };
    Elapsed ElapsedUntil(int64_t nowTicks) const;
    double GetIncome(int level, double boost) const;
    Payout Earn(int64_t cycles, double boost) const;

    const IncomeGeneratorSettings& _settings;
    const AllIncomeGeneratorSettings& _all;
    const Saved<IncomeGeneratorData>& _data;
    Inject<CheckPointStatService> _checkPointStatService;
    Inject<ICardInfo> _cardInfo;
    Inject<IIncomeBoostsService> _incomeBoostsService;
    Inject<ITimeService> _timeService;
    Inject<TreatBoxService> _treatBoxService;
};
