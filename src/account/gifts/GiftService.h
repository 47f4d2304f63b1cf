#pragma once
#include <optional>

#include "core/application/InjectFromLevel.h"
#include "engine/base/scope.h"
#include "rewards/api/RewardResultsList.h"

class IPlayerDataService;
class IRewardGrantingService;
class TollmarkPlayfabService;
class UnseenRewards;
struct SerializedRewardData;

// Delivers gifts that the game's operators send to the player. The rewards are granted before the popup shows them. If
// any reward of a gift is invalid, none are granted until the gift has been corrected.
class GiftService : public LivingObject {
public:
    GiftService();

private:
    void Deliver();
    std::optional<RewardResultsList> Read(const std::vector<SerializedRewardData>& rewards) const;
    void Give(const std::shared_ptr<RewardResults>& result, RewardResultsList& presented) const;

    Inject<IPlayerDataService> _playerDataService;
    Inject<TollmarkPlayfabService> _playfabService;
    Inject<UnseenRewards> _unseenRewards;
    InjectFromLevel<IRewardGrantingService> _granting;
};
