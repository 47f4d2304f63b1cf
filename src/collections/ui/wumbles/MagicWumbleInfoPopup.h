#pragma once
#include "core/application/FromLevel.h"
#include "localisation/LocStruct.h"
#include "ui/panels/UIPanel.h"

class ActiveCampaign;
class AddressableImage;
class CharacterImage;
class ConfigService;
class CopiesBar;
class ILTEService;
class MetaWumbleInstance;
class MetaWumbleService;
class MetaWumbleUpgradeButtonUI;
class PooledItems;
class RarityMarker;
class SystemUnlockingService;
class TweenAnimator;
class UILocLabelTextMesh;
struct UIShowMetaWumbleInfoPopupEvent;

// One Wumble in full: on its pedestal, with its abilities, and with what can be done about it, which is to upgrade it,
// to go where its copies are found, or to wait. The arrows step through the whole collection.
class MagicWumbleInfoPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowMetaWumbleInfoPopupEvent& request);
    void OnNextWumbleTapped() { Step(1, *nextButtonTween); }
    void OnPreviousWumbleTapped() { Step(-1, *previousButtonTween); }
    void UI_UnownedButtonTapped();
    void OnRenderTextureTouched();
    void GoToLTE();
    void GoToChestsInStore();
    void GoToQuarry();

protected:
    void OnInit() override;
    void OnHideCalled() override;

    Ref<UILocLabelTextMesh> titleText, subTitleText, cardLevel, lockedText, unownedText, lteTimerText;
    Ref<RarityMarker> wumbleRarityMarker;
    Ref<AddressableImage> wumbleBackgroundImage, lteImage;
    Ref<CharacterImage> rawImage;
    Ref<PooledItems> allAbilityUI;
    Ref<CopiesBar> progressionGroup;
    Ref<MetaWumbleUpgradeButtonUI> metaWumbleUpgradeButtonUI;
    Ref<SceneObject> levelGroup, lockGroup, unownedGroup, inLTEGroup, lteLinkGroup, cycleButtonGroup;
    Ref<SceneObject> nextButtonGroup, previousButtonGroup;  // they mark the ends of the list
    Ref<TweenAnimator> nextButtonTween, previousButtonTween;
    Color lockedModelColor;

private:
    void Step(int by, TweenAnimator& arrow);
    void SetWumbleInfo();
    void RefreshWumbleInfo();
    void ShowWhereItIsFound();
    void ShowLock(const LocStruct& text);
    void ShowHint(const LocStruct& text);
    Task<> KeepEventTimer();
    bool IsOfThisCampaign() const;
    bool IsItsEventOn() const;
    bool ShopSellsMagicChests() const;  // before that, only the quarry has some

    Inject<ActiveCampaign> _activeCampaign;
    Inject<ConfigService> _configService;
    FromLevel<MetaWumbleService> _wumbles;
    FromLevel<ILTEService> _lteService;
    FromLevel<SystemUnlockingService> _unlocks;
    Ref<MetaWumbleInstance> _wumble;
    std::vector<Ref<MetaWumbleInstance>> _all;  // as they stood when it opened
    int _index = 0;
    std::string _campaignId;
    bool _hideUpgradeState = false;
    Task<> _eventTimer;
};
