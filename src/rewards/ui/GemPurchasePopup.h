#pragma once
#include "analytics/api/TransactionAnalyticEvent.h"
#include "engine/base/scope.h"
#include "ui/panels/UIPanel.h"

class Button;
class PlayerCurrencies;
class PlayerLevels;

// The base of popups that sell one thing for gems. Its button is dead once the popup closes.
class GemPurchasePopup : public UIPanel_Popup {
protected:
    void OnInit() override;
    // With too few, the popup that sells gems opens over this one.
    bool HasGemsOrAsksForMore(double cost, const std::string& source);
    static void ReportPurchase(TransactionClassificationTypes classification, TransactionProduct product, double cost);

    Ref<Button> costButton;
    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<PlayerLevels> _playerLevels;
};
