#pragma once
#include <map>

#include "core/types/CurrencyTypes.h"
#include "engine/base/scope.h"

class IPlayerDataService;
struct GrantCurrencyEvent;

// Keeps the player's balances: those of the level and campaign being played, and those of the account. They change with
// GrantCurrencyEvent and Purchase, and are part of the save.
class PlayerCurrencies : public LivingObject {
public:
    PlayerCurrencies();

    double GetCurrency(CurrencyTypes type, bool forceMainCampaign = false) const;
    bool CanAfford(CurrencyTypes type, double amount) const;
    void Purchase(CurrencyTypes currencyType, double cost, Callback<> onSuccess = {});  // ask CanAfford first
    bool IsFreePurchaseModeActive() const { return _freePurchaseMode; }                 // testers can buy for free

private:
    void GrantCurrency(const GrantCurrencyEvent& message);
    std::map<CurrencyTypes, double>& Balances(CurrencyTypes type, bool forceMainCampaign) const;

    bool _freePurchaseMode = false;
    Inject<IPlayerDataService> _playerDataService;
};
