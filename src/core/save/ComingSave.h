#pragma once
#include <optional>
#include <utility>
#include <vector>

#include "core/save/SaveMessages.h"
#include "engine/base/task.h"

// Which save is still to come. The game's requests meet here with what holds them back (see SaveHolds.h), and OnDue
// says when to write, and for which request.
class ComingSave : public Living {
public:
    ComingSave();
    ~ComingSave() override { end(); }

    Event<const SaveGameEvent&> OnDue;

    void Request(const SaveGameEvent& request);
    void Repeat();          // the last one, as it has not reached the disk; holds keep it back like any other
    void RepeatLater();     // the disk may be full, or gone for a moment
    void ForceWhatWaits();  // now, also past a SaveLock

    bool TakeHasPlayed() { return std::exchange(_hasPlayed, false); }  // since it was asked last

    bool IsInOneSave() const { return _oneSaves > 0; }
    bool IsLocked() const { return !_locks.empty(); }
    void EndLocks() { _locks.clear(); }

private:
    void OnLockChange(const SaveGameLockStateChangeEvent& change);
    void Owe(const SaveGameEvent& request);
    void PayOff();
    Task<> RequestAtEndOfFrame(SaveGameEvent request);
    Task<> RepeatAfterAWhile();

    std::vector<int> _locks;             // their numbers
    bool _hasPlayed = false;             // some request has said so, even one that was dropped
    int _oneSaves = 0;                   // how many OneSaves are kept
    std::optional<SaveGameEvent> _owed;  // the save that is still to come, once no hold is in its way
    SaveGameEvent _last;                 // the latest request that OnDue has told of
    Task<> _endOfFrame, _nextTry;
};
