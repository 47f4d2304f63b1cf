#include <optional>
#include <utility>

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
    struct Gift {
        LocID Message;
        RewardResultsList Rewards;  // to be presented
    };
    std::optional<Gift> OnAsked(const UIShowGiftingPopupEvent&);
    void OnShowPopup(const Gift& gift);
    void UI_ClaimRewards();

protected:
    Ref<UILocLabelTextMesh> _messageText;
    LocID _defaultMessage;  // for a key that this build does not know

private:
    static constexpr const char* SaveSource = "Granting gift rewards";
    bool GrantAny(const std::vector<SerializedRewardData>& rewards, RewardResultsList& granted);
    void Grant(const SerializedRewardData& reward, RewardResultsList& granted);

    RewardResultsList _unseenRewards;  // of the gift that is shown

    Inject<ActiveCampaign> _activeCampaign;
    Inject<ConfigService> _configService;
    Inject<TollmarkPlayfabService> _playfabService;
    FromLevel<IRewardGrantingService> _granting;
};

std::optional<GiftingPopup::Gift> GiftingPopup::OnAsked(const UIShowGiftingPopupEvent&) {
    if (!_playfabService->GiftedRewardData || !_granting) return {};
    const AllGiftedRewardData sent = *_playfabService->GiftedRewardData;
    Gift gift{LocID(sent.GiftMessage), {}};
    const OneSave save(SaveSource);
    if (!sent.RemoteRewardData.empty() && !GrantAny(sent.RemoteRewardData, gift.Rewards)) return {};
    _playfabService->NoteGiftGranted();
    if (!EqualsIgnoringCase(sent.ShowPopup, "true")) return {};
    return gift;
}

bool GiftingPopup::GrantAny(const std::vector<SerializedRewardData>& rewards, RewardResultsList& granted) {
    size_t dropped = 0;
    for (const SerializedRewardData& reward : rewards) {
        try {
            Grant(reward, granted);
        } catch (const std::exception& error) {
            logError("[GiftingPopup] Dropped the gift's reward '{}': {}", reward.RewardType, error.what());
            ++dropped;
        }
    }
    return dropped < rewards.size();
}

void GiftingPopup::Grant(const SerializedRewardData& reward, RewardResultsList& granted) {
    const RewardResultsList results = _granting->GetRewardResults(reward);
    if (results.empty()) throw Error("it gives nothing");
    for (const auto& result : results) {
        _granting->PublishReward(*result,
                                 {.rewardReceivedFrom = RewardReceivedFrom::FromPurchase, .ignoreVisuals = true});
        if (!_granting->CheckIfResultIsTakingReward(*result) && _granting->CheckIfRewardHasRewardFlow(*result))
            granted.push_back(result);
    }
}

void GiftingPopup::OnShowPopup(const Gift& gift) {
    std::string text;
    const bool isKnown = LocManager::TryGetTextViaLocHashID(gift.Message, text) == LocStatus::Success;
    _messageText->Set(isKnown ? gift.Message : _defaultMessage);
    _unseenRewards = gift.Rewards;
    ShowPopup();
}

void GiftingPopup::UI_ClaimRewards() {
    RewardResultsList rewards = std::exchange(_unseenRewards, {});  // closing may bring the next gift
    UI_ClosePopup_Cancel();
    if (!rewards.empty())
        publish(UIShowMultiRewardPopupEvent{.AllResults = std::move(rewards), .LTEId = _activeCampaign->Id()});
    publish(SaveGameEvent{.Source = SaveSource});
}
}  // namespace

CONTENT(GiftingPopup, BASE(UIPanel_Popup), _messageText, _defaultMessage, ACTION(UI_ClaimRewards))
OPENED_BY(GiftingPopup, POPUP_GIFTING, UIShowGiftingPopupEvent)
