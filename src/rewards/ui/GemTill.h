#pragma once
#include <string>

#include "core/application/FromLevel.h"
#include "engine/base/scope.h"

class ILTEService;
class PlayerCurrencies;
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
    FromLevel<ILTEService> _events;
};
