#pragma once
#include <optional>
#include <utility>
#include <vector>

#include "core/save/SaveMessages.h"
#include "engine/base/task.h"

// Decides when the game is saved. Collects requests for a save, which a SaveLock or SaveTransaction can delay or drop,
// and raises OnDue when the save is to be written.
class SaveScheduler : public LivingObject {
public:
    SaveScheduler();
    ~SaveScheduler() override { end(); }

    Event<const SaveGameEvent&> OnDue;

    void Request(const SaveGameEvent& request);
    void Repeat();          // repeats the latest save, which is not on disk; a SaveLock or SaveTransaction can delay it
    void RepeatLater();     // calls Repeat after a few seconds, in case the disk problem was temporary
    void ForceWhatWaits();  // writes the pending save now, even during a SaveLock

    // Returns whether any request since the previous call had HasPlayed set.
    bool TakeHasPlayed() { return std::exchange(_hasPlayed, false); }

    bool IsInTransaction() const { return _transactions > 0; }
    bool IsLocked() const { return !_locks.empty(); }
    void EndLocks() { _locks.clear(); }

private:
    void OnLockChange(const SaveGameLockStateChangeEvent& change);
    void Owe(const SaveGameEvent& request);
    void PayOff();
    Task<> RequestAtEndOfFrame(SaveGameEvent request);
    Task<> RepeatAfterAWhile();

    std::vector<int> _locks;             // the IDs of the active SaveLocks
    bool _hasPlayed = false;             // whether HasPlayed was set since the latest save, even in a dropped request
    int _transactions = 0;               // the number of active SaveTransactions
    std::optional<SaveGameEvent> _owed;  // the pending save, delayed by a SaveLock or SaveTransaction
    SaveGameEvent _last;                 // the latest request that was passed to OnDue
    Task<> _endOfFrame, _nextTry;
};
