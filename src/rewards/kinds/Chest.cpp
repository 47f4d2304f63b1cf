// A reward of chests. Each chest has its own results, and its contents are rolled when it is granted.
#include <bit>

#include "core/application/ServiceUtilities.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "engine/base/error.h"
#include "engine/base/scope.h"
#include "rewards/api/ChestPopupMessages.h"
#include "rewards/chests/ChestFactory.h"
#include "rewards/chests/ChestSettings.h"
#include "rewards/kinds/RewardIcons.h"
#include "rewards/kinds/RewardKind.h"
#include "rewards/kinds/RewardReport.h"
#include "rewards/ui/screen/MultiRewardFlowPopup.h"

Json RewardChest::GetRewardAnalytics(int) const {
    return RewardReport({{"id", ReportedId("ChestReward", ChestType)}, {"value", Amount}});
}

ChestParameters RewardChest::ToOpen(bool forceMainGame) const {
    const auto& progress = ServiceUtilities::GetServiceItem<CampaignProgress>();
    return {.ChestType = ChestType,
            .ProgressionLevel =
                forceMainGame ? progress.MainGameRewardProgressionLevel() : progress.CurrentRewardProgressionLevel(),
            .ForceMainGame = forceMainGame};
}

std::shared_ptr<ChestRewardResults> ChestRewardResults::Of(const ChestRewardContents& granted) {
    auto results = MakeResults<ChestRewardResults>(std::make_shared<RewardChest>(granted.ChestType));
    results->ChestType = granted.ChestType;
    static_cast<ChestLoot&>(*results) = granted;
    return results;
}

namespace {
constexpr int MostChests = 100;  // maximum number of chests in one saved or gifted reward

ChestCollectionMethodTypes CollectionMethod(RewardReceivedFrom source) {
    switch (source) {
        case RewardReceivedFrom::FromPurchase: return ChestCollectionMethodTypes::FromPurchase;
        case RewardReceivedFrom::FromLTE: return ChestCollectionMethodTypes::FromLTE;
        case RewardReceivedFrom::FromCoOpetitionRace: return ChestCollectionMethodTypes::FromCoOpetition;
        case RewardReceivedFrom::FromJubbleBoneRewardTrack:
            return ChestCollectionMethodTypes::FromJubbleBoneRewardTrack;
        default: return ChestCollectionMethodTypes::FromGround;
    }
}

class ChestKind : public GrantableRewardKind<RewardChest, ChestRewardResults> {
    RewardResultsList GetResults(std::shared_ptr<const RewardData> reward, const RewardSourcePosition&,
                                 Scope&) const override {
        const RewardChest& chests = Typed(*reward);
        RewardResultsList all;
        for (int i = 0; i < chests.Amount; ++i) {
            const auto results = MakeResults<ChestRewardResults>(reward);
            results->ChestType = chests.ChestType;
            all.push_back(results);
        }
        return all;
    }
    // Limits the amount, because a typo in a gift could keep the player opening chests for a very long time.
    void Check(const RewardChest& reward, Scope&) const override {
        if (reward.Amount > MostChests) throw Error("{} chests are too many", reward.Amount);
    }
    void Give(ChestRewardResults& results, const RewardChest& reward, const RewardGrantOptions& grant,
              Scope& scope) const override {
        ChestParameters chest = reward.ToOpen(grant.forceMainGame);
        chest.CollectionMethod = CollectionMethod(grant.rewardReceivedFrom);
        static_cast<ChestLoot&>(results) = scope.get<ChestFactory>().GrantChestContents(chest);
    }

    SavedRewardFields SavedValues(RewardChest& reward) const override {
        return {{"ChestType", reward.ChestType}, {"Amount", reward.Amount}};
    }

    RewardLook Look(const RewardChest& reward, std::string_view campaign) const override {
        return {RewardIcons(campaign).OfChest(reward.ChestType), CountText(reward.Amount)};
    }
    RewardLook LookGiven(const ChestRewardResults& results, const RewardChest&) const override {
        return {RewardIcons().OfChest(results.ChestType), CountText(1)};
    }
    LocID Title(const RewardChest& reward, std::string_view campaign) const override {
        return ServiceUtilities::GetServiceItem<ConfigService>()
            .NeedDynamicConfig<AllChestSettings>(campaign)
            .GetChestSettings(reward.ChestType)
            .GetLocID();
    }
    LocStruct Caption(const RewardChest& reward, std::string_view campaign) const override {
        return Title(reward, campaign);
    }
    bool CanExplain(const RewardChest&) const override { return true; }
    void Explain(const RewardChest& reward, const RewardExplanationRequest& request) const override {
        publish(UIShowChestInfoPopupEvent{reward.ToOpen(request.IsForMainGame)});
    }
    RewardedCopies Collected(const ChestRewardResults& results, const RewardChest&) const override {
        return {results.AllCards(), results.AllMetaWumbles()};
    }
    Task<> Show(MultiRewardFlowPopup& screen, std::shared_ptr<const ChestRewardResults> results) const override {
        return screen.PlayChestRewardSequence(std::move(results));
    }
    std::string Printout(const RewardChest& reward) const override {
        return format("- Chest:\n\t- Type: {} Chest\n\t- Tier: T{} Chest\n\t- Amount: x{} Chest(s)",
                      enumName(reward.ChestType), int(std::bit_width(unsigned(reward.ChestType))), reward.Amount);
    }
};
const ChestKind chestKind;
}  // namespace
