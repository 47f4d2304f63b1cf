#pragma once
#include "app/api/GameModeMessages.h"
#include "backend/game/TollmarkPlayfabService.h"
#include "core/save/SaveReplacedEvent.h"
#include "ui/NewsScheduler.h"
#include "ui/api/SystemPopupMessages.h"

// Notifies the player of remote changes during play. Updates from the operators wait until the player is free. But if
// the cloud save has replaced the local save, a popup opens immediately, because the running game is no longer saved.
class RemoteUpdateNotifier : public LivingObject {
public:
    RemoteUpdateNotifier() {
        on(_updates.OnNews, &RemoteUpdateNotifier::Announce);
        on([](const SaveReplacedEvent&) { publish(UIShowForceReopenAppPopupEvent{"Reopen_Elsewhere"}); });
    }

private:
    void Announce() { _newsScheduler->Bring("OperatorsNews", callback(&RemoteUpdateNotifier::Tell)); }
    void Tell() {
        _updates.ActOnNews();
        // if the level is being reloaded, the remaining updates are shown in the new level
        if (_updates.HasNews()) Announce();
    }

    Inject<TollmarkPlayfabService> _playfabService;
    Inject<NewsScheduler> _newsScheduler;
    RemoteUpdateChecker& _updates = _playfabService->Updates;
};
