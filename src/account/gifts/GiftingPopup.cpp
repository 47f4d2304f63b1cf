#include "backend/game/TollmarkPlayfabService.h"
#include "core/application/FromLevel.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/SaveHolds.h"
#include "core/text/LetterCase.h"
#include "engine/base/log.h"
#include "engine/scene/template.h"
#include "localisation/LocManager.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/granting/IRewardGrantingService.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"

namespace {
// Delivers a gift from the game's operators. Its rewards are granted and saved at once; the popup only presents them.
class GiftingPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowGiftingPopupEvent&);
    void UI_ClaimRewards();

protected:
    Ref<UILocLabelTextMesh> _messageText;
    LocID _defaultMessage;  // for a key that this build does not know

private:
    static constexpr const char* SaveSource = "Granting gift rewards";
    void Grant(const SerializedRewardData& reward);

    RewardResultsList _giftingRewardResults;

    Inject<ActiveCampaign> _activeCampaign;
    Inject<ConfigService> _configService;
    Inject<TollmarkPlayfabService> _playfabService;
    FromLevel<IRewardGrantingService> _granting;
};

void GiftingPopup::OnShowPopup(const UIShowGiftingPopupEvent&) {
    if (!_playfabService->GiftedRewardData || !_granting) return;
    const AllGiftedRewardData gift = *_playfabService->GiftedRewardData;
    _giftingRewardResults.clear();
    if (EqualsIgnoringCase(gift.ShowPopup, "true")) {
        ShowPopup();
        const LocID message(gift.GiftMessage);
        std::string text;
        const bool isKnown = LocManager::TryGetTextViaLocHashID(message, text) == LocStatus::Success;
        _messageText->Set(isKnown ? message : _defaultMessage);
    }
    const OneSave save(SaveSource);
    for (const SerializedRewardData& reward : gift.RemoteRewardData) {
        try {
            Grant(reward);
        } catch (const std::exception& error) {
            logError("[GiftingPopup] Dropped the gift's reward '{}': {}", reward.RewardType, error.what());
        }
    }
    _playfabService->NoteGiftGranted();
}

void GiftingPopup::Grant(const SerializedRewardData& reward) {
    for (const auto& result : _granting->GetRewardResults(reward)) {
        _granting->PublishReward(*result,
                                 {.rewardReceivedFrom = RewardReceivedFrom::FromPurchase, .ignoreVisuals = true});
        if (!_granting->CheckIfResultIsTakingReward(*result) && _granting->CheckIfRewardHasRewardFlow(*result))
            _giftingRewardResults.push_back(result);
    }
}

void GiftingPopup::UI_ClaimRewards() {
    UI_ClosePopup_Cancel();
    if (!_giftingRewardResults.empty()) {
        publish(UIShowMultiRewardPopupEvent{.AllResults = _giftingRewardResults, .LTEId = _activeCampaign->Id()});
    }
    publish(SaveGameEvent{.Source = SaveSource});
}
}  // namespace

CONTENT(GiftingPopup, BASE(UIPanel_Popup), _messageText, _defaultMessage, ACTION(UI_ClaimRewards))
OPENED_BY(GiftingPopup, POPUP_GIFTING, UIShowGiftingPopupEvent)
