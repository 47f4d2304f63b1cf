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

// Calculates the cycles in which a building earns: their length, their income, and the moment up to which they are
// paid.
class IncomeCycles {
public:
    // `data` may still be empty. Until it is filled, nothing has been earned.
    IncomeCycles(const IncomeGeneratorSettings& settings, const AllIncomeGeneratorSettings& all,
                 const Saved<IncomeGeneratorData>& data)
        : _settings(settings), _all(all), _data(data) {}

    float GetSpeedMultiplier() const;  // Returns a factor for the length of a cycle: below 1, cycles are shorter.
    float GetSecondsPerCycle() const;
    bool AreTooFastToBeSeen() const;
    double GetBoost() const;                // Returns the factor of the boost that runs now.
    double GetIncome(int level) const;      // Returns the income of a cycle that ends now.
    double GetAverageCrit() const;          // Returns the factor by which critical payouts raise the income on average.
    int64_t CountUntil(int64_t now) const;  // Returns the number of whole cycles that are not paid yet.

    float GetProgressToNextPayout(int64_t nowTicks) const;
    TimeSpan GetTimeTillNextPayout(int64_t nowTicks) const;
    int64_t GetTicksUntilNextPayout() const;

    // These functions deal with the payment.

    struct Payout {
        double amount = 0, crit = 0;  // `crit` is the part of the amount that came from critical payouts
    };
    Payout EarnOne() const;  // Returns the payout of one cycle that ends now.
    // Returns the payout of all whole cycles that are not paid yet. Each cycle gets the boost that ran when it ended.
    Payout EarnUntil(int64_t nowTicks) const;
    int64_t PaidUntil() const;
    void MarkAsPaid(int64_t nowTicks);  // Marks all whole cycles as paid. The running cycle goes on.
    void BeginAnew();
    void Skip(int64_t ticks);  // Adds this time to the unpaid time.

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
