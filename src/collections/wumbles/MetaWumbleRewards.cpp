#include "collections/api/MetaWumbleRewards.h"

#include <algorithm>

#include "collections/api/IMetaWumbleInfo.h"
#include "collections/api/MetaWumbleMessages.h"
#include "collections/api/MetaWumbleSettings.h"
#include "core/application/ServiceUtilities.h"
#include "core/config/ConfigService.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "rewards/kinds/RewardIcons.h"
#include "rewards/kinds/RewardKind.h"
#include "rewards/kinds/RewardReport.h"
#include "rewards/ui/screen/MultiRewardFlowPopup.h"
#include "rewards/ui/screen/RewardBoards.h"

Json RewardSpecificMetaWumble::GetRewardAnalytics(int) const {
    return RewardReport({{"id", ReportedName(MetaWumbleID)}, {"value", Amount}});
}

namespace {
class SpecificMetaWumbleKind : public GrantableRewardKind<RewardSpecificMetaWumble> {
    void Give(RewardResults&, const RewardSpecificMetaWumble& reward, const RewardGrantOptions& grant,
              Scope&) const override {
        publish(GrantMetaWumbleEvent{.CampaignID = grant.forceMainGame ? ConfigService::DEFAULT_ID : "",
                                     .AllMetaWumblesToGrant = {{reward.MetaWumbleID, reward.Amount}}});
    }
    bool IsTaking(const RewardSpecificMetaWumble& reward) const override { return reward.Amount < 0; }
    SavedRewardFields SavedValues(RewardSpecificMetaWumble& reward) const override {
        return {{"Amount", reward.Amount}, {"MetaWumbleID", reward.MetaWumbleID}};
    }
    void Check(const RewardSpecificMetaWumble& reward, Scope& scope) const override {
        auto* wumbles = scope.find<IMetaWumbleInfo>();
        const bool isKnown = wumbles ? wumbles->TryGetHolding(reward.MetaWumbleID, "").has_value()
                                     : IsOfAnyCampaign(reward.MetaWumbleID, scope.get<ConfigService>());
        if (!isKnown) throw Error("there is no Wumble {}", reward.MetaWumbleID.ToString());
    }
    static bool IsOfAnyCampaign(ElementId wumble, ConfigService& campaigns) {
        return std::ranges::any_of(campaigns.GetAllDynamicConfig<MetaWumbleSettings>(), [&](const auto* each) {
            return std::ranges::any_of(each->AllMetaWumbles, [&](const auto& data) { return data->Id == wumble; });
        });
    }
    static const MetaWumbleData* DataOf(const RewardSpecificMetaWumble& reward, std::string_view campaign) {
        const auto& all = ServiceUtilities::GetServiceItem<ConfigService>()
                              .GetDynamicConfigOrEmpty<MetaWumbleSettings>(campaign)
                              .AllMetaWumbles;
        const auto found = std::ranges::find_if(
            all, [&](const Asset<MetaWumbleData>& each) { return each && each->Id == reward.MetaWumbleID; });
        return found == all.end() ? nullptr : found->get();
    }
    RewardLook Look(const RewardSpecificMetaWumble& reward, std::string_view campaign) const override {
        const MetaWumbleData* wumble = DataOf(reward, campaign);
        return {wumble ? wumble->IconAddress : PlainLook().Icon, CountText(reward.Amount)};
    }
    LocID Title(const RewardSpecificMetaWumble& reward, std::string_view campaign) const override {
        const MetaWumbleData* wumble = DataOf(reward, campaign);
        return wumble ? wumble->DisplayName : LocID("Tab_Wumbles");
    }
    LocStruct Caption(const RewardSpecificMetaWumble& reward, std::string_view) const override {
        return CountOf("Event_Copies", reward.Amount);
    }
    bool CanExplain(const RewardSpecificMetaWumble&) const override { return true; }
    void Explain(const RewardSpecificMetaWumble& reward, const RewardExplanationRequest& request) const override {
        publish(UIShowMetaWumbleInfoPopupEvent{
            .MetaWumbleID = reward.MetaWumbleID, .HideUpgradeOption = true, .CampaignID = request.CampaignId()});
    }
    RewardedCopies Collected(const RewardResults&, const RewardSpecificMetaWumble& given) const override {
        return {.MetaWumbles = {{given.MetaWumbleID, given.Amount}}};
    }
    Task<> Show(MultiRewardFlowPopup& screen, std::shared_ptr<const RewardResults> results) const override {
        const auto& wumble = Typed(*results->RewardGiven);
        return screen.PlayCustomMetaWumbleSequence({wumble.MetaWumbleID, wumble.Amount});
    }
    std::string Printout(const RewardSpecificMetaWumble& reward) const override {
        return format("- Specific Meta Wumble:\n\t- Type: {}\n\t- Amount: x{} Shard(s)",
                      ReportedName(reward.MetaWumbleID), reward.Amount);
    }
};
const SpecificMetaWumbleKind specificMetaWumbleKind;

// Reward-screen steps that only show what has happened. Granting one is an error.
template <class Reward, class Results>
class WumbleStepKind : public DisplayableRewardKind<Reward, Results> {
    bool Publish(RewardResults&, const RewardGrantOptions&, Scope&) const override {
        logError("[RewardGrantingService] Received reward with unexpected reward type '{}'", this->Name());
        return true;
    }
};
class MetaWumbleActivationKind : public WumbleStepKind<RewardMetaWumbleActivation, RewardMetaWumbleActivationResults> {
    Task<> Show(MultiRewardFlowPopup& screen,
                std::shared_ptr<const RewardMetaWumbleActivationResults> results) const override {
        screen.Boards().MakeRoom();
        return screen.PlayStep(std::move(results));
    }
};
const MetaWumbleActivationKind metaWumbleActivationKind;
const WumbleStepKind<RewardMetaWumbleUnlock, RewardMetaWumbleUnlockResults> metaWumbleUnlockKind;
}  // namespace
