#pragma once
#include <string>

#include "engine/base/scope.h"
#include "rewards/refills/LastCall.h"

class PlayerCurrencies;
class PlayerLevels;
class TollmarkUIPanelService;

// What every popup asks before it takes gems.
class GemTill {
public:
    // With too few, the popup that sells gems opens over the others; it can leave out its way to the shop. In an event
    // whose time is up nothing is sold: all popups close, and the one that leads home can come.
    bool MayPay(double gems, const std::string& source, bool hidesShop = false) const;
    // The same for what ends with an event: in its last minutes it is not sold either.
    bool MayPayInTime(double gems, const std::string& source, bool hidesShop = false) const;

private:
    bool Refuse() const;

    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<TollmarkUIPanelService> _panels;
    Inject<PlayerLevels> _playerLevels;
    LastCall _lastCall;
};
