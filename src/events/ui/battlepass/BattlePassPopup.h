#pragma once
#include "core/application/InjectFromLevel.h"
#include "presentation/camera/WorldRenderingPause.h"
#include "presentation/input/GameStateService.h"
#include "ui/panels/UIPanel.h"

class AddressableImage;
class BattlePassPopups;
class BattlePassProgressBar;
class BattlePassRewardPayout;
class BattlePassSequences;
class BattlePassService;
class BattlePassTierList;
class CountdownLabel;
class Graphic;
class IFTUEService;
class IPlayerDataService;
class StorePrice;
class UILocLabelTextMesh;
struct BattlePassThemeSettings;
struct IAPData;
struct UIShowBattlePassPopupEvent;

// The battle pass screen, in the style of the current season. During the season, each tier is claimed separately, and
// the screen is closed while the reward is shown. After the season, premium players claim everything left at once.
class BattlePassPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowBattlePassPopupEvent&) { Reopen(); }

    void UI_ClaimAll();
    void UI_PurchasePremium();
    void UI_OpenInfo();
    void UI_Leave() override;

    // These functions are for the tutorial.

    bool IsInTutorial() const;  // whether the battle pass tutorial is running; the screen cannot be closed then
    bool IsPlayingScrollAnim() const;
    SceneObject* FreeTierFTUEObject() const;  // the row of tier 0; null while it is scrolled out of view

protected:
    void OnInit() override;
    void OnTurnOn() override;
    void OnShown() override { _renderingPause = WorldRenderingPause(*_cameraController); }
    void OnSeen() override;
    void OnTurnOff() override;
    void Update() override;

    Ref<BattlePassTierList> list;
    Ref<BattlePassProgressBar> bar;
    Ref<BattlePassSequences> sequences;
    std::vector<Ref<SceneObject>> standardContainers, endedContainers;
    Ref<SceneObject> freeContainer, premiumContainer;
    Ref<StorePrice> premiumButton;
    Ref<CountdownLabel> timerLabel;
    Ref<AddressableImage> FreeBackgroundImage, PremiumBackgroundImage, FreeBannerImage, MainBannerImage,
        FooterBackgroungImage, HeroImage, DarediriShowcase, EventIcon;
    std::vector<Ref<Graphic>> TopGradientImages, MiddleGradientImages;
    Ref<UILocLabelTextMesh> TitleLabel, FreeLabel;

private:
    void Reopen();
    void Build();
    void ShowPrice();
    void ShowArt(const BattlePassThemeSettings& theme);
    void PlayOpeningSequence();
    void ReportUnlockedTiers() const;
    void ClaimTier(int tier, bool premium);
    void ClaimBonus();
    void AfterRewardShown(int tier);

    InjectFromLevel<BattlePassService> _pass;
    InjectFromLevel<BattlePassRewardPayout> _payout;
    InjectFromLevel<BattlePassPopups> _popups;
    InjectFromLevel<IFTUEService> _ftueService;
    Inject<GameStateService> _gameStateService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<CameraController> _cameraController;
    WorldRenderingPause _renderingPause;
    GameStateInteractionHolder _interactionStateHolder;
    const IAPData* _product = nullptr;      // the product whose price is shown
    bool _disableOnOpenAnimations = false;  // set when a tier is claimed, so that the list does not scroll
};
