#pragma once
#include "analytics/api/TransactionAnalyticEvent.h"
#include "engine/base/scope.h"
#include "rewards/ui/GemTill.h"
#include "ui/panels/UIPanel.h"

class Button;
class PlayerCurrencies;
class PlayerLevels;

// The base of popups that sell one thing for gems. Their button takes a press only once the price has been seen for a
// while; see PaidButton.
class GemPurchasePopup : public UIPanel_Popup {
protected:
    void OnInit() override;
    bool MayBuy(double cost, const std::string& source) const { return _till.MayPay(cost, source); }
    bool MayBuyInTime(double cost, const std::string& source) const { return _till.MayPayInTime(cost, source); }
    static void ReportPurchase(TransactionClassificationTypes classification, TransactionProduct product, double cost);

    Ref<Button> costButton;
    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<PlayerLevels> _playerLevels;

private:
    GemTill _till;
};
