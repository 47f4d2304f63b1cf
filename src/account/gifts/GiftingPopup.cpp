#include "account/api/AccountPanelIds.h"
#include "backend/game/TollmarkPlayfabService.h"
#include "core/application/FromLevel.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/SaveHolds.h"
#include "core/text/LetterCase.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/scene/template.h"
#include "localisation/LocManager.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/granting/IRewardGrantingService.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"

namespace {
// Delivers a gift from the game's operators. Its rewards are granted and saved at once; the popup only presents them,
// however long it has to wait for that. A gift of which nothing can be granted stays where it is until they mend it.
class GiftingPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowGiftingPopupEvent&);
    void UI_ClaimRewards();

protected:
    Ref<UILocLabelTextMesh> _messageText;
    LocID _defaultMessage;  // for a key that this build does not know

private:
    static constexpr const char* SaveSource = "Granting gift rewards";
    bool GrantAny(const std::vector<SerializedRewardData>& rewards);
    void Grant(const SerializedRewardData& reward);
    void Present(const LocID& message);

    RewardResultsList _unseenResults;

    Inject<ActiveCampaign> _activeCampaign;
    Inject<ConfigService> _configService;
    Inject<TollmarkPlayfabService> _playfabService;
    FromLevel<IRewardGrantingService> _granting;
};

void GiftingPopup::OnShowPopup(const UIShowGiftingPopupEvent&) {
    if (!_playfabService->GiftedRewardData || !_granting) return;
    const AllGiftedRewardData gift = *_playfabService->GiftedRewardData;
    const OneSave save(SaveSource);
    if (!gift.RemoteRewardData.empty() && !GrantAny(gift.RemoteRewardData)) return;
    _playfabService->NoteGiftGranted();
    if (EqualsIgnoringCase(gift.ShowPopup, "true")) Present(LocID(gift.GiftMessage));
}

bool GiftingPopup::GrantAny(const std::vector<SerializedRewardData>& rewards) {
    size_t dropped = 0;
    for (const SerializedRewardData& reward : rewards) {
        try {
            Grant(reward);
        } catch (const std::exception& error) {
            logError("[GiftingPopup] Dropped the gift's reward '{}': {}", reward.RewardType, error.what());
            ++dropped;
        }
    }
    return dropped < rewards.size();
}

void GiftingPopup::Grant(const SerializedRewardData& reward) {
    const RewardResultsList results = _granting->GetRewardResults(reward);
    if (results.empty()) throw Error("it gives nothing");
    for (const auto& result : results) {
        _granting->PublishReward(*result,
                                 {.rewardReceivedFrom = RewardReceivedFrom::FromPurchase, .ignoreVisuals = true});
        if (!_granting->CheckIfResultIsTakingReward(*result) && _granting->CheckIfRewardHasRewardFlow(*result))
            _unseenResults.push_back(result);
    }
}

void GiftingPopup::Present(const LocID& message) {
    std::string text;
    const bool isKnown = LocManager::TryGetTextViaLocHashID(message, text) == LocStatus::Success;
    _messageText->Set(isKnown ? message : _defaultMessage);
    run(ShowPopupUntilAnswered());
}

void GiftingPopup::UI_ClaimRewards() {
    UI_ClosePopup_Cancel();
    if (!_unseenResults.empty()) {
        publish(UIShowMultiRewardPopupEvent{.AllResults = std::exchange(_unseenResults, {}),
                                            .LTEId = _activeCampaign->Id()});
    }
    publish(SaveGameEvent{.Source = SaveSource});
}
}  // namespace

CONTENT(GiftingPopup, BASE(UIPanel_Popup), _messageText, _defaultMessage, ACTION(UI_ClaimRewards))
OPENED_BY(GiftingPopup, POPUP_GIFTING, UIShowGiftingPopupEvent)
