#pragma once
#include <string>

#include "engine/base/scope.h"
#include "rewards/refills/LastCall.h"

class PlayerCurrencies;
class PlayerLevels;
class TollmarkUIPanelService;

// Decides whether the player may pay with gems. Popups ask the till before they take gems.
class GemTill {
public:
    // Returns whether the player can pay. If gems are missing, this opens the popup that sells gems; `hidesShop` hides
    // the button to the shop there. Once the event that is played has ended, nothing is sold, and all popups close.
    bool MayPay(double gems, const std::string& source, bool hidesShop = false) const;
    // Like MayPay, but for things that end with an event: they are not sold in its last minutes either.
    bool MayPayInTime(double gems, const std::string& source, bool hidesShop = false) const;

private:
    bool Refuse() const;

    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<TollmarkUIPanelService> _panels;
    Inject<PlayerLevels> _playerLevels;
    LastCall _lastCall;
};
