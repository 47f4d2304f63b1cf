#include "account/gifts/GiftService.h"

#include <utility>

#include "account/api/GiftMessages.h"
#include "backend/game/TollmarkPlayfabService.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveHolds.h"
#include "core/save/data/IAPSaveData.h"
#include "core/text/LetterCase.h"
#include "engine/base/attempt.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "rewards/chests/UnseenRewards.h"
#include "rewards/granting/IRewardGrantingService.h"

GiftService::GiftService() {
    on([this](const UIShowGiftingPopupEvent&) { Deliver(); });
}

void GiftService::Deliver() {
    if (!_playfabService->GiftedRewardData || !_granting) return;
    const AllGiftedRewardData sent = *std::exchange(_playfabService->GiftedRewardData, {});
    const std::optional<RewardResultsList> results = Read(sent.RemoteRewardData);
    if (!results) return;
    const bool isPresented = EqualsIgnoringCase(sent.ShowPopup, "true");
    GiftDeliveredEvent gift{LocID(sent.GiftMessage), {}};
    {
        const SaveTransaction save("Granting gift rewards");
        _playfabService->NoteGiftGranted();
        for (const auto& result : *results) attempt([&] { Give(result, gift.Rewards); }, "GiftService");
        if (isPresented) _unseenRewards->Remember(gift.Rewards, true);
    }
    if (isPresented) publish(gift);
}

// Returns nullopt if any reward is invalid. Logs every invalid reward, so that all of them can be corrected at once.
std::optional<RewardResultsList> GiftService::Read(const std::vector<SerializedRewardData>& rewards) const {
    std::optional<RewardResultsList> all(std::in_place);
    for (const SerializedRewardData& reward : rewards) {
        try {
            const RewardResultsList results = _granting->GetRewardResults(reward);
            if (results.empty()) throw Error("it gives nothing");
            if (all) all->insert(all->end(), results.begin(), results.end());
        } catch (const std::exception& error) {
            logError("[GiftService] The gift waits until its reward '{}' is mended: {}", reward.RewardType,
                     error.what());
            all.reset();
        }
    }
    return all;
}

void GiftService::Give(const std::shared_ptr<RewardResults>& result, RewardResultsList& presented) const {
    _granting->PublishReward(*result, {.rewardReceivedFrom = RewardReceivedFrom::FromPurchase, .ignoreVisuals = true});
    if (result->RewardGiven->RewardType() == RewardTypes::RemoveAds)
        _playerDataService->Section<IAPSaveData>()->StatusFlags |= IAPStatusFlags::AdFreeByGift;
    if (!_granting->CheckIfResultIsTakingReward(*result) && _granting->CheckIfRewardHasRewardFlow(*result))
        presented.push_back(result);
}
