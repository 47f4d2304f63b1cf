#pragma once
#include <string>

#include "engine/base/scope.h"

class PlayerCurrencies;
class PlayerLevels;
class TollmarkUIPanelService;

// What every popup asks before it takes gems.
class GemTill {
public:
    // With too few, the popup that sells gems opens over the others; it can leave out its way to the shop. In an event
    // whose time is up nothing is sold: all popups close, and the one that leads home can come.
    bool MayPay(double gems, const std::string& source, bool hidesShop = false) const;

private:
    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<TollmarkUIPanelService> _panels;
    Inject<PlayerLevels> _playerLevels;
};
