/*
 * Publishes single analytics messages and compares the resulting events field by field, often as
 * exact JSON text, so that a changed key, order or number format is noticed. Most tests start a
 * small level of their own or a given level, set up obstacles, bombs, races or rewards, and let
 * reportsOf() return what one message produced. Totals in the save and counters outlive single
 * messages, so several tests depend on the order in which they publish. The last test feeds frame
 * times directly to the frame rate tracker, without any messages.
 */
#include <gtest/gtest.h>

#include <cfloat>
#include <cmath>

#include "abilities/api/AbilityMessages.h"
#include "abilities/api/AbilityResult.h"
#include "analytics/AnalyticEvent.h"
#include "analytics/api/AccountLinkEvent.h"
#include "analytics/api/AdAnalyticEvent.h"
#include "analytics/api/ConsumableAnalyticEvent.h"
#include "analytics/api/DerizurodoruAnalyticEvent.h"
#include "analytics/api/FTUEAnalyticEvent.h"
#include "analytics/api/GrantChestAnalyticEvent.h"
#include "analytics/api/MagicWumbleActiveEvent.h"
#include "analytics/api/MiniGameAnalyticsEvent.h"
#include "analytics/api/PerformanceMessages.h"
#include "analytics/api/SDKLauncher.h"
#include "analytics/api/SettingsAnalyticEvents.h"
#include "analytics/api/SpawnAnalyticEvent.h"
#include "analytics/api/StageAnalyticEvent.h"
#include "analytics/api/TransactionAnalyticEvent.h"
#include "analytics/api/UpgradedItemAnalyticEvent.h"
#include "analytics/parameters/FPSTracker.h"
#include "analytics/reported.h"
#include "app/api/GameModeMessages.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/AnalyticsSaveData.h"
#include "core/save/data/ObstacleSetData.h"
#include "core/text/NumberText.h"
#include "engine/platform/frame_pace.h"
#include "events/race_player.h"
#include "level/api/DareDiriMessages.h"
#include "level/api/ObstacleMessages.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/derizurodorus/DerizurodoruService.h"
#include "level/obstacles/ObstacleFactory.h"
#include "rewards/api/RewardResults.h"
#include "shop/api/OfferMessages.h"
#include "shop/purchases/IAPData.h"
#include "shop/purchases/IAPService.h"
#include "shop/store_dialog.h"
#include "support/allocations.h"

namespace analytics_handlers {
using enum CurrencyTypes;
using enum TransactionClassificationTypes;

// Its bare number must arrive unchanged as "abilityData":7, which shows that the data of an
// ability need not be an object.
struct PlainResult : AbilityResult {
    Json GetAbilityData() const override { return 7; }
};

// The map is seven columns wide and has both a structure and a plain obstacle. Tests rely on its
// columns: the "o" stands in column 2, and the last column is 6.
Player atTheGate(bool consents = true) {
    return {.consents = consents, .content = oneLevel(R"("#EEEEE#", "#EEEEE#", "..o....", ".......")")};
}
ObstacleInstance& obstacleOf(Driver& game, bool isGate) {
    for (ObstacleInstance* each : game.service<ObstacleFactory>().RemainingObstaclesByList()) {
        if (each->IsAStructure() == isGate) return *each;
    }
    // No return follows, so fail must not come back.
    game.fail("There is no such obstacle");
}

TEST(AnalyticsReporter, EachMessageGivesItsEventAndEachKeyHasAValue) {
    Driver game(atTheGate());
    const auto& sent = game.record<AnalyticEvent>();
    // Publishes the message and joins the names of all resulting events. An empty name thus means
    // that no event may come, and a second, unexpected event makes the comparison fail.
    const auto expect = [&](const auto& message, std::string_view name) {
        const size_t before = sent.size();
        std::string found;
        for (const Reported& event : reportsOf(game, message)) found += event.name;
        EXPECT_EQ(found, name) << typeName<std::remove_cvref_t<decltype(message)>>();
        // Only the events added by this message are examined. The recorded list is the same object
        // throughout, so the old size marks where they begin.
        for (size_t i = before; i < sent.size(); ++i) {
            for (const auto& [key, value] : sent[i].AnalyticParams.members())
                EXPECT_TRUE(!value.isNull() || key == "parallelProgressionSummary") << name << " " << key;
        }
    };
    expect(TransactionAnalyticEvent{.TransactionClassification = FromOffers, .ProductParameters = ProductParameters()},
           "transactionEvent");
    expect(ClaimAnalyticEvent{.ClaimSourceParameters = "n/a", .Rewards = Json::object()}, "claimEvent");
    expect(StageAnalyticEvent(), "stageEvent");
    expect(ObstacleModifiedAnalyticEvent{.ObstacleInstance = &obstacleOf(game, false)}, "nodeEvent");
    // Without an obstacle there is nothing to tell, and no event is sent.
    expect(ObstacleModifiedAnalyticEvent(), "");
    expect(DerizurodoruAnalyticEvent(), "nodeEvent");
    expect(SpawnAnalyticEvent(), "spawnEvent");
    // The two numbers come back as names: 1501 as Tuppet and 1601 as Matchmaker.
    expect(AbilityResolvedEvent{1501, 1601, std::make_shared<PlainResult>()}, "abilityEvent");
    EXPECT_EQ(reported(game).back()["modifierParameters"].write(),
              R"({"abilityID":"Matchmaker","wumbleID":"Tuppet","wumbleStatus":"Passive","abilityData":7})");
    expect(MagicWumbleActiveEvent(), "abilityEvent");
    expect(MergeDareDirisAnalyticEvent(), "");
    expect(SDKInitialisationAnalyticEvent(), "initialiseBegin");
    expect(AdAnalyticEvent(), "adEvent");
    expect(FTUEAnalyticEvent(), "ftueEvent");
    expect(MiniGameAnalyticsEvent{"ENTRY", Json::object(), Json::object()}, "minigameEvent");
    expect(SettingsModificationAnalyticEvent(), "settingsEvent");
    expect(AccountLinkEvent(), "accountLinkEvent");
    expect(StagedOfferUpdatedEvent{1, true, true}, "offerEvent");
    // Only the last flag differs from the case before, and it decides whether the offer is
    // reported.
    expect(StagedOfferUpdatedEvent{1, true, false}, "");
    expect(ConsumableAnalyticEvent(), "consumableEvent");
}

// The enumerators of SharedParameter are also the parameter names that IAnalytics receives, so renaming one changes the
// events.
TEST(AnalyticsReporter, SharedParametersAreKnownByTheirNamesAndOrder) {
    Driver game(atTheGate());
    // While tracking is paused, the node event has no battery, memory or frame values. They are
    // back in the second list, after tracking resumes. Both lists are complete and ordered, so an
    // added or moved parameter fails here.
    publish(PausePerformanceTrackingEvent());
    EXPECT_EQ(reportsOf(game, DerizurodoruAnalyticEvent()).at(0).keys(),
              "nodeParameters stageNumber stageStatus stageParameters stageSummary modifierParameters saveGameID "
              "playfabID internalExclusionFlag playerWallet abTestCohortParameters playerCohortParameters "
              "playerProgressionSummary parallelProgressionStatus parallelProgressionParameters consumableWallet");
    publish(ResumePerformanceTrackingEvent());
    EXPECT_EQ(reportsOf(game, SDKInitialisationAnalyticEvent()).at(0).keys(),
              "initialisationName initialisationParameters deviceSpec batteryTrack memoryTrack sessionTrack frameTrack "
              "adjustID adjustCampaign adjustCreative");
}

TEST(AnalyticsReporter, ANodeTellsOfItsObstacleAndOfWhatIsAimedAtIt) {
    Driver game(atTheGate());
    ObstacleInstance &rock = obstacleOf(game, false), &gate = obstacleOf(game, true);
    const GridVector cell = rock.IdPos();
    Reported event = reportsOf(game, ObstacleModifiedAnalyticEvent{.ObstacleInstance = &rock}).at(0);
    EXPECT_EQ(event["nodeStatus"], "UNASSIGNED");
    EXPECT_EQ(event["nodeParameters"]["id"], format("ObstacleGridObject {{2,{}}}", cell.z));
    EXPECT_EQ(event["nodeParameters"]["xLoc"], "2");
    // No reward was named in the message, so this one comes from the obstacle itself. The gate
    // below is given its reward explicitly.
    EXPECT_EQ(event["nodeParameters"]["rewardType"], "roll");
    EXPECT_EQ(event["nodeParameters"]["totalHealth"], format("{:.4f}", rock.MaxHealth));
    EXPECT_EQ(event["stageParameters"]["xMax"], "6");
    EXPECT_EQ(event["playerWallet"]["gold"], ToScientificNotation(game.wallet(Gold)));
    // The wallet holds no such key in the main game, and reading a missing key gives null.
    EXPECT_TRUE(event["playerWallet"]["flag"].isNull());
    EXPECT_GT(event["memoryTrack"]["sysMemUsed"].asInteger(), 0);
    event = reportsOf(game, ObstacleModifiedAnalyticEvent{&gate, "COMPLETE", "Gem", 3}).at(0);
    // The gate covers columns 1 to 5 in two rows, so its ten cells give ten digits, nine commas
    // and two braces: 21 characters. Only the length is compared, which leaves the order of the
    // cells open. The 1 taken off is the terminating zero that sizeof counts.
    EXPECT_EQ(event["nodeParameters"]["xLoc"].asText().size(), sizeof "{1,1,2,2,3,3,4,4,5,5}" - 1);
    EXPECT_EQ(event["nodeParameters"]["rewardValue"], 3.);

    auto& bombs = game.service<DareDirisFactory>();
    // Level index 2 is reported as level 3 below, because reports count levels from 1.
    bombs.CreateDareDiriInstance(2, RewardBoxTypes::None, {5, cell.z}, {});
    // The obstacle needs an entry in the save before its remaining health can be set through
    // StateData.
    game.service<ObstacleFactory>().AddObstacleToSaveData(rock);
    // The health is chosen relative to the bomb's damage. Damage plus 1 leaves 1 and the node is
    // only ASSIGNED, while exactly the damage leaves 0 and it is COMPLETE. The first pair names
    // its type so that the braces after it can be deduced.
    for (const auto& [healthLeft, status] : {std::pair(1., "ASSIGNED"), {0., "COMPLETE"}}) {
        rock.StateData()->HealthLeft = bombs[0].ExplosiveDamage() + healthLeft;
        event = reportsOf(game, DareDiriExplosionTargetSet{bombs[0].Id(), cell}).at(0);
        EXPECT_EQ(event["nodeStatus"], status);
        EXPECT_EQ(event["workerParameters"]["dareDiri"]["lv"], 3);
    }
    // One bomb was created but aimed twice, and each aim counts as a use.
    EXPECT_EQ(event["stageSummary"]["dareDiris"].write(), R"({"spawned":1,"mergeEvents":0,"used":2})");
}

TEST(AnalyticsReporter, ATransactionTellsWhatWasDeliveredAndPaid) {
    Driver game({.level = 9});
    // Gold is written as scientific text, 12345 becoming "1.234500E+004", whereas the 2 gems stay
    // a plain number.
    CurrencyAmounts both(Gold, 12345);
    both[Gem] = 2;
    const auto chest = std::make_shared<ChestRewardContents>();
    chest->ChestType = ChestTypes::Iron;
    // The zero gems are left out of the delivery, so elixir is i1 and the chest follows directly
    // as i2.
    chest->CurrencyRewards = {{Elixir, 5}, {Gem, 0}};
    const auto worker = std::make_shared<WorkerRewardResults>();
    // The index counts from 0 and the report from 1, so this worker is delivered as level "4".
    worker->WorkerLevelIndex = 3;
    using Named = OrderedMap<std::string, double>;
    const std::string iron = R"({"id":"Iron_Chest","name":"Iron Chest","rarity":"Iron","value":1})";
    // Each case gives a product of another kind and the exact text expected for it. Combined flags
    // are listed with a comma. A name that is not known, such as "Nothing", is passed over without
    // leaving a gap in the numbering, and the bone reward given with 4 is reported as 5. A case
    // without a product still yields an empty i1. The defaults apply where a case names no
    // currency or price of its own.
    const struct {
        TransactionClassificationTypes classification;
        TransactionProduct product;
        std::string text, delivered;
        const char *currency = "N/A", *price = "Gem: 20.0000";
    } cases[] = {
        {FromCrate | FromSurvey, both, "FromCrate, FromSurvey",
         R"({"i1":{"id":"gold","currency":"gold","value":"1.234500E+004"},"i2":{"id":"gem","currency":"gem","value":2.0}})",
         "gem"},
        {FromChest, chest, "FromChest", R"({"i1":{"id":"elixir","currency":"elixir","value":5.0},"i2":)" + iron + "}",
         "elixir"},
        {FromStore, ChestTypes::Iron, "FromStore", R"({"i1":)" + iron + "}"},
        {FromStore, Named{{"TimeSkip10m", 2}}, "FromStore",
         R"({"i1":{"id":"41010","name":"TimeSkip10m","value":"2.000000E+000"}})", "Gem", "20.0000"},
        {FromBridging, Named{{"Elixir", 30}, {"Nothing", 1}, {"Tuppet", 4}}, "FromBridging",
         R"({"i1":{"id":"elixir","currency":"elixir","value":"3.000000E+001"},)"
         R"("i2":{"id":"1501","name":"Tuppet","rarity":"Rare","value":"4.000000E+000"}})",
         "Gem", "20.0000"},
        {FromBoneRaceFinalRewards,
         std::vector<BoughtBoneReward>{{std::make_shared<RewardChest>(ChestTypes::Iron, 2), 4}},
         "FromBoneRaceFinalRewards", R"({"i1":{"id":"Chest|Iron","value":2,"Bones":5}})"},
        {FromBonusBoxGemPurchases, worker, "FromBonusBoxGemPurchases", R"({"i1":{"id":"Worker","Level":"4"}})"},
        {FromDerizurodoruExtension, {}, "FromDerizurodoruExtension", R"({"i1":{}})"}};
    for (const auto& each : cases) {
        const TransactionAnalyticEvent message{.TransactionClassification = each.classification,
                                               .ProductDetails = {.ProductRef = each.product},
                                               .PricePaid = CurrencyAmounts(Gem, 20)};
        const Reported event = reportsOf(game, message).at(0);
        EXPECT_EQ(event["transactionClassification"].asText(), each.text);
        EXPECT_EQ(event["productDelivered"].write(), each.delivered);
        EXPECT_EQ(event["transactionParameters"]["currency"].asText(), each.currency) << each.text;
        EXPECT_EQ(event["transactionParameters"]["pricePaid"].asText(), each.price) << each.text;
    }
    TransactionAnalyticEvent message{.TransactionClassification = FromCrate,
                                     .ProductDetails = {.ProductRef = CurrencyAmounts(Gold, 5)}};
    // Gold alone from a crate, with no price set, is not reported.
    EXPECT_TRUE(reportsOf(game, message).empty());

    // The assignment also empties the reason. An "ä" takes two bytes in UTF-8, so 500 of them make
    // 1000 bytes, which pass whole. One more makes 1002, and the text is cut to 900 bytes. As 900
    // is even, the cut falls between two letters.
    message = {.TransactionClassification = FromOffers};
    for (int i = 0; i < 500; ++i) message.FailedReason += "ä";
    EXPECT_EQ(reportsOf(game, message).at(0)["errorLogs"], message.FailedReason);
    message.FailedReason += "ä";
    EXPECT_EQ(reportsOf(game, message).at(0)["errorLogs"], message.FailedReason.substr(0, 900));

    // An IAP transaction without its product is logged as an error and dropped. The exception must
    // not escape to whoever published the message.
    game.expectError("The purchase names no product");
    EXPECT_TRUE(reportsOf(game, TransactionAnalyticEvent{.TransactionClassification = FromIAP}).empty())
        << "and the publisher goes on";
}

TEST(AnalyticsReporter, EveryProductThatCostsMoneyCanBeReported) {
    // Trinkets (granting_test.cpp) define no analytics parameters.
    Driver game({.level = 3,
                 .content = {{"GameData/shop/store/trinket.json",
                              R"({"type": "IAPProduct", "generalProductId": "trinket", "metaData": {"price": 1}})"},
                             {"GameData/shop/products/Trinket.json",
                              R"({"type": "IAPData", "IAPProduct": "GameData/shop/store/trinket",
                          "AllRewards": [{"RewardType": "Trinkets"}]})"}}});
    buyProduct(game, "GemsPinch");
    const Reported bought = reported(game, "transactionEvent").back();
    EXPECT_EQ(bought["transactionCategory"], "HARD");
    EXPECT_EQ(bought["productDelivered"]["i1"]["id"], "DirectCurrency|gem");
    const IAPData& pinch = *game.service<IAPService>().FindIAPData("GemsPinch");
    // The price comes from the product's own data and is written with two decimals.
    EXPECT_EQ(bought["transactionParameters"]["priceActual"], format("{:.2f}", pinch.IAPProduct->metaData.price));

    // A product may be sold through either shop or through both, so the two conditions are
    // independent and each sale is published under its own classification.
    for (const IAPData* product : game.service<IAPService>().AllIAPData()) {  // none of them may log an error
        if (product->IAPProduct)
            publish(
                TransactionAnalyticEvent{.TransactionClassification = FromIAP, .ProductDetails = {.IAPData = product}});
        if (product->XsollaProduct)
            publish(TransactionAnalyticEvent{.TransactionClassification = FromXsolla,
                                             .ProductDetails = {.IAPData = product}});
    }
}

TEST(AnalyticsReporter, AChestIsClaimedWithAllThatItHeld) {
    Driver game(atTheGate());
    const auto chest = std::make_shared<ChestRewardContents>();
    chest->ChestType = ChestTypes::Iron;
    chest->CollectionMethod = ChestCollectionMethodTypes::FromGround;
    chest->CollectionMapPos = obstacleOf(game, false).IdPos();
    // Zero gems and, below, zero pieces of 1502 are left out, and the entries r1 to r5 are
    // numbered without gaps.
    chest->CurrencyRewards = {{Gem, 0}, {Elixir, 5}};
    // Cards of one rarity are added up, but event cards stay apart: Spoon and Fork make an amount
    // of 2, while LTE_Oven makes 3 of type lte_card.
    chest->CardRewards[CardRarityTypes::Rare] = {{"LTE_Oven", 3}, {"Spoon", 1}, {"Fork", 1}};
    chest->MetaWumbleRewards[MetaWumbleRarityTypes{}] = {{1501, 4}, {1502, 0}};
    const Reported claim = reportsOf(game, GrantChestAnalyticEvent{chest}).at(0);
    EXPECT_EQ(claim["claimSource"], "FromGround");
    EXPECT_EQ(claim["claimSourceParameters"]["xLoc"], "2");
    EXPECT_EQ(claim["claimParameters"].write(),
              R"({"sourceID":"Iron_Chest","r1":{"value":1,"type":"chest","name":"Iron Chest","rarity":"Iron"},)"
              R"("r2":{"value":"5","type":"elixir"},"r3":{"rarity":"rare","type":"card","amount":2},)"
              R"("r4":{"rarity":"rare","type":"lte_card","amount":3},)"
              R"("r5":{"amount":"4","rarity":"rare","wumbleName":"Tuppet"}})");
}

TEST(AnalyticsReporter, ABurstOfUpgradesIsOneEventUnlessTheLevelEnds) {
    Driver game(atTheGate());
    const auto upgrade = [](const char* id, int from) {
        publish(UpgradedItemAnalyticEvent{
            .ObjectID = id, .UpgCost = {{"Elixir", 2}, {"Gold", 100}}, .UpgStartLv = from, .UpgEndLv = from + 1});
    };
    // A different object comes first, so the upgrades of the Oven must not be merged with it. It
    // is the single event counted below.
    upgrade("Mill", 7);
    for (const int level : {1, 2, 3}) {
        upgrade("Oven", level);
        game.wait(2);
    }
    // The last Oven upgrade was 2 seconds before this line. After 2.8 more, 4.8 seconds have
    // passed and its event is still waiting. Another 0.4 bring it to 5.2, and the event is out.
    // Each upgrade has to restart the wait, since the first one is already over 8 seconds old
    // here.
    game.wait(2.8);
    EXPECT_EQ(reported(game, "upgradeEvent").size(), 1u);
    game.wait(0.4);
    const Json oven = reported(game, "upgradeEvent").at(1)["upgradeParameters"];
    // The three upgrades are summed to 6 elixir and 300 gold, and the levels run from the first
    // start, 1, to the last end, 4.
    EXPECT_TRUE(oven.write().starts_with(R"({"objectID":"Oven","objectName":"",)"
                                         R"("upgCostTotal":{"Elixir":6.0,"Gold":"3.000000E+002"},)"
                                         R"("upgStartLv":1,"upgEndLv":4,)"))
        << oven.write();

    upgrade("Oven", 4);
    // Leaving the level discards the burst that is still waiting. Even 8 seconds later, well
    // beyond the usual wait, no third event has come.
    publish(LoadMiningGameEvent());
    game.wait(8);
    EXPECT_EQ(reported(game, "upgradeEvent").size(), 2u);
}

TEST(AnalyticsReporter, VideosAreCountedBySourceAndDateAlsoWithoutConsent) {
    using enum AdServeStatusTypes;
    Driver game(atTheGate(false));
    const auto video = [](AdServeStatusTypes status, const char* source) {
        AdAnalyticEvent ad{.AdServeStatus = status};
        ad.AdParameters.adSourceName = source;
        return ad;
    };
    const auto number = [&](AdServeStatusTypes status, const char* source) {
        return reportsOf(game, video(status, source)).at(0)["adParameters"]["adBarterSequence"].asInteger();
    };
    // This start is counted although consent is missing and nothing is reported, so the first
    // start after the opt-in is already number 2.
    publish(video(Started, "Box"));
    EXPECT_EQ(reportsOf(game, DataComplianceModifiedAnalyticEvent{}).at(0)["complianceState"], "TOGGLE: OPT-IN");
    EXPECT_EQ(number(Started, "Box"), 2);
    // Finishing a video repeats the number of its start and does not raise the count.
    EXPECT_EQ(number(Finished, "Box"), 2);
    EXPECT_EQ(number(Started, "Wheel"), 1);
    game.pause(TimeSpan::FromHours(31 * 24));  // until the same day of the next month
    // A count kept by the day of the month alone would continue with 3 here.
    EXPECT_EQ(number(Started, "Box"), 1);
}

TEST(AnalyticsReporter, ABlossomRunsBesideTheLevel) {
    Driver game({.level = 12});
    constexpr int duration = 600;
    auto& blossoms = game.service<DerizurodoruService>();
    ASSERT_TRUE(blossoms.TrySpawnBlossom({obstacleOf(game, false).IdPos(), TimeSpan::FromSeconds(duration), {}}));
    EXPECT_EQ(reported(game, "nodeEvent").back()["nodeParameters"]["rewardType"], "Spawn");
    // The first round looks at the fresh blossom, the second after a pause of 700 seconds. The
    // lapsed time then stops at the duration of 600 and the remaining time at 0, neither running
    // past its end. The overall status stays ACTIVE although the blossom is COMPLETED.
    for (const bool hasWilted : {false, true}) {
        const Reported event = reportsOf(game, StageAnalyticEvent()).at(0);
        const Json& blossom = event["parallelProgressionSummary"]["Blossom"];
        EXPECT_EQ(event["parallelProgressionStatus"], "ACTIVE");
        EXPECT_EQ(event["parallelProgressionParameters"]["Blossom"], hasWilted ? "COMPLETED" : "INPROGRESS");
        EXPECT_NEAR(blossom["timeLapsed"].asInteger(), hasWilted ? duration : 0, 1);
        EXPECT_NEAR(blossom["timeRemaining"].asInteger(), hasWilted ? 0 : duration, 1);
        game.pause(TimeSpan::FromSeconds(duration + 100));
        // The running game needs a moment after the pause to notice that the blossom has wilted.
        game.wait(3);
    }
}

TEST(AnalyticsReporter, BothRacesRunBesideTheLevel) {
    Driver game({.level = 9});
    beginBoneCycle(game);
    // The values are set directly in the save, which spares the test from playing the races. The
    // points then appear twice, as the number 12 in the totals and as the text "12" in the wallet.
    savedCoopRace(game).PlayerRacePoints = 12;
    savedBoneRace(game).JubbleBonesCollected = 2;
    const Reported event = reportsOf(game, StageAnalyticEvent()).at(0);
    const CoOpetitionRaceService& race = coopRaceOf(game);
    EXPECT_EQ(event["stageParameters"]["featureId"], race.RaceLevelSettings()->name());
    EXPECT_EQ(event["stageParameters"]["featureEnd"], std::to_string(race.EndEventDate().ToUnixSeconds()));
    EXPECT_EQ(event["stageSummary"]["totalClaimed"]["featureScr"], 12);
    EXPECT_EQ(event["stageSummary"]["featurePro"], race.RaceBalanceProfile()->name());
    EXPECT_EQ(event["playerWallet"]["featureScr"], "12");
    EXPECT_EQ(event["playerWallet"]["bones"], "2");
    // Two collected bones take two rewards off those that remain on the track.
    EXPECT_EQ(event["stageSummary"]["jubbleBone"]["remaining"],
              game.service<BoneRaceRewardTrack>().Rewards().size() - 2);
    EXPECT_EQ(event["parallelProgressionParameters"]["Bone"], "INPROGRESS");
    // Part of a second counts as a whole one. The time left is read without letting the game run
    // on after the report, so both values belong to the same moment.
    EXPECT_EQ(event["parallelProgressionSummary"]["Bone"]["timeRemaining"],
              int(std::ceil(game.service<BoneRaceCycle>().TimeLeft().TotalSeconds())));
}

TEST(AnalyticsReporter, WithoutConsentNothingIsBuiltButTotalsGoOnAndStayFinite) {
    Driver game(atTheGate(false));
    const ObstacleModifiedAnalyticEvent change{.ObstacleInstance = &obstacleOf(game, false)};
    // The first publication may set up things that are needed only once. The second is the one
    // measured, and it must not allocate at all.
    publish(change);
    const long before = allocations();
    publish(change);
    EXPECT_EQ(allocations(), before);

    // Twice the largest double would overflow to infinity, which JSON cannot express. The sum has
    // to stop at DBL_MAX and still be there after the restart has saved and loaded it.
    for (int i = 0; i < 2; ++i)
        publish(GrantCurrencyEvent{
            .Type = Gold, .Amount = DBL_MAX, .CollectionMethod = CollectionMethodTypes::FromBuilding_Automated});
    game.restart();
    const StageAnalyticsTracking& totals = game.account().AnalyticsSaveData->AnalyticsTrackForStage;
    EXPECT_EQ(totals.factories.goldEarned, DBL_MAX);
    EXPECT_EQ(totals.totalGenerated.at(Gold), DBL_MAX);
}

TEST(FPSTracker, RoundsAsSinglePrecisionDoesAndSkipsFramesOfNoLengthAndRests) {
    Game game;
    FPSTracker frames;
    // A frame of 0.001 seconds would be a rate of 1000 but is limited to 60. The times 1/45 and
    // 0.05 come out one above the 45 and 20 that plain division suggests, while 1/30 gives exactly
    // 30, so a change in the rounding shows here.
    for (const auto& [seconds, rate] :
         {std::pair(1.f / 60, 60), {0.001f, 60}, {1.f / 45, 46}, {0.05f, 21}, {1.f / 30, 30}}) {
        frames.UpdateFrameTiming(seconds, 1);
        EXPECT_EQ(frames.CurrentFPS(), rate) << seconds;
    }
    // A frame without length would divide by zero, and with a time factor of 0 the game stands
    // still. Neither is counted.
    frames.UpdateFrameTiming(0, 1);
    frames.UpdateFrameTiming(0.1f, 0);
    game.run(10);
    FramePace().nextFrame();
    // This frame is ignored, because the game lowers its frame rate after some time without touches.
    frames.UpdateFrameTiming(0.1f, 1);
    // Only the five frames of the loop count. Had one of the frames of 0.1 seconds been included,
    // the lowest rate would be about 10 instead of 21.
    EXPECT_EQ(frames.TotalFramesCount, 5u);
    EXPECT_EQ(frames.LowestFPSSeen, 21);
    EXPECT_EQ(frames.HighestFPSSeen, 60);
    // The touch ends the rest, and the next frame restores the normal pace. Without both, the
    // frames below would be ignored as well.
    Rest::endByTouch();
    FramePace().nextFrame();
    // At double speed, 0.07 seconds of game time are 0.035 real seconds, a rate of about 28.6. The
    // 500 frames outweigh the five earlier ones, and the average rounds to 29.
    for (int i = 0; i < 500; ++i) frames.UpdateFrameTiming(0.07f, 2);
    EXPECT_EQ(frames.AverageFPS(), 29) << "in real time";
}
}  // namespace analytics_handlers
