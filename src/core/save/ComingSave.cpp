#include "core/save/ComingSave.h"

#include <algorithm>

#include "engine/base/log.h"

static constexpr double SecondsToNextTry = 5;

ComingSave::ComingSave() {
    on(&ComingSave::Request);
    on(&ComingSave::OnLockChange);
    on([this](const OneSaveBegunEvent& message) {
        ++_oneSaves;
        _hasPlayed |= message.Save.HasPlayed;
        Owe(message.Save);
    });
    on([this](const OneSaveEndedEvent&) {
        --_oneSaves;
        PayOff();
    });
}

void ComingSave::OnLockChange(const SaveGameLockStateChangeEvent& change) {
    if (change.LockStateRequested == LockStateTypes::LockSaveData) return _locks.push_back(change.HoldNumber);
    if (const auto lock = std::ranges::find(_locks, change.HoldNumber); lock != _locks.end()) _locks.erase(lock);
    PayOff();
}

void ComingSave::Request(const SaveGameEvent& request) {
    _hasPlayed |= request.HasPlayed;
    if (IsInOneSave()) return Owe(request);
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

Task<> ComingSave::RequestAtEndOfFrame(SaveGameEvent request) {
    co_await endOfFrame();
    request.EndOfFrame = false;
    Request(request);
}

void ComingSave::Owe(const SaveGameEvent& request) {
    if (!_owed) _owed = request;
    _owed->ForceSave |= request.ForceSave;
}

void ComingSave::PayOff() {
    if (_owed) Request(SaveGameEvent(*_owed));
}

void ComingSave::ForceWhatWaits() {
    if (_owed) Request({.ForceSave = true, .Source = _owed->Source});
}

void ComingSave::Repeat() {
    _last.HasPlayed = false;  // the first attempt has counted the play
    Owe(_last);
    PayOff();
}

void ComingSave::RepeatLater() { _nextTry = RepeatAfterAWhile(); }

Task<> ComingSave::RepeatAfterAWhile() {
    co_await seconds(SecondsToNextTry);
    Repeat();
}
