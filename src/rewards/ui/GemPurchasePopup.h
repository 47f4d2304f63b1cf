#pragma once
#include "analytics/api/TransactionAnalyticEvent.h"
#include "core/application/FromLevel.h"
#include "engine/base/scope.h"
#include "ui/panels/UIPanel.h"

class Button;
class ILTEService;
class PlayerCurrencies;
class PlayerLevels;

// The base of popups that sell one thing for gems. Its button is dead once the popup closes.
class GemPurchasePopup : public UIPanel_Popup {
protected:
    void OnInit() override;
    // With too few, the popup that sells gems opens over this one. In an event whose time is up nothing is sold: all
    // popups close, and the one that leads home can come.
    bool MayBuy(double cost, const std::string& source);
    static void ReportPurchase(TransactionClassificationTypes classification, TransactionProduct product, double cost);

    Ref<Button> costButton;
    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<PlayerLevels> _playerLevels;

private:
    FromLevel<ILTEService> _events;
};
