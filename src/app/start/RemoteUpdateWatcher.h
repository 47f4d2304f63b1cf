#pragma once
#include "app/api/GameModeMessages.h"
#include "backend/game/TollmarkPlayfabService.h"
#include "core/save/SaveReplacedEvent.h"
#include "ui/Doorkeeper.h"
#include "ui/api/SystemPopupMessages.h"

// Lets what has changed elsewhere in the middle of the game reach the player. What operators have changed waits until
// they are free. That they have played on another device does not: nothing of this game is saved any more.
class RemoteUpdateWatcher : public Living {
public:
    RemoteUpdateWatcher() {
        on(_updates.OnNews, &RemoteUpdateWatcher::Announce);
        on([](const SaveReplacedEvent&) { publish(UIShowForceReopenAppPopupEvent{"Reopen_Elsewhere"}); });
    }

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
