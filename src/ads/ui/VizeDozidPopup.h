#pragma once
#include "core/application/FromLevel.h"
#include "core/config/ToggleMapping.h"
#include "ui/panels/UIPanel.h"

class ActiveCampaign;
class Button;
class CharacterImage;
class ConfigService;
class IAPService;
class PlayerCurrencies;
class PriceButton;
class StorePrice;
class UILocLabelTextMesh;
class VizeDozidService;
struct IAPData;
struct UIShowVizeDozidPopupEvent;

// Sells Vize Dozid's time in lengths that the player steps through, and says how long he stays and what he has dug.
// After he has gone it comes by itself, and asks to bring him back.
class VizeDozidPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowVizeDozidPopupEvent& message);
    void UI_BuyIAP();
    void IncreaseIAPIndex() { Select(_vizeDozidIndex + 1); }
    void DecreaseIAPIndex() { Select(_vizeDozidIndex - 1); }

protected:
    void OnInit() override;
    void Update() override;
    void OnSeen() override;
    void OnHideCalled() override;

    Ref<UILocLabelTextMesh> titleText, activeInText, timerText, addTimeText, obstacleDestroyedText;
    Ref<CharacterImage> modelImage;
    Ref<SceneObject> activePFX, iapButtonGroup, costGroup, maxedGroup, obstaclesGroup, dizurMessageText;
    SceneObjects refreshStateTexts;
    Ref<Button> increaseIAPButton, decreaseIAPButton;
    Ref<StorePrice> storeButton;  // one of these three is shown
    Ref<PriceButton> currencyButton;
    Ref<SceneObject> freeButton;

private:
    const IAPData& Product() const;
    int ProductMinutes() const;
    int FirstOffer() const;
    void Select(int index);
    void RefreshStates();
    void ShowKing(bool isAwake);
    void ShowPrice();
    void ShowTimeLeft();
    void TakeFree();
    Task<> Buy();
    void AfterBuying(bool hasBought);
    Task<> DressWorkersSoon();

    Inject<ConfigService> _configService;
    Inject<IAPService> _iapService;
    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<ActiveCampaign> _activeCampaign;
    FromLevel<VizeDozidService> _vizeDozid;
    int _vizeDozidIndex = 0;
    std::optional<bool> _isShownAwake;
    int64_t _shownSeconds = 0;
    bool _showRefreshState = false, _purchased = false, _freeGiven = false;
    bool _refreshVizeDozidParticles = false;  // he has come in this showing
};
