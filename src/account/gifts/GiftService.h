#pragma once
#include "core/application/FromLevel.h"
#include "engine/base/scope.h"
#include "rewards/api/RewardResultsList.h"

class IRewardGrantingService;
class TollmarkPlayfabService;
struct SerializedRewardData;

// Delivers gifts from the game's operators. Their rewards are granted and saved at once; a popup only presents them. A
// gift of which nothing can be granted stays where it is until they mend it.
class GiftService : public Living {
public:
    GiftService();

private:
    static constexpr const char* SaveSource = "Granting gift rewards";
    void Deliver();
    bool GrantAny(const std::vector<SerializedRewardData>& rewards, RewardResultsList& granted);
    void Grant(const SerializedRewardData& reward, RewardResultsList& granted);

    Inject<TollmarkPlayfabService> _playfabService;
    FromLevel<IRewardGrantingService> _granting;
};
