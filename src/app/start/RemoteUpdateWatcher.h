#pragma once
#include "app/api/GameModeMessages.h"
#include "backend/game/TollmarkPlayfabService.h"
#include "core/time/TimeService.h"
#include "ui/Doorkeeper.h"

// Lets what comes from the backend in the middle of the game reach the player, but only when they are busy with
// nothing: what the operators have changed, and another time than the clock has gone by.
class RemoteUpdateWatcher : public Living, public Tickable {
public:
    void Tick() override {
        RemoteUpdates& updates = _playfabService->Updates;
        if (!updates.HasNews() && !_timeService->WaitsForNewLevel()) return;
        if (!_doorkeeper->IsPlayerFree()) return;
        _timeService->WaitsForNewLevel() ? publish(LoadMiningGameEvent()) : updates.TellPlayer();
    }

private:
    Inject<TollmarkPlayfabService> _playfabService;
    Inject<TimeService> _timeService;
    Inject<Doorkeeper> _doorkeeper;
};
