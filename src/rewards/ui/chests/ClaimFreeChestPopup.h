#pragma once
#include "core/application/FromLevel.h"
#include "rewards/api/ChestPopupMessages.h"
#include "ui/panels/UIPanel.h"

class AdButtonUI;
class ChestContentsPreviewUI;
class ConfigService;
class CountdownLabel;
class FreeChestFactory;
class IAdsService;
class ITimeService;
class TitleHeaderUI;
class UILocLabelTextMesh;
struct AdResult;
struct FreeChestsUpdatedEvent;

// The free chests: what the next one holds, how many wait, when one more comes, and how far a rare one is. It stays
// open behind the chest that is claimed.
class ClaimFreeChestPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowClaimFreeChestPopupEvent&);
    void UI_ClaimChest();
    void UI_ShowNextChestInfo();

protected:
    void OnHideCalled() override;

    Ref<ChestContentsPreviewUI> chestContentsPreviewUI;
    Ref<UILocLabelTextMesh> nextRareChestCountText, storedChestsCountText;
    Ref<CountdownLabel> nextTimerText;
    Ref<SceneObject> claimButton, notReadyGroup, timerGroup, removeAdsGroup, nextChestGroup;
    Ref<AdButtonUI> adButtonUI;
    Ref<TitleHeaderUI> titleHeaderUI;

private:
    void UpdateStates(const FreeChestsUpdatedEvent&);
    void ShowNextRareChest();
    void AdReward(const AdResult& ad);

    Inject<ConfigService> _configService;
    Inject<IAdsService> _adsService;
    Inject<ITimeService> _timeService;
    FromLevel<FreeChestFactory> _freeChests;
    ChestTypes _nextFreeChestType{};
};
