#pragma once
#include "analytics/api/TransactionAnalyticEvent.h"
#include "engine/base/scope.h"
#include "rewards/ui/GemPaymentCheck.h"
#include "ui/panels/UIPanel.h"

class Button;
class CampaignProgress;
class PlayerCurrencies;

// Base class for popups that sell something for gems. To prevent accidental purchases, the button rejects presses until
// the price has been visible for a while; see PaidButton.
class BuyWithGemsPopup : public UIPanel_Popup {
protected:
    void OnInit() override;
    bool CheckAffordable(double cost, const std::string& source) const {
        return _paymentCheck.CheckAffordable(cost, source);
    }
    bool CheckAffordableInTime(double cost, const std::string& source) const {
        return _paymentCheck.CheckAffordableInTime(cost, source);
    }
    static void ReportPurchase(TransactionClassificationTypes classification, TransactionProduct product, double cost);

    Ref<Button> costButton;
    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<CampaignProgress> _campaignProgress;

private:
    GemPaymentCheck _paymentCheck;
};
