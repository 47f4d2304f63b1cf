#pragma once
#include "analytics/api/TransactionAnalyticEvent.h"
#include "engine/base/scope.h"
#include "rewards/ui/GemPaymentCheck.h"
#include "ui/panels/UIPanel.h"

class CampaignProgress;
class PlayerCurrencies;

// The base of popups that come unasked when a time has run out, and sell a second chance for gems. They cannot be left
// for the shop, sell once, and report how the player has answered.
class SecondChancePopup : public UIPanel_Popup {
protected:
    explicit SecondChancePopup(TransactionClassificationTypes source) : _source(source) {}
    void OnInit() override;
    void OnShowCalled() override;
    void OnHideCalled() override;
    virtual void ShowPrices() = 0;  // also called when the player's gems change while the offer stands

    void ShowOffer();
    bool CanAfford(int gems) const;
    bool CheckCanBuy(int gems) const;
    bool Pay(int gems);  // call this inside the SaveTransaction that also holds what was bought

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
