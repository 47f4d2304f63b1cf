// Checks that the campaign's reward content is consistent across files.
#include <set>

#include "core/unlocks/SystemUnlockingSettings.h"
#include "core/util/EnumValues.h"
#include "level/buildings/IncomeGeneratorSettings.h"
#include "level/buildings/IncomeResourceVisuals.h"
#include "localisation/LocManager.h"
#include "rewards/api/RewardData.h"
#include "rewards/cards/TreatBoxSettings.h"
#include "rewards/chests/ChestSettings.h"
#include "rewards/inventory/InventorySettings.h"
#include "rewards/inventory/ItemCatalog.h"
#include "rewards/inventory/ItemDisplayService.h"
#include "rewards/inventory/ItemMigrationService.h"
#include "rewards/kinds/RewardKind.h"
#include "rewards/refills/FreeChestSettings.h"
#include "rewards/rewards_game.h"

namespace {
struct RewardsContent : RewardsTest {};

// Appends all consumable rewards in `json` to `found`, including nested ones.
void findItems(const Json& json, std::vector<RewardConsumable>& found) {
    if (json["RewardType"].asText() == "Consumable") {
        const Json& reward = json["RewardData"];
        found.emplace_back(int(reward["VariantId"].asInteger()), int(reward["Count"].asInteger(1)));
    }
    for (const auto& [name, value] : json.members()) findItems(value, found);
    for (const Json& item : json.items()) findItems(item, found);
}

// Checks the values of all rewards in `json`, such as the IDs of cards, Wumbles and items.
void checkRewards(const std::string& address, const Json& json, Scope& scope) {
    if (json["RewardType"].isText() && json["RewardData"].isObject()) {
        RewardHolder reward;
        fromJson(reward, json, {address});
        const std::string mistake = !reward.RewardData ? "" : thrownBy([&] {
            RewardKind::Of(*reward.RewardData).CheckValues(*reward.RewardData, scope);
        });
        if (!mistake.empty()) ADD_FAILURE() << ContentFiles::locationOf(json) << ": " << mistake;
    }
    for (const auto& [name, value] : json.members()) checkRewards(address, value, scope);
    for (const Json& item : json.items()) checkRewards(address, item, scope);
}

bool isPicture(const std::string& address) {
    std::string problem;
    return !ContentFiles::find(address, ".svg", problem).empty();
}
}  // namespace

TEST_F(RewardsContent, EverySystemHasItsLevel) {
    for (const SystemUnlockingTypes system : enumValues<SystemUnlockingTypes>())
        EXPECT_GE(settings<SystemUnlockingSettings>().GetUnlockLevel(system), 1) << enumName(system);
}

TEST_F(RewardsContent, CardsCoverEveryStatAndComeAfterTheirSystems) {
    begin(30);
    using enum CardStatTypes;
    const OrderedMap<CardStatTypes, SystemUnlockingTypes> needs = {
        {GlobalWorkerSpawnTimeReduction, SystemUnlockingTypes::FreeTimedWorkers},
        {GlobalBonusBoxGold, SystemUnlockingTypes::BonusBoxes},
        {GlobalExtraChanceToSpawnDareDiri, SystemUnlockingTypes::DareDiris},
        {GlobalDareDiriDamageMultiplier, SystemUnlockingTypes::DareDiris},
        {GlobalFlagRewardsIncrease, SystemUnlockingTypes::LTE},
        {VudOdudaBaseLevelIncrease, SystemUnlockingTypes::JubbleBoneRace},
        {GlobalBonusLuckyWheelGoldProfit, SystemUnlockingTypes::RewardWheel}};
    std::multiset<CardStatTypes> stats;
    std::set<int> names;
    std::set<std::pair<int, int>> captions;
    for (const CardInstance* each : cards().GetAllCards()) {
        SCOPED_TRACE(each->CardID());
        stats.insert(each->CardStatType());
        EXPECT_TRUE(names.insert(each->CardData().CardDisplayName.locId).second) << "the odds list cards by name";
        EXPECT_TRUE(isPicture(each->CardData().CardIconAddress));
        const CardData& card = each->CardData();
        if (card.StatType != DirectIncomeMultiplier)
            EXPECT_TRUE(captions.emplace(card.CardStatTypeName.locId, card.CardStatTargetName.locId).second)
                << "another card has the same caption";
        for (const LocID text : {card.CardDisplayName, card.CardDescription, card.CardValueName})
            EXPECT_NE(LocManager::GetTextViaLocHashID(text), "");
        if (const auto* system = needs.Find(each->CardStatType()))
            EXPECT_GE(each->UnlockLevel(), settings<SystemUnlockingSettings>().GetUnlockLevel(*system));
    }
    for (const CardStatTypes stat : enumValues<CardStatTypes>()) {
        if (stat != DirectIncomeMultiplier) EXPECT_EQ(stats.count(stat), 1u) << enumName(stat);
    }
    for (const CardRarityTypes rarity : enumValues<CardRarityTypes>()) {
        const CardCostData& costs = *settings<CardSettings>().CardCostData;
        EXPECT_GT(costs.CardCost.CurveOf(rarity).GetValues(0) * costs.PotionCost.CurveOf(rarity).GetValues(0), 0);
    }
}

TEST_F(RewardsContent, EveryBuildingHasSweetsAndCardsThatExist) {
    begin();
    const auto& sweets = *Asset<IncomeResourceVisuals>("settings/level/IncomeResourceVisuals");
    auto buildings = settings<AllIncomeGeneratorSettings>().allGeneratorSettings;
    buildings.push_back(settings<AllIncomeGeneratorSettings>().startingGeneratorSettings);
    for (const auto& building : buildings) {
        EXPECT_TRUE(sweets.GetResourceVisualsInfo(building->ResourceType)) << building.name() << " has no sweets";
        EXPECT_FALSE(building->CardDirectIncomeMultipliers.empty()) << building.name();
        for (const auto& linked : building->CardDirectIncomeMultipliers)
            EXPECT_TRUE(cards().GetCardInstance(linked.name())) << linked.name();
    }
}

TEST_F(RewardsContent, EveryRewardNamesWhatExists) {
    for (const std::string& address : ContentFiles::addresses()) {
        if (address.starts_with("backend/")) continue;  // rewards in backend/ have a different format
        Json json;
        ASSERT_TRUE(ContentFiles::readJson(address, json));
        checkRewards(address, json, game.scope);
    }
}

TEST_F(RewardsContent, NoPrizeNamesAnItemThatTheBagCannotHold) {
    begin();
    const auto& display = get<ItemDisplayService>();
    std::vector<RewardConsumable> prizes;
    for (const std::string& address : ContentFiles::addresses()) {
        Json json;
        if (address.starts_with("backend/")) continue;  // rewards in backend/ have a different format
        if (ContentFiles::readJson(address, json)) findItems(json, prizes);
    }
    EXPECT_GT(prizes.size(), 20u);
    for (const RewardConsumable& each : prizes) {
        const BaseItemVariant& item = *settings<InventorySettings>().TryGetItemVariant(each.VariantId);
        const VariantSet held = get<ItemMigrationService>().GetActiveItems(item, each.Count);
        EXPECT_EQ(display.GetDisplayValues(each.VariantId, each.Count).DisplayText(),
                  display.GetDisplayValues(held).DisplayText());
    }
}

TEST_F(RewardsContent, ChestsTreatsAndItemsAreComplete) {
    const auto& chests = settings<AllChestSettings>();
    for (const ChestTypes type : enumValues<ChestTypes>())
        EXPECT_TRUE(isPicture(chests.GetChestSettings(type).GetChestIconAddress())) << enumName(type);
    for (const CardRarityTypes rarity : enumValues<CardRarityTypes>()) chests.GetCardRaritySplitSettings(rarity);
    for (const auto rarity : enumValues<MetaWumbleRarityTypes>()) chests.GetMetaWumbleRaritySplitSettings(rarity);
    const auto& free = settings<FreeChestSettings>();
    EXPECT_GE(int(free.GetValue(free.MaxLevel())), free.ChestIndexToDisplayNextChest) << "the hint does not wrap";

    using enum ObstacleRewardTypes;
    for (const ObstacleRewardTypes type : {TreatBoxA, TreatBoxB, TreatBoxC}) {
        const TreatBoxMappingData* mapping = settings<TreatBoxSettings>().TryGetMapping(type);
        EXPECT_TRUE(mapping && isPicture(mapping->TreatBoxData->IconAddress)) << enumName(type);
    }

    for (const auto& item : settings<InventorySettings>().AllItems) EXPECT_TRUE(isPicture(item->Icon)) << item.name();
    const auto& campaign = settings<CampaignInventorySettings>();
    for (const InventoryTestGroup group : enumValues<InventoryTestGroup>()) {
        const ItemCatalog catalog(campaign.GetCampaignItemsForGroup(group));
        EXPECT_TRUE(catalog.HasVariant(campaign.GetCheckpointReward(group).VariantId));
        EXPECT_TRUE(catalog.HasVariant(campaign.GetStationReward(group).VariantId));
    }
    EXPECT_EQ(log.text(), "");
}
