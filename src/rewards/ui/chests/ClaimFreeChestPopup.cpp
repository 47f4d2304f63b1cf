#include "ads/api/AdPlacements.h"
#include "ads/api/IAdsService.h"
#include "analytics/api/AdParameters.h"
#include "core/application/InjectFromLevel.h"
#include "core/config/ConfigService.h"
#include "core/time/ITimeService.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/ChestPopupMessages.h"
#include "rewards/api/RefillMessages.h"
#include "rewards/api/RewardData.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/refills/FreeChestFactory.h"
#include "rewards/refills/FreeChestSettings.h"
#include "rewards/ui/chests/ChestContentsPreviewUI.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"
#include "ui/settings/SpriteAssetTypes.h"
#include "ui/settings/UISettings.h"
#include "ui/widgets/AdButtonUI.h"
#include "ui/widgets/CountdownLabel.h"
#include "ui/widgets/ThemedHeadings.h"

namespace {
// Previews the next free chest. Also shows how many free chests are stored, when the next one arrives, and how many
// chests are left until a rare one. The popup stays open behind the reward screen when a chest is claimed.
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
    InjectFromLevel<FreeChestFactory> _freeChests;
    ChestTypes _nextFreeChestType{};
};
}  // namespace

CONTENT(ClaimFreeChestPopup, BASE(UIPanel_Popup), chestContentsPreviewUI, nextRareChestCountText, storedChestsCountText,
        nextTimerText, claimButton, notReadyGroup, timerGroup, removeAdsGroup, nextChestGroup, adButtonUI,
        titleHeaderUI, ACTION(UI_ClaimChest), ACTION(UI_ShowNextChestInfo))
OPENED_BY(ClaimFreeChestPopup, POPUP_SHOP_FREECHEST_CLAIM, UIShowClaimFreeChestPopupEvent)

void ClaimFreeChestPopup::OnShowPopup(const UIShowClaimFreeChestPopupEvent&) {
    if (!_freeChests || UISettings::DebugSkipAllRewardSequences) return;
    ShowPopup();
    on(&ClaimFreeChestPopup::UpdateStates);
    UpdateStates({});
    adButtonUI->ActivateAdButton(callback(&ClaimFreeChestPopup::AdReward),
                                 AdPlacements::GetPlacementID(AdPlacements::FREE_CHEST_AD));
    titleHeaderUI->Refresh();
}

void ClaimFreeChestPopup::OnHideCalled() {
    adButtonUI->DeActivateAdButton();
    off(&ClaimFreeChestPopup::UpdateStates);
}

void ClaimFreeChestPopup::UpdateStates(const FreeChestsUpdatedEvent&) {
    if (!_freeChests) return;
    const int stored = _freeChests->GetFreeChestAmount();
    const int most = _configService->NeedDynamicConfig<FreeChestSettings>().MaxStorableChests;
    const bool needsVideo = stored == 0 && _freeChests->GetAdChestAmount() > 0;
    chestContentsPreviewUI->ShowChestContentsForCurrentStage(_freeChests->ChestToClaim());
    storedChestsCountText->SetTextDirectly(format("{}/{}", stored, most));
    timerGroup->setActive(stored < most);
    nextTimerText->CountTo(_timeService->Now() + TimeSpan::FromSeconds(_freeChests->GetNextFreeChestInSeconds()));
    claimButton->setActive(stored > 0);
    notReadyGroup->setActive(stored == 0 && !needsVideo);
    adButtonUI->object().setActive(needsVideo);
    removeAdsGroup->setActive(needsVideo && !_adsService->CheckHasRemovedAds());
    ShowNextRareChest();
}

void ClaimFreeChestPopup::ShowNextRareChest() {
    const auto rare = _freeChests->TryGetNextRareChestIndex();
    nextChestGroup->setActive(rare && rare->distance > 0);
    if (!rare) return;
    _nextFreeChestType = rare->chestType;
    const std::string icon = SpriteAssetTypes::GetAtlasSprite(SpriteAssetTypes::ChestSpriteIds(rare->chestType));
    nextRareChestCountText->Set({LocID("Chest_NextRare_dpoxfyb"), {icon, std::to_string(rare->distance)}});
}

void ClaimFreeChestPopup::UI_ClaimChest() {
    if (_freeChests) _freeChests->ClaimFreeChestReward();
}

void ClaimFreeChestPopup::AdReward(const AdResult& ad) {
    if (_freeChests) _freeChests->ClaimFreeChestReward(AdParameters(ad), /*isForVideo*/ true);
}

void ClaimFreeChestPopup::UI_ShowNextChestInfo() {
    publish(UIShowChestInfoPopupEvent{RewardChest(_nextFreeChestType).ToOpen()});
}
