#include "ads/api/AdMessages.h"
#include "analytics/api/GrantChestAnalyticEvent.h"
#include "collections/api/MetaWumbleMessages.h"
#include "collections/api/MetaWumbleRewards.h"
#include "collections/api/PetOutfitMessages.h"
#include "collections/api/PetOutfitReward.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/PlayerDataService.h"
#include "core/save/data/SerializedRewardData.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "events/api/BattlePassMessages.h"
#include "events/api/DareDiriReductionReward.h"
#include "hud/api/HudMessages.h"
#include "rewards/granting/SerializedRewards.h"
#include "rewards/inventory/InventoryService.h"
#include "rewards/inventory/InventorySettings.h"
#include "rewards/kinds/RewardKind.h"
#include "rewards/rewards_game.h"

namespace {
struct Granting : RewardsTest {
    IRewardGrantingService& granting() { return get<IRewardGrantingService>(); }
    template <class Reward>
    RewardResultsList give(Reward reward, const RewardGrantOptions& how = {}, bool allowScaling = false) {
        return giveAny(std::make_shared<Reward>(reward), how, allowScaling);
    }
    RewardResultsList giveAny(std::shared_ptr<RewardData> reward, const RewardGrantOptions& how = {},
                              bool allowScaling = false) {
        const RewardResultsList all =
            granting().GetRewardResults(reward, {.gridVector = {2, 3}, .allowScaling = allowScaling});
        for (const auto& results : all) granting().PublishReward(*results, how);
        return all;
    }
};

// Defines a new reward type. These two structs are all the code that it needs.
struct RewardTrinkets : NamedReward<"Trinkets"> {
    int Count = 1;
    CurrencyTypes Colour = CurrencyTypes::Gem;
    std::string Greeting;
    FIELDS(Count, Colour, Greeting)
};
const struct TrinketsKind : GrantableRewardKind<RewardTrinkets> {
    void Give(RewardResults&, const RewardTrinkets& reward, const RewardGrantOptions&, Scope&) const override {
        publish(GrantCurrencyEvent{.Type = reward.Colour, .Amount = double(reward.Count)});
    }
} trinketsKind;
}  // namespace

TEST_F(Granting, OfANewKindNeedsNothingElsewhere) {
    begin();
    RewardHolder authored;
    fromJson(authored, R"({"RewardType": "Trinkets", "RewardData": {"Count": 4, "Greeting": "5"}})", {"Reward.json"});
    EXPECT_EQ(thrownBy([&] { authored.GetRewardType<RewardChest>(); }),
              "A reward of the kind Trinkets is no RewardChest");
    const SerializedRewardData saved = SerializeReward(*authored.RewardData);
    EXPECT_EQ(toJson(saved).write(),
              R"({"RewardType":"Trinkets","RewardData":{"Colour":"Gem","Count":"4","Greeting":"5"}})");
    EXPECT_EQ(toJson(SerializeReward(*DeserializeReward(saved))).write(), toJson(saved).write());
    EXPECT_TRUE(DeserializeReward({"Trinkets", {{"Count", "2"}}})) << "from before it had a colour";
    const Heard<SaveGameEvent> saves;
    granting().PublishReward(*granting().GetRewardResults(saved).at(0));
    EXPECT_EQ(wallet(CurrencyTypes::Gem), 4);
    EXPECT_EQ(saves.all.back().Source, "PublishReward Trinkets");
}

TEST_F(Granting, RoundsCurrencyToTheEvenNumberHoweverLargeItIs) {
    begin();
    const double cases[][3] = {{2.5, 1, 2}, {3.5, 1, 4}, {10, 1.5, 15}, {16777217, 1, 16777217}, {3e15, 2, 6e15}};
    for (const auto [amount, multiplier, given] : cases) {
        const double before = wallet(CurrencyTypes::Gold);
        const Heard<SaveGameEvent> saves;
        give(RewardCurrency(CurrencyTypes::Gold, amount), {.multiplier = multiplier});
        EXPECT_EQ(wallet(CurrencyTypes::Gold) - before, given);
        EXPECT_EQ(saves.all.back().Source, "PublishReward DirectCurrency");
    }
    EXPECT_TRUE(granting().CheckIfResultIsTakingReward(*give(RewardCurrency(CurrencyTypes::Gem, -100))[0]));
    EXPECT_EQ(wallet(CurrencyTypes::Gem), 0);
}

TEST_F(Granting, ScalesCurrencyByTheLevelAndReleasesWhatItHeld) {
    begin(5);
    RewardCurrencyWithStageScaling reward;
    reward.CurrencyType = CurrencyTypes::Elixir;
    reward.MinRewardStageScaling = reward.MaxRewardStageScaling = {.LinearIncrease = 10};
    const Heard<SetUICurrencyReserveEvent> reserves;
    const Heard<ReleaseReserveHudCurrencyEvent> releases;
    granting().ReleaseRewardResults(*give(reward, {.holdReward = true, .multiplier = 3})[0]);
    EXPECT_EQ(wallet(CurrencyTypes::Elixir), 40);
    EXPECT_EQ(reserves.all.at(0).CurrencyAmount, 40);
    EXPECT_EQ(releases.all.at(0).Amount, 40);
    EXPECT_TRUE(releases.all[0].UseWorldSpace && releases.all[0].Pos.z == 3);
}

TEST_F(Granting, MultipliesCardsWithoutChangingTheAuthoredReward) {
    begin();
    const auto authored = std::make_shared<RewardSpecificCard>("PickCard", 5);
    for (int i = 0; i < 2; ++i) {
        const auto results = granting().GetRewardResults(authored).at(0);
        granting().PublishReward(*results, {.multiplier = 2});
        EXPECT_EQ(results->GetRewardType<RewardSpecificCard>()->CardAmount, 10);
    }
    EXPECT_EQ(card("PickCard").CardAmount(), 20);

    const RewardResultsList all = give(RewardCard(CardRarityTypes::Legendary, 3), {.multiplier = 1.5});
    const auto& any = dynamic_cast<CardRewardResults&>(*all.at(0));
    EXPECT_EQ(any.CardAmount, 4);
    EXPECT_EQ(card(any.CardID).CardAmount(), 4);
    EXPECT_EQ(card(any.CardID).CardRarity(), CardRarityTypes::Uncommon) << "the rarest that the first level has";
}

TEST_F(Granting, BringsRandomCardsToTheMainGameFromWithinAnEvent) {
    begin(10);
    beginEvent();
    const auto any = std::dynamic_pointer_cast<CardRewardResults>(
        give(RewardCard(CardRarityTypes::Rare, 3), {.forceMainGame = true}).at(0));
    EXPECT_EQ(cards().GetTotalOwnedCards(), 0);
    EXPECT_EQ(cards().GetCardInstance(any->CardID, true)->CardAmount(), 3) << "for the reward screen";
    game.enter(ConfigService::DEFAULT_ID);
    begin(10);
    EXPECT_EQ(card(any->CardID).CardAmount(), 3);
    EXPECT_EQ(card(any->CardID).CardRarity(), CardRarityTypes::Rare);
}

TEST_F(Granting, BringsNamedCardsAndItemsToTheMainGameFromWithinAnEvent) {
    const ElementId tenMinutes = 41010;
    settings<InventorySettings>().InstanceInventories = true;  // gives each event its own inventory
    begin(10);
    beginEvent();
    give(RewardSpecificCard("PickCard", 5), {.forceMainGame = true});
    give(RewardConsumable(tenMinutes, 3), {.forceMainGame = true});
    EXPECT_EQ(cards().GetTotalOwnedCards(), 0);
    EXPECT_EQ(get<InventoryService>().CountOf(tenMinutes), 0);
    game.enter(ConfigService::DEFAULT_ID);
    begin(10);
    EXPECT_EQ(card("PickCard").CardAmount(), 5);
    EXPECT_EQ(get<InventoryService>().CountOf(tenMinutes), 3);
}

TEST_F(Granting, RollsEachChestWhenItIsPublished) {
    begin(10);
    const Heard<GrantChestAnalyticEvent> chests;
    const auto all = granting().GetRewardResults({"Chest", {{"ChestType", "Wooden"}, {"Amount", "2"}}});
    ASSERT_EQ(all.size(), 2u);
    EXPECT_TRUE(chests.all.empty());
    EXPECT_TRUE(give(RewardChest(ChestTypes::Wooden, 0)).empty());

    beginEvent();
    granting().PublishReward(*all[0], {.rewardReceivedFrom = RewardReceivedFrom::FromLTE, .forceMainGame = true});
    granting().PublishReward(*all[1]);
    EXPECT_EQ(chests.all.at(0).ChestRewardContentsArgs->CollectionMethod, ChestCollectionMethodTypes::FromLTE);
    EXPECT_EQ(dynamic_cast<ChestRewardResults&>(*all[0]).CurrencyRewards[CurrencyTypes::Elixir], 55) << "of level 10";
    EXPECT_EQ(game.purse().GetCurrency(CurrencyTypes::Elixir, true), 55);
    EXPECT_EQ(wallet(CurrencyTypes::Elixir), 10);
}

TEST_F(Granting, GivesItemsAsTheTestGroupIsPaid) {
    settings<InventorySettings>().TestGroup = InventoryTestGroup::B;
    begin();
    const ElementId tenMinutes = 41010, fiveMinutes = 41005;
    give(RewardConsumable(tenMinutes, 3), {}, true);
    give(RewardConsumable(tenMinutes, 1), {}, false);
    const PlayerInventory& inventory = *get<InventoryService>().GetPlayerInventory();
    EXPECT_EQ(inventory.GetVariantCount(fiveMinutes), 3);
    EXPECT_EQ(inventory.GetVariantCount(tenMinutes), 1);
    give(RewardConsumable(5, 1), {.rewardReceivedFrom = RewardReceivedFrom::FromPurchase});
    EXPECT_TRUE(log.has("Player was awarded [5:1] from FromPurchase but was unable to be granted"));
}

TEST_F(Granting, AsksOtherFeaturesForTheirKinds) {
    begin();
    const Heard<SetRemoveAdsStateEvent> ads;
    const Heard<GrantNewPetOutfitEvent> outfits;
    const Heard<GrantMetaWumbleEvent> found;
    const Heard<GrantPremiumBattlePassEvent> passes;
    const Heard<GainDareDiriReductionBattlePassEvent> reductions;
    giveAny(MakeReward(RewardTypes::RemoveAds));
    EXPECT_TRUE(ads.all.at(0).removeAdsState);
    EXPECT_TRUE(get<SystemUnlockingService>().CheckIsUnlocked(SystemUnlockingTypes::AdWatch_IncomeBoost));
    RewardPetOutfit outfit;
    outfit.PetOutfitID = "Pirate";
    give(outfit);
    outfit.IsGrant = true;
    give(outfit);
    EXPECT_EQ(outfits.all.size(), 1u);
    give(RewardSpecificMetaWumble(7, 2), {.forceMainGame = true});
    EXPECT_EQ(found.all.at(0).CampaignID, "Default");
    EXPECT_EQ(found.all[0].AllMetaWumblesToGrant, (std::vector<MetaWumbleCopies>{{7, 2}}));
    giveAny(MakeReward(RewardTypes::PremiumBattlePass));
    EXPECT_EQ(passes.all.size(), 1u);
    RewardDareDiriReduction reduction;
    reduction.MinsToReward = 30;
    give(reduction);
    EXPECT_EQ(reductions.all.at(0).MinutesToGain, 30);
}

TEST_F(Granting, WithoutALevelGivesNoWorker) {
    begin();
    EXPECT_EQ(thrownBy([&] { give(RewardWorker()); }), "RewardType Worker has no results");
    const Heard<SaveGameEvent> saves;
    granting().PublishReward(*MakeResults<WorkerRewardResults>(std::make_shared<RewardWorker>()));
    granting().PublishReward(*MakeResults<RewardResults>(nullptr));
    EXPECT_TRUE(saves.all.empty());
    EXPECT_EQ(log.text(), "Null Ref for publishing rewards\n");
}
