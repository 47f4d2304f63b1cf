#pragma once
#include <map>

#include "core/types/CurrencyTypes.h"
#include "engine/base/scope.h"

class IPlayerDataService;
struct GrantCurrencyEvent;

// Manages the player's currency balances, which are part of the save: those of the current level, its campaign and the
// account. To change a balance, publish a GrantCurrencyEvent or call Purchase.
class PlayerCurrencies : public LivingObject {
public:
    PlayerCurrencies();

    double GetCurrency(CurrencyTypes type, bool forceMainCampaign = false) const;
    bool CanAfford(CurrencyTypes type, double amount) const;
    // Throws an Error if the player cannot afford it, so check CanAfford first.
    void Purchase(CurrencyTypes currencyType, double cost, Callback<> onSuccess = {});
    bool IsFreePurchaseModeActive() const { return _freePurchaseMode; }  // testers can buy for free

private:
    void GrantCurrency(const GrantCurrencyEvent& message);
    std::map<CurrencyTypes, double>& Balances(CurrencyTypes type, bool forceMainCampaign) const;

    bool _freePurchaseMode = false;
    Inject<IPlayerDataService> _playerDataService;
};
