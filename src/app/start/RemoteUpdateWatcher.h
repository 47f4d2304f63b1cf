#pragma once
#include "backend/game/TollmarkPlayfabService.h"
#include "presentation/input/GameStateService.h"

// Lets what the operators have changed reach the player, but only when they are busy with nothing.
class RemoteUpdateWatcher : public Living, public Tickable {
public:
    void Tick() override {
        RemoteUpdates& updates = _playfabService->Updates;
        if (updates.HasNews() && _gameStateService->IsOnMainHudAndNotInteracting(true)) updates.TellPlayer();
    }

private:
    Inject<TollmarkPlayfabService> _playfabService;
    Inject<GameStateService> _gameStateService;
};
