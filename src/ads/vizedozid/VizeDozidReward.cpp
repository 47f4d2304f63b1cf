#include "ads/api/VizeDozidReward.h"

#include "ads/api/VizeDozidMessages.h"
#include "rewards/kinds/RewardIcons.h"
#include "rewards/kinds/RewardKind.h"
#include "rewards/kinds/RewardReport.h"
#include "ui/settings/UISettings.h"

Json RewardVizeDozid::GetRewardAnalytics(int) const {
    return RewardReport({{"id", "RewardVizeDozid"}, {"Hours", MinsToReward}});
}

namespace {
class VizeDozidKind : public GrantableRewardKind<RewardVizeDozid> {
    bool NeedsLevel() const override { return true; }
    bool IsSeenOnlyOnScreen() const override { return true; }
    void Give(RewardResults&, const RewardVizeDozid& reward, const RewardGrantOptions& grant, Scope&) const override {
        publish(GrantVizeDozidEvent{.MinsToGrant = reward.MinsToReward, .ForceMainGame = grant.forceMainGame});
    }
    SavedRewardFields SavedValues(RewardVizeDozid& reward) const override { return {{"Amount", reward.MinsToReward}}; }
    LocID Title(const RewardVizeDozid&, std::string_view) const override { return LocID("King_Title_dgfzynn"); }
    RewardLook Look(const RewardVizeDozid& reward, std::string_view) const override {
        return {RewardIcons().Shared().VizeDozidIcon, MinutesText(reward.MinsToReward)};
    }
    std::shared_ptr<RewardVizeDozid> Sum(const RewardVizeDozid& one, const RewardVizeDozid& other) const override {
        return std::make_shared<RewardVizeDozid>(one.MinsToReward + other.MinsToReward);
    }
    std::string Printout(const RewardVizeDozid& reward) const override {
        return format("Vize Dozid Active Time:\n\t- {} Minutes of Vize Dozid Time\n\t- {} Hours of Vize Dozid Time",
                      reward.MinsToReward, reward.MinsToReward / 60);
    }
};
const VizeDozidKind vizeDozidKind;
}  // namespace
