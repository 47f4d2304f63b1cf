#pragma once
#include "analytics/api/TransactionAnalyticEvent.h"
#include "engine/base/scope.h"
#include "rewards/ui/GemPaymentCheck.h"
#include "ui/panels/UIPanel.h"

class CampaignProgress;
class PlayerCurrencies;

// Base class for popups that sell a second chance for gems after something has expired. The player can buy only once,
// and cannot go to the shop from here. Reports to analytics whether the player bought.
class SecondChancePopup : public UIPanel_Popup {
protected:
    explicit SecondChancePopup(TransactionClassificationTypes source) : _source(source) {}
    void OnInit() override;
    void OnShowCalled() override;
    void OnHideCalled() override;
    virtual void ShowPrices() = 0;  // also called when a currency balance changes while the offer is open

    void ShowOffer();
    bool CanAfford(int gems) const;
    bool CheckCanBuy(int gems) const;
    bool Pay(int gems);  // call this within the SaveTransaction that also grants the purchase

    void ReportPurchase(int gems, TransactionProduct product, Json rewards, Json parameters = {}) const;
    void ReportReactivation(int gems, const char* name) const;
    static void AddCost(Json& report, int gems);

    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<CampaignProgress> _campaignProgress;

private:
    const TransactionClassificationTypes _source;
    GemPaymentCheck _paymentCheck;
    bool _purchased = false;
};
