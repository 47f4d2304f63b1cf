#pragma once
#include <string>

#include "engine/base/scope.h"
#include "rewards/refills/EventSalesDeadline.h"

class CampaignProgress;
class PlayerCurrencies;
class TollmarkUIPanelService;

// Decides whether the player may pay with gems. Popups ask this before they take any.
class GemPaymentCheck {
public:
    // Returns whether the player can pay. If gems are missing, this opens the popup that sells gems; `hidesShop` hides
    // the button to the shop there. Once the event that is played has ended, nothing is sold, and all popups close.
    bool CheckAffordable(double gems, const std::string& source, bool hidesShop = false) const;
    // Like CheckAffordable, but for things that end with an event: they are not sold in its last minutes either.
    bool CheckAffordableInTime(double gems, const std::string& source, bool hidesShop = false) const;

private:
    bool Refuse() const;

    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<TollmarkUIPanelService> _panels;
    Inject<CampaignProgress> _campaignProgress;
    EventSalesDeadline _salesDeadline;
};
