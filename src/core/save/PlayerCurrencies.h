#pragma once
#include <map>

#include "core/types/CurrencyTypes.h"
#include "engine/base/scope.h"

class IPlayerDataService;
struct GrantCurrencyEvent;

// The player's purse: the balances of the level and campaign being played, and of the account. They change with
// GrantCurrencyEvent and Purchase, and lie in the save.
class PlayerCurrencies : public Living {
public:
    PlayerCurrencies();

    double GetCurrency(CurrencyTypes type, bool forceMainCampaign = false) const;
    bool CanAfford(CurrencyTypes type, double amount) const;
    void Purchase(CurrencyTypes currencyType, double cost, Callback<> onSuccess = {});  // ask CanAfford first
    bool IsFreePurchaseModeActive() const { return _freePurchaseMode; }                 // a tester's choice

private:
    void GrantCurrency(const GrantCurrencyEvent& message);
    std::map<CurrencyTypes, double>& Balances(CurrencyTypes type, bool forceMainCampaign) const;

    bool _freePurchaseMode = false;
    Inject<IPlayerDataService> _playerDataService;
};
