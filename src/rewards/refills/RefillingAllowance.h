#pragma once
#include <cstdint>

// An allowance that gains one unit with each period until it is full: free chests, free gems, spins of the wheel. It
// works on two numbers of the save and is made where it is needed:
//     RefillingAllowance(saved.StoredFreeGems, saved.LastFreeGemsTimeStamp, cap, seconds).Tick(now)
// Times are ticks of the game clock. A stamp of 0 is a timer that has not started.
class RefillingAllowance {
public:
    RefillingAllowance(int& stored, int64_t& periodStart, int cap, float periodSeconds)
        : _stored(stored), _periodStart(periodStart), _cap(cap), _periodSeconds(periodSeconds) {}

    enum class Change { None, Started, UnitAdded };
    // Adds one unit at most, so a long absence takes several ticks. A period of 0 never refills.
    Change Tick(int64_t now);
    void AddUnit();  // also beyond the cap; the next period begins where this one would have ended
    // Takes one unit; false when none is left. The timer of a full allowance stands still, and begins anew when a unit
    // is taken.
    bool TryClaim(int64_t now);
    void MakeDue(int64_t now);  // the next tick adds a unit, unless the allowance is full

    float SecondsToNext(int64_t now) const;  // returns 0 or less once the next unit is due

private:
    bool IsFull() const { return _stored >= _cap; }
    int64_t PeriodEnd() const;

    int& _stored;
    int64_t& _periodStart;
    const int _cap;
    const float _periodSeconds;
};
