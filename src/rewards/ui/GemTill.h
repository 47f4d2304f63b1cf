#pragma once
#include <string>

#include "engine/base/scope.h"
#include "rewards/refills/LastCall.h"

class PlayerCurrencies;
class PlayerLevels;
class TollmarkUIPanelService;

// Decides whether the player may pay with gems. Popups ask it before they take any.
class GemTill {
public:
    // Tells whether the player can pay. With too few gems, the popup that sells gems opens; `hidesShop` leaves out its
    // button to the shop. After an event has ended nothing is sold: all popups close, so that the popup that leads back
    // to the main campaign can open.
    bool MayPay(double gems, const std::string& source, bool hidesShop = false) const;
    // Does the same for things that end with an event: they are not sold in its last minutes either.
    bool MayPayInTime(double gems, const std::string& source, bool hidesShop = false) const;

private:
    bool Refuse() const;

    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<TollmarkUIPanelService> _panels;
    Inject<PlayerLevels> _playerLevels;
    LastCall _lastCall;
};
