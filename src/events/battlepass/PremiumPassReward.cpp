// A reward that upgrades the player's battle pass to premium.
#include "events/api/BattlePassMessages.h"
#include "rewards/kinds/RewardKind.h"
#include "rewards/kinds/RewardReport.h"

namespace {
struct RewardPremiumBattlePass : RewardOfKind<RewardTypes::PremiumBattlePass> {
    Json GetRewardAnalytics(int) const override { return RewardReport({{"id", "RewardPremiumBattlePass"}}); }
};

class PremiumPassKind : public GrantableRewardKind<RewardPremiumBattlePass> {
    void Give(RewardResults&, const RewardPremiumBattlePass&, const RewardGrantOptions&, Scope&) const override {
        publish(GrantPremiumBattlePassEvent());
    }
    LocID Title(const RewardPremiumBattlePass&, std::string_view) const override {
        return LocID("Product_PremiumPass");
    }
};
const PremiumPassKind premiumPassKind;
}  // namespace
