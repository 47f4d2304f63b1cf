#pragma once
#include <cstdint>

// An allowance that gains one unit per period until it is full, such as free chests, free gems or wheel spins. It
// modifies two saved values in place, and is created on the fly:
//     RefillingAllowance(saved.StoredFreeGems, saved.LastFreeGemsTimeStamp, cap, seconds).Tick(now)
// Times are in ticks of the game clock. A timestamp of 0 means that the timer has not started.
class RefillingAllowance {
public:
    RefillingAllowance(int& stored, int64_t& periodStart, int cap, float periodSeconds)
        : _stored(stored), _periodStart(periodStart), _cap(cap), _periodSeconds(periodSeconds) {}

    enum class Change { None, Started, UnitAdded };
    // Adds at most one unit, so catching up after a long absence takes several calls. If the period is 0, adds none.
    Change Tick(int64_t now);
    void AddUnit();  // may exceed the cap; postpones the next unit by one period if the timer has started
    // Takes one unit. Returns false if there is none. The timer is stopped while the allowance is full, and restarts
    // when a unit is taken.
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
