#pragma once
#include <cstdint>

// A store that gains one unit with each period until it is full: free chests, free gems, spins of the wheel. It works
// on two numbers of the save and is made where it is needed:
//     RefillStore(saved.StoredFreeGems, saved.LastFreeGemsTimeStamp, cap, seconds).Tick(now)
// Times are ticks of the game clock. A stamp of 0 is a timer that has not started.
class RefillStore {
public:
    RefillStore(int& stored, int64_t& periodStart, int cap, float periodSeconds)
        : _stored(stored), _periodStart(periodStart), _cap(cap), _periodSeconds(periodSeconds) {}

    enum class Change { None, Started, Refilled };
    // Adds one unit at most, so a long absence takes several ticks. A period of 0 never refills.
    Change Tick(int64_t now);
    void Refill();  // adds a unit, even beyond the cap; the next period begins where this one would have ended
    // Takes one unit; false when the store is empty. The timer of a full store stands still, and begins anew when a
    // unit is taken.
    bool TryClaim(int64_t now);
    void MakeDue(int64_t now);  // the next tick adds a unit, unless the store is full

    float SecondsToNext(int64_t now) const;  // returns 0 or less once the next unit is due

private:
    bool IsFull() const { return _stored >= _cap; }
    int64_t PeriodEnd() const;

    int& _stored;
    int64_t& _periodStart;
    const int _cap;
    const float _periodSeconds;
};
