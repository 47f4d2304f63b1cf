#pragma once
#include "core/application/InjectFromLevel.h"
#include "presentation/input/GameStateService.h"
#include "ui/panels/UIPanel.h"

class BattlePassRewardPayout;
class BattlePassService;
class IAPService;
struct IAPData;

// Base class of the two popups that sell the premium pass. While one is open, the player counts as busy, so most
// unsolicited popups wait.
class BasePremiumPassPopup : public UIPanel_Popup {
protected:
    void OnInit() override;
    virtual void Fill() = 0;  // called when the popup is shown, if the battle pass has a theme
    void OnTurnOn() final;
    void OnTurnOff() override { _interactionStateHolder = {}; }

    // Changes made by `onSuccess` are saved together with the purchase.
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
