#pragma once
#include "app/api/GameModeMessages.h"
#include "backend/game/TollmarkPlayfabService.h"
#include "ui/Doorkeeper.h"

// Lets what the operators have changed in the middle of the game reach the player, once they are free.
class RemoteUpdateWatcher : public Living {
public:
    RemoteUpdateWatcher() { on(_updates.OnNews, &RemoteUpdateWatcher::Announce); }

private:
    void Announce() { _doorkeeper->Bring("OperatorsNews", callback(&RemoteUpdateWatcher::Tell)); }
    void Tell() {
        _updates.TellPlayer();
        if (_updates.HasNews()) Announce();  // in the level that begins anew
    }

    Inject<TollmarkPlayfabService> _playfabService;
    Inject<Doorkeeper> _doorkeeper;
    RemoteUpdates& _updates = _playfabService->Updates;
};
