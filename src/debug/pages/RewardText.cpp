#include "debug/pages/RewardText.h"

#include <bit>

#include "ads/api/VizeDozidReward.h"
#include "collections/api/MetaWumbleRewards.h"
#include "core/application/ServiceUtilities.h"
#include "core/config/GlobalElementRegister.h"
#include "debug/console/DebugOption.h"
#include "events/api/LeaderboardReward.h"
#include "level/workers/WorkerFactory.h"
#include "rewards/api/RewardData.h"
#include "rewards/inventory/ItemVariants.h"
#include "rewards/kinds/RewardKind.h"

static std::string NameOfElement(ElementId id) {
    return ServiceUtilities::GetServiceItem<GlobalElementRegister>().GetElementName(id);
}

static int LevelIndexOfBoughtWorkers() {
    return ServiceUtilities::GetServiceItem<WorkerFactory>().CurrentSpawnerLevelIndex();
}

float MinutesSkippedBy(const RewardConsumable& items) {
    const auto& elements = ServiceUtilities::GetServiceItem<GlobalElementRegister>();
    const auto* skip = elements.TryGetElement<TimeSkipItemVariant>(items.VariantId);
    return skip ? skip->SkipAmountMin * float(items.Count) : 0;
}

std::string FormatAllRewardsForDebugLog(const RewardHolder& holder) {
    const RewardData* reward = holder.RewardData.get();
    if (const auto* currency = dynamic_cast<const RewardCurrency*>(reward))
        return format("- Currency:\n\t- Type: {}\n\t- Amount: x{}", enumName(currency->CurrencyType), currency->Amount);
    if (const auto* chest = dynamic_cast<const RewardChest*>(reward))
        return format("- Chest:\n\t- Type: {} Chest\n\t- Tier: T{} Chest\n\t- Amount: x{} Chest(s)",
                      enumName(chest->ChestType), int(std::bit_width(unsigned(chest->ChestType))), chest->Amount);
    if (const auto* cards = dynamic_cast<const RewardCard*>(reward))
        return format("- Random Rarity Cards:\n\t- Rarity: {}\n\t- Amount: {}", enumName(cards->CardType),
                      cards->CardAmount);
    if (const auto* cards = dynamic_cast<const RewardSpecificCard*>(reward))
        return format("- Specific Card:\n\t- Type: {}\n\t- Amount: x{} Card(s)", cards->CardID, cards->CardAmount);
    if (const auto* wumble = dynamic_cast<const RewardSpecificMetaWumble*>(reward))
        return format("- Specific Meta Wumble:\n\t- Type: {}\n\t- Amount: x{} Shard(s)",
                      NameOfElement(wumble->MetaWumbleID), wumble->Amount);
    if (const auto* items = dynamic_cast<const RewardConsumable*>(reward))
        return format(
            "- Consumable:\n\t- Type: {}\n\t- Amount in Mins: x{} total minute(s)\n\t- Amount in Hours: x{} hour(s)",
            NameOfElement(items->VariantId), MinutesSkippedBy(*items), int(MinutesSkippedBy(*items) / 60));
    if (const auto* worker = dynamic_cast<const RewardWorker*>(reward))
        return format(
            "- Standard Worker Wumble:\n\t- x1 Wumble at {} Levels above current Purchase Level\n"
            "\t- Wumble Level will be Level {} at purchase\n\t- Use the Catchup Rule?: {}",
            worker->WorkerModifier, LevelIndexOfBoughtWorkers() + worker->WorkerModifier + 1,
            DebugText(worker->UseCatchupRule));
    if (const auto* time = dynamic_cast<const RewardVizeDozid*>(reward))
        return format("Vize Dozid Active Time:\n\t- {} Minutes of Vize Dozid Time\n\t- {} Hours of Vize Dozid Time",
                      time->MinsToReward, time->MinsToReward / 60);
    if (reward && reward->RewardType() == RewardTypes::RemoveAds)
        return "No More Ads Benefits:\n\t- Permanent No More Ads & Income Booster";
    if (const auto* scaled = dynamic_cast<const RewardCurrencyWithStageScaling*>(reward))
        return format("Stage Scaling Currency:\nType: {}", enumName(scaled->CurrencyType));
    if (const auto* pair = dynamic_cast<const RewardLeaderboard*>(reward))
        return format("Reward Type: {}\nReward 1: {}\nReward 2: {}", enumName(holder.RewardType),
                      FormatAllRewardsForDebugLog(pair->FirstRewardData),
                      FormatAllRewardsForDebugLog(pair->SecondRewardData));
    return "Unknown Reward Type: " + RewardKind::NameOf(holder.RewardType);
}
