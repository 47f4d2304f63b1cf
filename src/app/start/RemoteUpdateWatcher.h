#pragma once
#include "backend/game/TollmarkPlayfabService.h"
#include "presentation/input/GameStateService.h"

// Lets the player know that the game is to be updated or opened anew, but only when they are busy with nothing.
class RemoteUpdateWatcher : public Living, public Tickable {
public:
    void Tick() override {
        RemoteUpdates& updates = _playfabService->Updates;
        if (updates.HasWaitingPopups() && _gameStateService->IsOnMainHudAndNotInteracting(true))
            updates.ShowWaitingPopups();
    }

private:
    Inject<TollmarkPlayfabService> _playfabService;
    Inject<GameStateService> _gameStateService;
};
