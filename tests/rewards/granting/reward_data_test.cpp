#include <set>

#include "ads/api/VizeDozidReward.h"
#include "collections/api/MetaWumbleRewards.h"
#include "core/save/data/SerializedRewardData.h"
#include "rewards/api/RewardResults.h"
#include "rewards/granting/ObstacleRewardSettings.h"
#include "rewards/granting/SerializedRewards.h"
#include "rewards/rewards_game.h"

static RewardHolder authored(std::string_view kind, std::string_view fields) {
    RewardHolder holder;
    fromJson(holder, format(R"({{"RewardType": "{}", "RewardData": {}}})", kind, fields), {"Reward.json"});
    return holder;
}

TEST(RewardData, DescribesItselfForAnalytics) {
    const Game game;
    const struct {
        const char *kind, *fields, *entry;
    } cases[] = {
        {"Worker", "{}", R"({"id":"RewardWorker"})"},
        {"DirectCurrency", R"({"CurrencyType": "Gem", "Amount": 2.5})",
         R"({"id":"CurrencyReward_Gem","value":2.5,"currency":"gem"})"},
        {"CurrencyInSeconds", R"({"SecondsOfIncome": 60})",
         R"({"id":"CurrencyRewardInSeconds_Gold","value":"60 seconds of income","currency":"gold"})"},
        {"TimeSkip", R"({"TimeToSkipInMin": 30})", R"({"id":"RewardTimeSkip_30_Mins","value":"30 minutes skipped"})"},
        {"Chest", R"({"ChestType": "Golden"})", R"({"id":"ChestReward_Golden","value":1})"},
        {"Card", R"({"CardType": "Epic", "CardAmount": 3})", R"({"id":"CardReward_Epic","value":3})"},
        {"MiniGameCardScaled", R"({"RewardStageScaling": {"LinearIncrease": 1.5, "Rounded": 0.5}})",
         R"({"id":"MiniGameScaledCardReward","value":4.5})"},
        {"Consumable", R"({"VariantId": 9, "Count": 2})", R"({"id":"9","amount":"2"})"},
        {"VizeDozid", R"({"MinsToReward": 90})", R"({"id":"RewardVizeDozid","Hours":90})"},
        {"CardUnlocking", "{}", "null"},
    };
    for (const auto& each : cases) {
        const RewardHolder holder = authored(each.kind, each.fields);
        ASSERT_TRUE(holder.RewardData) << each.kind;
        EXPECT_EQ(holder.RewardData->GetRewardAnalytics(3)["i1"].write(), each.entry);
        RewardHolder again;
        fromJson(again, toJson(holder), {"written"});
        EXPECT_EQ(again.RewardData->GetRewardAnalytics(3)["i1"].write(), each.entry) << "written and read again";
    }
}

TEST(RewardData, MistakesInContentAreNamed) {
    const Game game;
    const LogRecorder log;
    EXPECT_FALSE(authored("Bonus", "{}").RewardData);
    EXPECT_TRUE(log.has("it needs a RewardType"));
    const RewardHolder chest = authored("Chest", R"({"Amuont": 2})");
    EXPECT_TRUE(log.has("did you mean 'Amount'"));
    EXPECT_EQ(thrownBy([&] { chest.GetRewardType<RewardCard>(); }), "A reward of the kind Chest is no RewardCard");
}

TEST(RewardData, CurvesStepAndRollsAreWhole) {
    const Game game;
    EXPECT_EQ(RewardStageScaling().GetScaling(9), 1);
    EXPECT_EQ((RewardStageScaling{.Base = 7, .Rounded = 5}.GetScaling(0)), 5);
    EXPECT_EQ((RewardStageScaling{.Base = 7, .Minimum = 6, .Rounded = 5}.GetScaling(0)), 6);
    EXPECT_EQ((RewardStageScaling{1, 2, 3, 4}.GetScaling(2)), 1 + 4 + 12 + 32);
    const RewardAmountRange range{{.Base = -3, .Minimum = -3}, {.Base = 1, .LinearIncrease = 1}};
    std::set<double> rolled;
    for (int i = 0; i < 500; ++i) rolled.insert(range.GetMilestoneRewardAmount(2));
    EXPECT_EQ(rolled, (std::set<double>{1, 2, 3}));
}

TEST(RewardData, KnowsHowFarItIsFromAnother) {
    EXPECT_EQ(RewardWorker(-1).ComputeDifference(RewardWorker(2)), 3);
    EXPECT_EQ(RewardCurrencyInSeconds(60).ComputeDifference(RewardCurrencyInSeconds(300.9)), 240);
    EXPECT_EQ(RewardConsumable(1, 5).ComputeDifference(RewardConsumable(1, 2)), 3);
    EXPECT_EQ(RewardConsumable(1).ComputeDifference(RewardConsumable(2)), 1073741823);
    EXPECT_EQ(RewardChest(ChestTypes::Iron).ComputeDifference(RewardChest(ChestTypes::Royal)), 0);
    EXPECT_EQ(RewardChest().ComputeDifference(RewardCard()), 2147483647);
}

TEST(RewardData, IsWrittenDownUnderKeysThatSavesAndGiftsKnow) {
    const RewardWorker worker(-2);
    const RewardCurrency currency(CurrencyTypes::Elixir, 12345.5);
    const RewardChest chest(ChestTypes::Golden, 2);
    const RewardCard anyCard(CardRarityTypes::Rare, 3);
    const RewardSpecificCard card("PickCard", 4);
    const RewardConsumable item(-15, 5);
    const RewardSpecificMetaWumble wumble(77, 6);
    const RewardVizeDozid boost(90);
    const std::pair<const RewardData*, SerializedRewardData> cases[] = {
        {&worker, {"Worker", {{"Amount", "-2"}}}},
        {&currency, {"DirectCurrency", {{"CurrencyType", "Elixir"}, {"Amount", "12345.5"}}}},
        {&chest, {"Chest", {{"ChestType", "Golden"}, {"Amount", "2"}}}},
        {&anyCard, {"Card", {{"CardRarityType", "Rare"}, {"Amount", "3"}}}},
        {&card, {"SpecificCard", {{"CardID", "PickCard"}, {"Amount", "4"}}}},
        {&item, {"Consumable", {{"ConsumableID", "-15"}, {"Amount", "5"}}}},
        {&wumble, {"SpecificMetaWumble", {{"MetaWumbleID", "77"}, {"Amount", "6"}}}},
        {&boost, {"VizeDozid", {{"Amount", "90"}}}}};
    for (const auto& [reward, saved] : cases) {
        EXPECT_EQ(toJson(SerializeReward(*reward)).write(), toJson(saved).write());
        EXPECT_EQ(toJson(SerializeReward(*DeserializeReward(saved))).write(), toJson(saved).write());
    }
    EXPECT_EQ(DeserializeReward({"29", {{"Amount", "1"}}})->RewardType(), RewardTypes::VizeDozid);
    EXPECT_EQ(DeserializeReward(SerializeReward(*MakeReward(RewardTypes::RemoveAds)))->RewardType(),
              RewardTypes::RemoveAds);
    EXPECT_FALSE(DeserializeReward({"TimeSkip", {}})) << "it is only shown";
    EXPECT_EQ(thrownBy([] { DeserializeReward({"Worker", {{"Amount", "1.5"}}}); }), "'1.5' is no whole number");
    EXPECT_NE(thrownBy([] { SerializeReward(*MakeReward(RewardTypes::TimeSkip)); }), "");
}

TEST(ObstacleRewardSettings, FollowTheKindOfObstacle) {
    const Game game;
    const LogRecorder log;
    ObstacleRewardSettings settings;
    using Kind = ObstacleRewardTypes;
    const auto paid = [&](Kind kind) {
        const BasicObstacleReward reward = settings.GetRewardResultType(kind, 4);
        if (reward.RewardType == RewardTypes::Chest)
            return format("{} at {}", enumName(reward.ChestRewardType), reward.Scale);
        const bool isTreat = reward.RewardType == RewardTypes::TreatBox;
        return format("{} {}", reward.Value, isTreat ? "treat" : enumName(reward.CurrencyRewardType));
    };
    const std::pair<Kind, const char*> cases[] = {{Kind::GemsSmall, "2 Gem"},
                                                  {Kind::GemsLarge, "4 Gem"},
                                                  {Kind::ElixirSmall, "2 Elixir"},
                                                  {Kind::ElixirLarge, "3 Elixir"},
                                                  {Kind::Trophy, "2 Trophy"},
                                                  {Kind::Flag, "1 Flag"},
                                                  {Kind::ChestTier5, "Golden at 4"},
                                                  {Kind::TreatBoxB, "1 treat"},
                                                  {Kind::ChestMagicLarge, "MagicWumbleLarge at 4"},
                                                  {Kind::MetaObstacle, "10 Elixir"}};
    for (const auto& [kind, reward] : cases) EXPECT_EQ(paid(kind), reward) << enumName(kind);
    EXPECT_TRUE(log.has("reward pool is empty"));
    EXPECT_NE(thrownBy([&] { paid(Kind::Random); }), "");

    settings.allMagicObstacleRewards = {authored("Chest", R"({"ChestType": "Iron"})"),
                                        authored("DirectCurrency", R"({"CurrencyType": "Gem", "Amount": 7})")};
    std::set<std::string> drawn;
    for (int i = 0; i < 60; ++i) drawn.insert(paid(Kind::MetaObstacle));
    EXPECT_EQ(drawn, (std::set<std::string>{"Iron at 4", "7 Gem"}));

    // Plain obstacles pay no elixir before stage `RequiredProgressionToSpawn`. From then on, the amount depends on the
    // number of stages since that one.
    settings._elixirRewardSettings = {.RequiredProgressionToSpawn = 3,
                                      .BaseMinAmountToReceive = 8,
                                      .BaseMaxAmountToReceive = 8,
                                      .MinLinearProgression = 4,
                                      .MaxLinearProgression = 4};
    EXPECT_EQ(settings.GetElixirRewardAmount(Kind::Random, 2), 0);
    EXPECT_EQ(settings.GetElixirRewardAmount(Kind::Random, 4), (8 + 4) / 4);
    EXPECT_EQ(paid(Kind::ElixirLarge), "72 Elixir");
}
