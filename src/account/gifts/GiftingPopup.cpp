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
// Presents a gift. Its rewards were granted and saved before, so the popup may wait as long as it must.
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
        RewardResultsList rewards =
            _unseen->StillUnseen(std::exchange(_rewards, {}));  // taken first, as closing may show the next gift
        UI_ClosePopup_Cancel();
        if (!rewards.empty())
            publish(UIShowMultiRewardPopupEvent{.AllResults = std::move(rewards), .LTEId = _activeCampaign->Id()});
    }

protected:
    Ref<UILocLabelTextMesh> _messageText;
    LocID _defaultMessage;  // shown when this build does not know the gift's own message

private:
    RewardResultsList _rewards;  // the rewards of the gift that is shown
    Inject<UnseenRewards> _unseen;
    Inject<ActiveCampaign> _activeCampaign;
};
}  // namespace

CONTENT(GiftingPopup, BASE(UIPanel_Popup), _messageText, _defaultMessage)
OPENED_BY(GiftingPopup, POPUP_GIFTING, GiftDeliveredEvent)
