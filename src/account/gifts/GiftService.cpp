#include "account/gifts/GiftService.h"

#include "account/api/GiftMessages.h"
#include "backend/game/TollmarkPlayfabService.h"
#include "core/save/SaveHolds.h"
#include "core/text/LetterCase.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "rewards/granting/IRewardGrantingService.h"

GiftService::GiftService() {
    on([this](const UIShowGiftingPopupEvent&) { Deliver(); });
}

void GiftService::Deliver() {
    if (!_playfabService->GiftedRewardData || !_granting) return;
    const AllGiftedRewardData sent = *_playfabService->GiftedRewardData;
    GiftDeliveredEvent gift{LocID(sent.GiftMessage), {}};
    {
        const OneSave save(SaveSource);
        if (!sent.RemoteRewardData.empty() && !GrantAny(sent.RemoteRewardData, gift.Rewards)) return;
        _playfabService->NoteGiftGranted();
    }
    if (EqualsIgnoringCase(sent.ShowPopup, "true")) publish(gift);
}

bool GiftService::GrantAny(const std::vector<SerializedRewardData>& rewards, RewardResultsList& granted) {
    size_t dropped = 0;
    for (const SerializedRewardData& reward : rewards) {
        try {
            Grant(reward, granted);
        } catch (const std::exception& error) {
            logError("[GiftService] Dropped the gift's reward '{}': {}", reward.RewardType, error.what());
            ++dropped;
        }
    }
    return dropped < rewards.size();
}

void GiftService::Grant(const SerializedRewardData& reward, RewardResultsList& granted) {
    const RewardResultsList results = _granting->GetRewardResults(reward);
    if (results.empty()) throw Error("it gives nothing");
    for (const auto& result : results) {
        _granting->PublishReward(*result,
                                 {.rewardReceivedFrom = RewardReceivedFrom::FromPurchase, .ignoreVisuals = true});
        if (!_granting->CheckIfResultIsTakingReward(*result) && _granting->CheckIfRewardHasRewardFlow(*result))
            granted.push_back(result);
    }
}
