#include <utility>

#include "account/api/AccountPanelIds.h"
#include "account/api/GiftMessages.h"
#include "core/config/ActiveCampaign.h"
#include "engine/base/scope.h"
#include "engine/scene/prefab.h"
#include "localisation/LocManager.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/chests/UnseenRewards.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"

namespace {
// Shows the message of a gift, then its rewards. They have already been granted, so it does not matter how late the
// popup opens.
class GiftingPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const GiftDeliveredEvent& gift) {
        std::string text;
        const bool isKnown = LocManager::TryGetTextViaLocHashID(gift.Message, text) == LocStatus::Success;
        _messageText->Set(isKnown ? gift.Message : _defaultMessage);
        _rewards = gift.Rewards;
        ShowPopup();
    }
    void UI_Leave() override {
        // Take the rewards first, because closing this popup may open the next gift.
        RewardResultsList rewards = _unseen->StillUnseen(std::exchange(_rewards, {}));
        UI_ClosePopup_Cancel();
        if (!rewards.empty())
            publish(UIShowMultiRewardPopupEvent{.AllResults = std::move(rewards), .LTEId = _activeCampaign->Id()});
    }

protected:
    Ref<UILocLabelTextMesh> _messageText;
    LocID _defaultMessage;  // fallback if this build has no text for the gift's message

private:
    RewardResultsList _rewards;
    Inject<UnseenRewards> _unseen;
    Inject<ActiveCampaign> _activeCampaign;
};
}  // namespace

CONTENT(GiftingPopup, BASE(UIPanel_Popup), _messageText, _defaultMessage)
OPENED_BY(GiftingPopup, POPUP_GIFTING, GiftDeliveredEvent)
