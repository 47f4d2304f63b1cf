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

// Delivers gifts from the game's operators. Their rewards are granted and saved at once; a popup only presents them. A
// gift with a mistake in any of its rewards is not granted at all until the operators mend it.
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
