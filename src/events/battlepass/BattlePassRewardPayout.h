#pragma once
#include "core/util/FunctionRef.h"
#include "engine/base/scope.h"
#include "engine/data/json.h"
#include "events/battlepass/BattlePassRewardStatus.h"

class BattlePassService;
class CampaignProgress;
class IRewardGrantingService;

// Pays out the rewards of the battle pass. The functions that return a bool also show the rewards on the reward screen.
// They return false if there was nothing to pay out.
class BattlePassRewardPayout : public LivingObject {
public:
    bool ClaimTier(int tier, bool premium, Callback<> afterwards = {});
    bool ClaimBonus(Callback<> afterwards = {});
    bool PayWhatIsDue(Callback<> afterwards);
    // Pays out the remaining rewards of the previous season. Call this if points for that season arrived after its end.
    bool PayLateTiers();
    bool ClaimAllAndEnd();  // after a season, pays out all remaining rewards of a premium pass

    // Returns an analytics event with the claim source "BattlePass|theme|detail".
    struct ClaimAnalyticEvent ClaimReport(const std::string& theme, std::string_view detail,
                                          std::initializer_list<Json::Member> subject) const;

private:
    // Pays out the rewards that are due in `status`, or only those that the filter `isMeant` accepts.
    bool Pay(BattlePassRewardStatus status, Callback<> afterwards = {},
             FunctionRef<bool(const UnclaimedTier&)> isMeant = {});
    void SendClaimAnalytics(const UnclaimedTier& reached, const std::string& theme) const;

    Inject<BattlePassService> _pass;
    Inject<CampaignProgress> _campaignProgress;
    Inject<IRewardGrantingService> _rewardGrantingService;
};
