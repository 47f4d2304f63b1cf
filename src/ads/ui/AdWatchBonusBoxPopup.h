#pragma once
#include "core/application/FromLevel.h"
#include "core/config/ToggleMapping.h"
#include "core/types/CurrencyTypes.h"
#include "level/api/BoxMessages.h"
#include "rewards/ui/GemTill.h"
#include "ui/panels/UIPanel.h"

class AdButtonUI;
class AddressableImage;
class BonusBoxController;
class BonusBoxLimits;
class CharacterImage;
class ConfigService;
class IAdsService;
class IRewardGrantingService;
class PlayerCurrencies;
class PlayerLevels;
class PriceButton;
class UILocLabelTextMesh;
struct AdResult;
struct EarnedCurrency;

// Offers what a bonus box holds, for a video or for gems. What a video has earned is granted at once, and appears in
// the level when the popup goes, in whatever way.
class AdWatchBonusBoxPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowAdWatchBonusBoxPopupEvent& offer);
    void UI_ClaimBonusReward() { UI_ClosePopup_Cancel(); }
    void UI_BuyWithGems();

protected:
    void OnInit() override;
    void OnHideCalled() override;
    void OnHidden() override;

    Ref<UILocLabelTextMesh> titleText, staticRewardText, renderRewardText;
    Ref<SceneObject> staticRewardGroup, workerRenderGroup, messageText, claimButton;
    Ref<AddressableImage> staticRewardImage;
    Ref<CharacterImage> workerImage;
    Ref<AdButtonUI> adButtonUI;
    Ref<PriceButton> gemBuyButton;
    SceneObjects GemBoxToggles;
    SceneObjects closeButtons;  // with the one that passes

private:
    enum class Stage { Offered, Held, Settled };
    bool ShowReward();
    void ShowCurrency(const EarnedCurrency& earned);
    void ShowButtons();
    void GrantIfAdFree();
    void Hold();
    void OnAdRewarded(const AdResult& ad);
    void ReportGemPurchase() const;

    Inject<ConfigService> _configService;
    Inject<IAdsService> _adsService;
    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<PlayerLevels> _playerLevels;
    GemTill _till;
    FromLevel<BonusBoxController> _bonusBoxes;
    FromLevel<BonusBoxLimits> _limits;
    FromLevel<IRewardGrantingService> _rewardGrantingService;
    UIShowAdWatchBonusBoxPopupEvent _offer;
    Stage _stage = Stage::Settled;
    bool _adWatched = false;
};
