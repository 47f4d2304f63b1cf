#pragma once
#include "app/api/GameModeMessages.h"
#include "backend/game/TollmarkPlayfabService.h"
#include "core/save/SaveReplacedEvent.h"
#include "ui/Doorkeeper.h"
#include "ui/api/SystemPopupMessages.h"

// Lets what has changed elsewhere in the middle of the game reach the player, once they are free: by the operators, or
// by themselves on another device.
class RemoteUpdateWatcher : public Living {
public:
    RemoteUpdateWatcher() {
        on(_updates.OnNews, &RemoteUpdateWatcher::Announce);
        on([this](const SaveReplacedEvent&) {
            _doorkeeper->Bring("PlayedElsewhere",
                               callback([] { publish(UIShowForceReopenAppPopupEvent{"Reopen_Elsewhere"}); }));
        });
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
