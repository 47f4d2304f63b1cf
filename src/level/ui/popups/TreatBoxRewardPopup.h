#pragma once
#include "core/application/FromLevel.h"
#include "core/config/ToggleMapping.h"
#include "rewards/api/TreatBoxMessages.h"
#include "ui/panels/UIPanel.h"

class AdButtonUI;
class ConfigService;
class IAdsService;
class IPlayerDataService;
class TimeSkipShortcut;
class TreatBoxService;
class TreatBoxUI;
class UILocLabelTextMesh;
struct AdResult;
struct TreatBoxData;

// Grants a treat box that the player has opened, and offers a video that raises its bonus, once. As a preview it only
// shows what a box that is still stuck would do.
class TreatBoxRewardPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowTreatBoxRewardPopupEvent& message);
    void Btn_OpenInventoryUse();

protected:
    void OnInit() override;
    void OnHideCalled() override;

    Ref<TreatBoxUI> treatBoxUI;
    Ref<UILocLabelTextMesh> effectText, bonusText, messageText;
    Ref<AdButtonUI> adButtonUI;
    Ref<SceneObject> normalClaimButton, upgradeTextGroup, previewGroup, adFreeIAPGroup;
    SceneObjects exitButtons;
    Ref<TimeSkipShortcut> timeSkipShortcut;

private:
    void ShowParts(bool isPreview);
    void Grant();
    void AdReward(const AdResult& ad);
    void OnAdsRemovedUpdated();
    void Upgrade(Json claimParameters);
    void ReportClaim(Json parameters) const;
    void SetBonusText(bool upgraded);
    Task<> SayGoodbye(UIShowTreatBoxRewardPopupEvent opening);

    Inject<IAdsService> _adsService;
    Inject<ConfigService> _configService;
    Inject<IPlayerDataService> _playerDataService;
    FromLevel<TreatBoxService> _treatBoxService;
    UIShowTreatBoxRewardPopupEvent _eventData{.Preview = true};
    const TreatBoxData* _treatBoxData = nullptr;
    bool _canUpgrade = false;  // this opening has granted a plain box
};
