#include <algorithm>

#include "core/save/data/CampaignData.h"
#include "core/save/data/CardSaveData.h"
#include "core/util/EnumValues.h"
#include "rewards/api/StatMessages.h"
#include "rewards/granting/IRewardGrantingService.h"
#include "rewards/granting/SerializedRewards.h"
#include "rewards/rewards_game.h"

namespace {
struct Cards : RewardsTest {
    static CardData& dataOf(const std::string& id) { return *Asset<CardData>("GameData/rewards/cards/" + id); }
    Records<CardSaveData>& records() { return mainCampaign().AllCardData->CardSaveDataList; }
    bool canBeFound(const std::string& id, bool forceMainGame = false) {
        return std::ranges::count(cards().GetAllUnlockedCardsOfRarity(card(id).CardRarity(), forceMainGame), id);
    }
};
}  // namespace

TEST_F(Cards, AreOwnedFromTheirFirstCopyOn) {
    dataOf("PickCard").StatValueDefinition = {{1.5, 2}};
    begin();
    const Heard<CardStatesUpdatedEvent> finds;
    grant("PickCard", -5);
    grant("NoSuchCard", 1);
    EXPECT_EQ(cards().TryGetCardValue("PickCard"), std::nullopt);
    EXPECT_TRUE(records().empty());

    grant("PickCard", 3);
    for (const bool forceMainGame : {false, true})
        EXPECT_EQ(cards().TryGetStatCardValue(CardStatTypes::GlobalWorkerDamageMultiplier, forceMainGame), 1.5);
    EXPECT_TRUE(cards().ShouldShowNewCardsHUDBadge());
    cards().RefreshLastSeenNewCards();
    EXPECT_FALSE(cards().ShouldShowNewCardsHUDBadge());
    grant("PickCard", -5);
    EXPECT_EQ(card("PickCard").CardAmount(), 0);
    EXPECT_EQ(finds.all.size(), 1u);

    card("PickCard").CardSeen();
    grant("FudgeCard", 1);
    EXPECT_TRUE(cards().ShouldShowNewCardsHUDBadge()) << "one new card as before, but another one";
    begin(2);
    EXPECT_EQ(cards().GetTotalOwnedCards(), 2);
}

TEST_F(Cards, CanChangeAStatThatIsAddedToTheEndOfTheList) {
    const CardStatTypes added{int(enumValues<CardStatTypes>().size())};
    dataOf("PickCard").StatType = added;
    begin();
    grant("PickCard", 1);
    EXPECT_TRUE(cards().TryGetStatCardValue(added));
}

TEST_F(Cards, UpgradeOnlyWhenBothCostsArePaid) {
    dataOf("PickCard").StatValueDefinition = {{1.5, 2, 3}};
    CardCostData& costs = *settings<CardSettings>().CardCostData;
    costs.CardCost.AllRarityValues[0].CostValuesDefinitions = {{2, 4.9}};
    costs.PotionCost.AllRarityValues[0].CostValuesDefinitions = {{20, 40}};
    begin();
    CardInstance& pick = card("PickCard");
    EXPECT_EQ(pick.GetTotalUpgradeCostCards(3, true), 6);
    EXPECT_EQ(pick.GetTotalUpgradeCostCards(3, false), 0);
    EXPECT_EQ(pick.GetTotalUpgradeCostPotions(2, 3), 40);
    const Heard<CardUpgradedEvent> upgrades;
    const struct {
        int copies, elixir;  // granted in this step
        int level, copiesLeft, elixirLeft;
    } steps[] = {{1, 20, 1, 1, 20}, {5, 0, 2, 4, 0}, {0, 39, 2, 4, 39}, {0, 1, 3, 0, 0}, {99, 999, 3, 99, 999}};
    for (const auto& step : steps) {
        grant("PickCard", step.copies);
        grant(CurrencyTypes::Elixir, step.elixir);
        EXPECT_EQ(cards().GetUpgradableCards().size(), size_t(step.level - pick.CardLevel()));
        publish(UpgradeCardEvent{"PickCard"});
        EXPECT_EQ(pick.CardLevel(), step.level);
        EXPECT_EQ(pick.CardAmount(), step.copiesLeft);
        EXPECT_EQ(wallet(CurrencyTypes::Elixir), step.elixirLeft);
    }
    EXPECT_EQ(upgrades.all.size(), 2u);
    EXPECT_FALSE(pick.IsNewCard());
    EXPECT_EQ(pick.GetPreviousValueModifier(), 2);
    EXPECT_EQ(pick.GetCurrentValueModifier(), 3);
    EXPECT_EQ(pick.GetNextValueModifier() + pick.GetNextUpgradeCostCards() + pick.GetNextUpgradeCostCurrency(), 0);
}

TEST_F(Cards, CanBeFoundFromTheirLevelOnOrOnceOwned) {
    dataOf("BootCard").CardUnlockLevel = 6;
    begin(5);
    EXPECT_TRUE(card("BootCard").Locked() && !canBeFound("BootCard"));
    EXPECT_TRUE(cards().CanGetNewCardsFromNextLevel());
    begin(6);
    EXPECT_TRUE(!card("BootCard").Locked() && canBeFound("BootCard"));

    EXPECT_TRUE(card("TreatMalletCard").Locked() && !canBeFound("TreatMalletCard"));
    publish(ManualUnlockCardEvent{"TreatMalletCard"});
    EXPECT_TRUE(card("TreatMalletCard").OwnsCard() && canBeFound("TreatMalletCard"));

    for (const auto& each : settings<CardSettings>().AllCardsData) each->CardUnlockLevel = 99;
    EXPECT_EQ(cards().GrantRandomCardReward(CardRarityTypes::Legendary, 1), "TreatMalletCard");
    EXPECT_EQ(cards().GrantRandomCardReward(CardRarityTypes::Uncommon, 1), "");
}

TEST_F(Cards, AreFoundNoMoreFromTheMomentInWhichTheyAreFull) {
    dataOf("PickCard").StatValueDefinition = {{1.5}};  // only one level, so the first copy already maxes out the card
    begin(10);
    for (const bool forceMainGame : {false, true}) EXPECT_TRUE(canBeFound("PickCard", forceMainGame));
    grant("PickCard", 1);
    for (const bool forceMainGame : {false, true}) EXPECT_FALSE(canBeFound("PickCard", forceMainGame));
}

TEST_F(Cards, OfOldSavesFindTheirNewNames) {
    dataOf("PickCard").BackupCardIDs = {"Axe"};
    dataOf("CartCard").Enabled = false;
    for (const char* id : {"Axe", "CartCard", "Gone"})
        records().emplace_back(CardSaveData{.CardID = id, .CardLevel = 2});
    begin();
    EXPECT_EQ(card("PickCard").CardLevel(), 2);
    EXPECT_EQ(records()[0]->CardID, "PickCard");
    EXPECT_FALSE(cards().GetCardInstance("CartCard"));
    EXPECT_EQ(records().size(), 3u);
    EXPECT_EQ(log.text(), "Player has Card Save Data but not ID matches Card Gone\n");

    auto& granting = get<IRewardGrantingService>();
    RewardResultsList owed;
    granting.GrantForScreen(granting.CreateRewardInstance(SerializeReward(RewardSpecificCard("Axe", 3))), owed);
    EXPECT_EQ(card("PickCard").CardAmount(), 3);
}

TEST_F(Cards, ThatAreSwitchedOffComeBackWithWhatWasPaidMeanwhile) {
    dataOf("CartCard").Enabled = false;
    begin();
    grant("CartCard", -5);
    EXPECT_TRUE(records().empty());
    for (int prize = 0; prize < 2; ++prize) grant("CartCard", 3);
    EXPECT_EQ(cards().GetTotalOwnedCards(), 0);
    dataOf("CartCard").BackupCardIDs = {"Wagon"};
    records()[0]->CardID = "Wagon";
    begin();
    grant("CartCard", 1);
    dataOf("CartCard").Enabled = true;
    begin();
    EXPECT_EQ(card("CartCard").CardAmount(), 7) << "also if an update has renamed it";
}

TEST_F(Cards, OfOldSavesKeepTheirLevelsAlsoWhenAnEventIsPlayedFirst) {
    dataOf("PickCard").BackupCardIDs = {"Axe"};
    records().emplace_back(CardSaveData{.CardID = "Axe", .CardLevel = 2});
    beginEvent();
    EXPECT_TRUE(cards().TryGetStatCardValue(CardStatTypes::GlobalWorkerDamageMultiplier, true));
    publish(GrantCardsEvent{.AllCardsToGrant = {{"PickCard", 3}}, .ForceMainGame = true});
    game.enter(ConfigService::DEFAULT_ID);
    begin();
    EXPECT_EQ(card("PickCard").CardLevel(), 2);
    EXPECT_EQ(card("PickCard").CardAmount(), 3);
}

TEST_F(Cards, OfTheMainCampaignStayApartInAnEvent) {
    begin(10);
    grant("PickCard", 1);
    beginEvent();
    EXPECT_FALSE(cards().TryGetStatCardValue(CardStatTypes::GlobalWorkerDamageMultiplier));
    EXPECT_TRUE(cards().TryGetStatCardValue(CardStatTypes::GlobalWorkerDamageMultiplier, true));
    EXPECT_TRUE(canBeFound("BootCard", true) && !canBeFound("BootCard"));
    publish(GrantCardsEvent{.AllCardsToGrant = {{"PickCard", 2}, {"CartCard", 4}}, .ForceMainGame = true});
    EXPECT_EQ(cards().GetTotalOwnedCards(), 0);
    game.enter(ConfigService::DEFAULT_ID);
    begin(10);
    EXPECT_EQ(card("PickCard").CardAmount(), 3);
    EXPECT_EQ(card("CartCard").CardAmount(), 4);
}

TEST_F(Cards, ThatWereLookedAtCallNobodyInEitherCampaign) {
    begin(10);
    grant("PickCard", 1);
    grant("FudgeCard", 1);
    cards().RefreshLastSeenNewCards();
    beginEvent();
    grant("PickCard", 1);
    grant("FudgeCard", 1);
    cards().RefreshLastSeenNewCards();
    card("PickCard").CardSeen();
    EXPECT_FALSE(cards().ShouldShowNewCardsHUDBadge());
    game.enter(ConfigService::DEFAULT_ID);
    begin(10);
    EXPECT_FALSE(cards().ShouldShowNewCardsHUDBadge());
}

TEST_F(Cards, TheGoldenShovelCountsObstacles) {
    dataOf("ShovelCard").StatValueDefinition = {{0.002, 0.0025}};
    begin();
    EXPECT_EQ(cards().CalculateObstaclesThresholdForGoldenShovel(), 1);
    double& counter = mainCampaign().TotalDestroyedBaseObstacles;
    counter = -1;
    grant("ShovelCard", 9);
    EXPECT_EQ(cards().CalculateObstaclesThresholdForGoldenShovel(), 500);
    EXPECT_TRUE(counter >= 0 && counter < 500);
    counter = 300;
    grant(CurrencyTypes::Elixir, 1000);
    publish(UpgradeCardEvent{"ShovelCard"});
    EXPECT_EQ(cards().CalculateObstaclesThresholdForGoldenShovel(), 400);
    EXPECT_EQ(counter, 240) << "three fifths of the way, as before";
}

TEST_F(Cards, TheGoldenShovelBeginsItsCountAtARandomPointAlsoInAnEvent) {
    dataOf("ShovelCard").StatValueDefinition = {{1e-6}};  // the golden shovel finds one chest per million obstacles
    beginEvent();
    publish(GrantCardsEvent{.AllCardsToGrant = {{"ShovelCard", 1}}, .ForceMainGame = true});
    EXPECT_GT(mainCampaign().TotalDestroyedBaseObstacles, 0);
}
