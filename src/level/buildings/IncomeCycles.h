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

// The cycles in which a building earns: how long each takes, what it brings, and until when they are paid.
class IncomeCycles {
public:
    // The data may come later; until then nothing has been earned.
    IncomeCycles(const IncomeGeneratorSettings& settings, const AllIncomeGeneratorSettings& all,
                 const Saved<IncomeGeneratorData>& data)
        : _settings(settings), _all(all), _data(data) {}

    float GetSpeedMultiplier() const;  // of a cycle's length: below 1 it is faster
    float GetSecondsPerCycle() const;
    bool AreTooFastToBeSeen() const;
    double GetBoost() const;                // that runs now
    double GetIncome(int level) const;      // of a cycle that ends now
    double GetAverageCrit() const;          // luck brings so many times as much in the long run
    int64_t CountUntil(int64_t now) const;  // whole ones that are not paid yet

    float GetProgressToNextPayout(int64_t nowTicks) const;
    TimeSpan GetTimeTillNextPayout(int64_t nowTicks) const;
    int64_t GetTicksUntilNextPayout() const;

    // Payment.
    struct Payout {
        double amount = 0, crit = 0;  // so much of it came by crits
    };
    Payout EarnOne() const;                    // now
    Payout EarnUntil(int64_t nowTicks) const;  // each cycle pays by the boost that ran when it ended
    int64_t PaidUntil() const;
    void MarkAsPaid(int64_t nowTicks);  // the running cycle goes on
    void BeginAnew();
    void Skip(int64_t ticks);  // so much more is to be paid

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
