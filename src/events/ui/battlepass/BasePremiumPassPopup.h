#pragma once
#include "core/application/InjectFromLevel.h"
#include "presentation/input/GameStateService.h"
#include "ui/panels/UIPanel.h"

class BattlePassRewardPayout;
class BattlePassService;
class IAPService;
struct IAPData;

// The base of the two popups that sell the premium pass. While one of them is shown, no other popup opens by itself.
class BasePremiumPassPopup : public UIPanel_Popup {
protected:
    void OnInit() override;
    virtual void Fill() = 0;  // called when the popup is shown, if there is a season
    void OnTurnOn() final;
    void OnTurnOff() override { _interactionStateHolder = {}; }

    // `onSuccess` runs within the same save as the purchase.
    void Buy(const IAPData& product, Callback<> onSuccess = {});
    void SendClaimAnalytics(const std::string& offerId, bool purchased) const;

    InjectFromLevel<BattlePassService> _pass;
    InjectFromLevel<BattlePassRewardPayout> _payout;
    Inject<IAPService> _iapService;

private:
    Task<> Purchase(const IAPData* product, Callback<> onSuccess);

    Inject<GameStateService> _gameStateService;
    GameStateInteractionHolder _interactionStateHolder;
    Task<> _purchase;
};
