#include "account/api/AccountPanelIds.h"
#include "backend/game/TollmarkPlayfabService.h"
#include "core/application/FromLevel.h"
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
struct GrantedGift {
    LocID Message;
    RewardResultsList Rewards;
};

// Delivers a gift from the game's operators. Its rewards are granted and saved at once; the popup only presents them.
class GiftingPopup : public UIPanel_Popup {
public:
    std::optional<GrantedGift> OnAsked(const UIShowGiftingPopupEvent&);
    void OnShowPopup(const GrantedGift& gift);
    void UI_ClaimRewards();

protected:
    Ref<UILocLabelTextMesh> _messageText;
    LocID _defaultMessage;  // for a key that this build does not know

private:
    static constexpr const char* SaveSource = "Granting gift rewards";
    RewardResultsList Grant(const std::vector<SerializedRewardData>& rewards);
    void Grant(const SerializedRewardData& reward, RewardResultsList& toPresent);

    RewardResultsList _rewards;

    Inject<ConfigService> _configService;
    Inject<TollmarkPlayfabService> _playfabService;
    FromLevel<IRewardGrantingService> _granting;
};

std::optional<GrantedGift> GiftingPopup::OnAsked(const UIShowGiftingPopupEvent&) {
    if (!_playfabService->GiftedRewardData || !_granting) return {};
    const AllGiftedRewardData gift = *_playfabService->GiftedRewardData;
    GrantedGift granted{LocID(gift.GiftMessage), Grant(gift.RemoteRewardData)};
    if (!EqualsIgnoringCase(gift.ShowPopup, "true")) return {};
    return granted;
}

RewardResultsList GiftingPopup::Grant(const std::vector<SerializedRewardData>& rewards) {
    RewardResultsList toPresent;
    const OneSave save(SaveSource);
    for (const SerializedRewardData& reward : rewards) {
        try {
            Grant(reward, toPresent);
        } catch (const std::exception& error) {
            logError("[GiftingPopup] Dropped the gift's reward '{}': {}", reward.RewardType, error.what());
        }
    }
    _playfabService->NoteGiftGranted();
    return toPresent;
}

void GiftingPopup::Grant(const SerializedRewardData& reward, RewardResultsList& toPresent) {
    for (const auto& result : _granting->GetRewardResults(reward)) {
        _granting->PublishReward(*result,
                                 {.rewardReceivedFrom = RewardReceivedFrom::FromPurchase, .ignoreVisuals = true});
        if (!_granting->CheckIfResultIsTakingReward(*result) && _granting->CheckIfRewardHasRewardFlow(*result))
            toPresent.push_back(result);
    }
}

void GiftingPopup::OnShowPopup(const GrantedGift& gift) {
    _rewards = gift.Rewards;
    std::string text;
    const bool isKnown = LocManager::TryGetTextViaLocHashID(gift.Message, text) == LocStatus::Success;
    _messageText->Set(isKnown ? gift.Message : _defaultMessage);
    ShowPopup();
}

void GiftingPopup::UI_ClaimRewards() {
    UI_ClosePopup_Cancel();
    if (!_rewards.empty())
        publish(UIShowMultiRewardPopupEvent{.AllResults = _rewards, .LTEId = _configService->CurrentDynamicID});
    publish(SaveGameEvent{.Source = SaveSource});
}
}  // namespace

CONTENT(GiftingPopup, BASE(UIPanel_Popup), _messageText, _defaultMessage, ACTION(UI_ClaimRewards))
OPENED_BY(GiftingPopup, POPUP_GIFTING, UIShowGiftingPopupEvent)
