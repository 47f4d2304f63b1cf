// A reward of inventory items.
#include "core/application/ServiceUtilities.h"
#include "core/config/ConfigService.h"
#include "core/save/data/VariantSet.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "rewards/inventory/InventoryService.h"
#include "rewards/inventory/InventorySettings.h"
#include "rewards/inventory/ItemDisplayService.h"
#include "rewards/inventory/TestGroupVariantScalerService.h"
#include "rewards/inventory/TimeSkipArchetypeUtility.h"
#include "rewards/kinds/RewardKind.h"
#include "rewards/kinds/RewardReport.h"
#include "rewards/ui/screen/MultiRewardFlowPopup.h"

Json RewardConsumable::GetRewardAnalytics(int) const {
    return RewardReport({{"id", ReportedName(VariantId)}, {"amount", format("{}", Count)}});
}

int RewardConsumable::InternalComputeDifference(const RewardData& sameKind) const {
    const auto& other = *RewardAs<RewardConsumable>(&sameKind);
    return VariantId == other.VariantId ? Distance(Count, other.Count) : OTHER_VARIANT_DIFFERENCE;
}

namespace {
class ConsumableKind : public GrantableRewardKind<RewardConsumable, ConsumableRewardResults> {
    void Prepare(ConsumableRewardResults& results, const RewardConsumable& items, const RewardSourcePosition& origin,
                 Scope& scope) const override {
        VariantSet set(items.VariantId, items.Count);
        if (origin.allowScaling) scope.get<TestGroupVariantScalerService>().TryScale(items.VariantId, items.Count, set);
        set.GetBuffers(results.VariantIds, results.Quantities);
    }
    void Give(ConsumableRewardResults& items, const RewardConsumable&, const RewardGrantOptions& grant,
              Scope& scope) const override {
        const VariantSet set(items.VariantIds, items.Quantities);
        if (scope.get<InventoryService>().GrantItems(set, grant.forceMainGame)) return;
        logError("[RewardGrantingService] Player was awarded {} from {} but was unable to be granted. See above error",
                 set.ToString(), enumName(grant.rewardReceivedFrom));
    }

    SavedRewardFields SavedValues(RewardConsumable& reward) const override {
        return {{"ConsumableID", reward.VariantId}, {"Amount", reward.Count}};
    }
    void Check(const RewardConsumable& reward, Scope& scope) const override {
        if (!scope.get<ConfigService>().GetGlobalConfig<InventorySettings>().TryGetItemVariant(reward.VariantId))
            throw Error("there is no item {}", reward.VariantId.ToString());
    }

    RewardLook Look(const RewardConsumable& reward, std::string_view) const override {
        return ItemLook(reward.VariantId, reward.Count);
    }
    RewardLook LookGiven(const ConsumableRewardResults& items, const RewardConsumable& reward) const override {
        if (items.VariantIds.size() != 1) return Look(reward, "");
        return ItemLook(items.VariantIds[0], items.Quantities.at(0));
    }
    LocID Title(const RewardConsumable& reward, std::string_view) const override {
        return Display().GetDisplayValues(reward.VariantId, reward.Count).Title;
    }
    Task<> Show(MultiRewardFlowPopup& screen, std::shared_ptr<const ConsumableRewardResults> items) const override {
        const DisplayValues look = Display().GetDisplayValues(VariantSet(items->VariantIds, items->Quantities));
        return screen.PlayCustomCurrencySequence(look.Title, look.Icon, look.DisplayText());
    }

    static ItemDisplayService& Display() { return ServiceUtilities::GetServiceItem<ItemDisplayService>(); }
    RewardLook ItemLook(ElementId variant, int count) const {
        const DisplayValues item = Display().GetDisplayValues(variant, count);
        return {item.IsValid ? item.Icon : PlainLook().Icon, item.DisplayText()};
    }
    std::string Printout(const RewardConsumable& reward) const override {
        const float minutes = TimeSkipArchetypeUtility::MinutesSkippedBy(reward);
        return format(
            "- Consumable:\n\t- Type: {}\n\t- Amount in Mins: x{} total minute(s)\n\t- Amount in Hours: x{} hour(s)",
            ReportedName(reward.VariantId), minutes, int(minutes / 60));
    }
};
const ConsumableKind consumableKind;
}  // namespace
