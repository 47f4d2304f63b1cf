#pragma once
#include <string>

#include "engine/base/scope.h"
#include "rewards/refills/EventSalesDeadline.h"

class CampaignProgress;
class PlayerCurrencies;
class TollmarkUIPanelService;

// Checks whether the player can pay a price in gems. Popups use this class before they charge the player.
class GemPaymentCheck {
public:
    // Returns whether the player can pay. If they have too few gems, opens the popup that sells gems, without its shop
    // button if `hidesShop` is set. If the current event has ended, closes all panels except the HUD and returns false.
    bool CheckAffordable(double gems, const std::string& source, bool hidesShop = false) const;
    // Like CheckAffordable, but for items that the player loses when an event ends. Also refuses to sell them shortly
    // before the end.
    bool CheckAffordableInTime(double gems, const std::string& source, bool hidesShop = false) const;

private:
    bool Refuse() const;

    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<TollmarkUIPanelService> _panels;
    Inject<CampaignProgress> _campaignProgress;
    EventSalesDeadline _salesDeadline;
};
