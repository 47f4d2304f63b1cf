// A reward that removes ads.
#include "ads/api/AdMessages.h"
#include "core/unlocks/SystemsUpdatedEvent.h"
#include "rewards/kinds/RewardKind.h"
#include "rewards/kinds/RewardReport.h"

namespace {
struct RewardAdFree : RewardOfKind<RewardTypes::RemoveAds> {
    Json GetRewardAnalytics(int) const override { return RewardReport({{"id", "AdFreeReward"}, {"value", 1}}); }
};

class AdFreeKind : public GrantableRewardKind<RewardAdFree> {
    bool IsSeenOnlyOnScreen() const override { return true; }
    void Give(RewardResults&, const RewardAdFree&, const RewardGrantOptions&, Scope&) const override {
        publish(UnlockSystemEvent{SystemUnlockingTypes::AdWatch_IncomeBoost});
        publish(SetRemoveAdsStateEvent{.removeAdsState = true});
    }
    void Revoke(const RewardAdFree&) const override { publish(SetRemoveAdsStateEvent{.removeAdsState = false}); }
    LocID Title(const RewardAdFree&, std::string_view) const override { return LocID("Wheel_NoAds"); }
    std::string Printout(const RewardAdFree&) const override {
        return "No More Ads Benefits:\n\t- Permanent No More Ads & Income Booster";
    }
};
const AdFreeKind adFreeKind;
}  // namespace
