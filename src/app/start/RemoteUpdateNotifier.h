#pragma once
#include "app/api/GameModeMessages.h"
#include "backend/game/TollmarkPlayfabService.h"
#include "core/save/SaveReplacedEvent.h"
#include "ui/NewsScheduler.h"
#include "ui/api/SystemPopupMessages.h"

// Tells the player what has changed elsewhere during the game. News from the operators waits until the player is free.
// If the player goes on playing on another device, the message comes at once, because this game is not saved any more.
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
        if (_updates.HasNews()) Announce();  // the level begins anew first; the rest is told in the new level
    }

    Inject<TollmarkPlayfabService> _playfabService;
    Inject<NewsScheduler> _newsScheduler;
    RemoteUpdateChecker& _updates = _playfabService->Updates;
};
