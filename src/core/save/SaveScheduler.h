#pragma once
#include <optional>
#include <utility>
#include <vector>

#include "core/save/SaveMessages.h"
#include "engine/base/task.h"

// Decides when the game is saved. It takes the requests for a save, lets the holds of SaveHolds.h delay or drop them,
// and calls OnDue when the save is to be written.
class SaveScheduler : public LivingObject {
public:
    SaveScheduler();
    ~SaveScheduler() override { end(); }

    Event<const SaveGameEvent&> OnDue;

    void Request(const SaveGameEvent& request);
    void Repeat();          // requests the latest save again, as it is not on the disk; holds can delay it
    void RepeatLater();     // calls Repeat after some seconds, as the disk may be full or gone for a moment
    void ForceWhatWaits();  // if a hold has delayed a save, writes it now, even during a SaveLock

    bool TakeHasPlayed() { return std::exchange(_hasPlayed, false); }  // whether HasPlayed was set since the last call

    bool IsInTransaction() const { return _transactions > 0; }
    bool IsLocked() const { return !_locks.empty(); }
    void EndLocks() { _locks.clear(); }

private:
    void OnLockChange(const SaveGameLockStateChangeEvent& change);
    void Owe(const SaveGameEvent& request);
    void PayOff();
    Task<> RequestAtEndOfFrame(SaveGameEvent request);
    Task<> RepeatAfterAWhile();

    std::vector<int> _locks;             // the numbers of the SaveLocks that are kept
    bool _hasPlayed = false;             // some request had HasPlayed set, even if it was dropped
    int _transactions = 0;               // how many SaveTransactions are kept
    std::optional<SaveGameEvent> _owed;  // the save that is still to come, once no hold is in its way
    SaveGameEvent _last;                 // the latest request that was passed to OnDue
    Task<> _endOfFrame, _nextTry;
};
