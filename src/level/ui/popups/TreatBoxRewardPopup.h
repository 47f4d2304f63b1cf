#pragma once
#include <optional>

#include "core/application/FromLevel.h"
#include "core/config/ToggleMapping.h"
#include "rewards/api/TreatBoxMessages.h"
#include "ui/panels/UIPanel.h"

class ActiveCampaign;
class AdButtonUI;
class ConfigService;
class IAdsService;
class TimeSkipShortcut;
class TreatBoxService;
class TreatBoxUI;
class UILocLabelTextMesh;
struct AdResult;
struct TreatBoxData;

struct OpenedTreatBox {
    UIShowTreatBoxRewardPopupEvent Opening{.Preview = true};
    const TreatBoxData* Data = nullptr;
    bool CanUpgrade = false;  // a plain one was granted
};

// Grants a treat box that the player has opened, and offers a video that raises its bonus, once. As a preview it only
// shows what a box that is still stuck would do.
class TreatBoxRewardPopup : public UIPanel_Popup {
public:
    std::optional<OpenedTreatBox> OnAsked(const UIShowTreatBoxRewardPopupEvent& message);
    void OnShowPopup(const OpenedTreatBox& box);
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
    bool Grant(ObstacleRewardTypes type);
    void OfferUpgrade();
    void AdReward(const AdResult& ad);
    void OnAdsRemovedUpdated();
    void Upgrade(Json claimParameters);
    static void ReportClaim(ObstacleRewardTypes type, Json parameters);
    void SetBonusText(bool upgraded);
    Task<> SayGoodbye(UIShowTreatBoxRewardPopupEvent opening);

    Inject<IAdsService> _adsService;
    Inject<ConfigService> _configService;
    Inject<ActiveCampaign> _activeCampaign;
    FromLevel<TreatBoxService> _treatBoxService;
    OpenedTreatBox _box;
};
