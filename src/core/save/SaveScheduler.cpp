#include "core/save/SaveScheduler.h"

#include <algorithm>

#include "engine/base/log.h"

static constexpr double SecondsToNextTry = 5;

SaveScheduler::SaveScheduler() {
    on(&SaveScheduler::Request);
    on(&SaveScheduler::OnLockChange);
    on([this](const SaveTransactionBegunEvent& message) {
        ++_transactions;
        _hasPlayed |= message.Save.HasPlayed;
        Owe(message.Save);
    });
    on([this](const SaveTransactionEndedEvent&) {
        --_transactions;
        PayOff();
    });
}

void SaveScheduler::OnLockChange(const SaveGameLockStateChangeEvent& change) {
    if (change.LockStateRequested == LockStateTypes::LockSaveData) return _locks.push_back(change.HoldNumber);
    if (const auto lock = std::ranges::find(_locks, change.HoldNumber); lock != _locks.end()) _locks.erase(lock);
    PayOff();
}

void SaveScheduler::Request(const SaveGameEvent& request) {
    _hasPlayed |= request.HasPlayed;
    if (IsInTransaction()) return Owe(request);
    if (IsLocked() && !request.ForceSave) return;
    if (request.EndOfFrame && !request.ForceSave) {
        if (!_endOfFrame.running()) _endOfFrame = RequestAtEndOfFrame(request);
        return logInfo("Save queued for next frame!");
    }
    _endOfFrame.cancel();
    _nextTry.cancel();
    _owed.reset();
    _last = request;
    OnDue(request);
}

Task<> SaveScheduler::RequestAtEndOfFrame(SaveGameEvent request) {
    co_await endOfFrame();
    request.EndOfFrame = false;
    Request(request);
}

void SaveScheduler::Owe(const SaveGameEvent& request) {
    if (!_owed) _owed = request;
    _owed->ForceSave |= request.ForceSave;
}

void SaveScheduler::PayOff() {
    if (_owed) Request(SaveGameEvent(*_owed));
}

void SaveScheduler::ForceWhatWaits() {
    if (_owed) Request({.ForceSave = true, .Source = _owed->Source});
}

void SaveScheduler::Repeat() {
    _last.HasPlayed = false;  // the first attempt has already counted the new progress
    Owe(_last);
    PayOff();
}

void SaveScheduler::RepeatLater() { _nextTry = RepeatAfterAWhile(); }

Task<> SaveScheduler::RepeatAfterAWhile() {
    co_await seconds(SecondsToNextTry);
    Repeat();
}
