#pragma once
#include "core/util/FunctionRef.h"
#include "engine/base/scope.h"
#include "engine/data/json.h"
#include "events/battlepass/BattlePassRewardStatus.h"

class BattlePassService;
class CampaignProgress;
class IRewardGrantingService;

// Pays the rewards that the player has reached in the battle pass. The functions that return a bool show what they have
// paid, and return false when nothing was due.
class BattlePassRewardPayout : public LivingObject {
public:
    bool ClaimTier(int tier, bool premium, Callback<> afterwards = {});
    bool ClaimBonus(Callback<> afterwards = {});
    bool PayWhatIsDue(Callback<> afterwards);
    // Pays what is due in the previous season. Call this when points for that season have come after its end.
    bool PayLateTiers();
    bool ClaimAllAndEnd();  // once the season is over, pays an owner of premium all that is left

    // Returns a report for analytics, whose source is "BattlePass|theme|detail".
    struct ClaimAnalyticEvent ClaimReport(const std::string& theme, std::string_view detail,
                                          std::initializer_list<Json::Member> subject) const;

private:
    // Pays all that is due by `status`, or only what `isMeant` accepts.
    bool Pay(BattlePassRewardStatus status, Callback<> afterwards = {},
             FunctionRef<bool(const UnclaimedTier&)> isMeant = {});
    void SendClaimAnalytics(const UnclaimedTier& reached, const std::string& theme) const;

    Inject<BattlePassService> _pass;
    Inject<CampaignProgress> _campaignProgress;
    Inject<IRewardGrantingService> _rewardGrantingService;
};
