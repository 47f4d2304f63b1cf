#include "backend/remoteconfig/ScriptableObjectChangeTracker.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/PickupData.h"
#include "level/api/LevelPanelIds.h"
#include "level/api/PickupMessages.h"
#include "level/pickups/LevelTreatBoxFactory.h"
#include "rewards/api/CardMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/api/StatMessages.h"
#include "rewards/cards/TreatBoxService.h"
#include "rewards/cards/TreatBoxSettings.h"
#include "rewards/rewards_game.h"
#include "support/driver.h"

namespace {
struct TreatBoxes : RewardsTest {
    static constexpr ObstacleRewardTypes A = ObstacleRewardTypes::TreatBoxA;
    TreatBoxService& load(int level = 1) {
        begin(level);
        mode->service<TreatBoxService>();
        auto& treats = get<TreatBoxService>();
        game.player().LoadLevelData();
        return treats;
    }
    TreatBoxData& boxA() { return *settings<TreatBoxSettings>().TryGetMapping(A)->TreatBoxData; }
};
}  // namespace

TEST_F(TreatBoxes, ChangeTheirStatEachInItsWay) {
    using enum TreatBoxStatTypes;
    const struct {
        TreatBoxStatTypes stat;
        float multiplier;
        // What a stat of 100 becomes with the plain box and with the box upgraded by a video, and the value displayed
        // for the upgraded box.
        double plain, afterVideo, shown;
    } cases[] = {{TreatBoxWorkerDps, 1.5, 150, 200, 2},
                 {TreatBoxAllFactoryIncome, 2, 200, 300, 3},
                 {TreatBoxWorkerCostReduction, 2, 50, 25, 4},
                 {TreatBoxWorkerSpawnTimeReduction, 3, 97, 94, 6},
                 {TreatBoxWumbleLimit, 1, 101, 102, 2},
                 {TreatBoxBaseObstacleProfit, 1.5, 150, 300, 3},
                 {TreatBoxBonusBoxGold, 1.5, 50, 100, 1},
                 {TreatBoxFactorySpeed, 0.75, 75, 50, 0.5},
                 {TreatBoxWumbleCriticalChance, 0.25, 100.25, 100.5, 0.5},
                 {TreatBoxBaseWumbleSpawnerLevel, 1, 101, 102, 2},
                 {TreatBoxWumbleCriticalChanceMultiplier, 2, 102, 104, 4}};
    TreatBoxService& treats = load();
    for (const auto& each : cases) {
        SCOPED_TRACE(enumName(each.stat));
        boxA().TreatStatType = each.stat;
        boxA().BaseMultiplier = each.multiplier;
        boxA().AdWatchMultiplier = 2;
        treats.RemoveAllTreats();
        EXPECT_EQ(treats.ModifyValue(each.stat, 100), 100);
        const Heard<StatsUpdatedEvent> updates;
        publish(GrantTreatBoxEvent{A});
        EXPECT_EQ(updates.all.size(), 1u);
        EXPECT_EQ(treats.ModifyValue(each.stat, 100), each.plain);
        publish(GrantTreatBoxEvent{.StatType = A, .AdWatched = true, .Upgrade = true});
        EXPECT_EQ(treats.ModifyValue(each.stat, 100), each.afterVideo);
        EXPECT_EQ(treats.GetVisualTreatBoxStatValue(each.stat, true), each.shown);
    }
}

TEST_F(TreatBoxes, CardsShowWhatTheyAddToTheirBox) {
    const TreatBoxService& treats = load();
    // The card shows 1 plus what it adds to the box's base multiplier of 1.5: 1 + (4 - 1.5).
    EXPECT_EQ(treats.GetCardVisualValue(CardStatTypes::GlobalTreatBoxWorkerDps, 4), 3.5);
    EXPECT_EQ(treats.GetCardVisualValue(CardStatTypes::GlobalTreatBoxAllFactoryIncome, 8), 4);
    EXPECT_EQ(treats.GetCardVisualValue(CardStatTypes::GlobalTreatBoxWorkerCostReduction, 3), 1.5);
    EXPECT_EQ(treats.GetCardVisualValue(CardStatTypes::GlobalWorkerDamageMultiplier, 3), 3);
}

TEST_F(TreatBoxes, AnUpgradeWithoutAPlainBoxDoesNothing) {
    const TreatBoxService& treats = load();
    const Heard<SaveGameEvent> saves;
    publish(GrantTreatBoxEvent{.StatType = A, .AdWatched = true, .Upgrade = true});
    EXPECT_TRUE(saves.all.empty());
    EXPECT_EQ(treats.ModifyValue(TreatBoxStatTypes::TreatBoxWorkerDps, 100), 100);
}

TEST_F(TreatBoxes, LastForTheirLevelAndOldOnesAreConverted) {
    load();
    auto& records = mainCampaign().CurrentLevelState->AllTreatBoxSaveData->TreatBoxSaveDataList;
    records.emplace_back(TreatBoxSaveData{.StatType = TreatBoxStatTypes::TreatBoxAllFactoryIncome});
    EXPECT_EQ(load().ModifyValue(TreatBoxStatTypes::TreatBoxAllFactoryIncome, 100), 200);
    records.emplace_back(TreatBoxSaveData{.ObstacleType = ObstacleRewardTypes::Flag, .Converted = true});
    load();
    EXPECT_TRUE(settings<TreatBoxSettings>().TryGetMapping(records[1]->ObstacleType));
    EXPECT_EQ(load(2).ModifyValue(TreatBoxStatTypes::TreatBoxAllFactoryIncome, 100), 100);
}

TEST(TreatBoxFlow, WhoHasOneThatOperatorsTakeAwayFindsAnotherInItsPlace) {
    const auto boxesOf = [](AccountData& account) -> auto& {
        return account.MainCampaignData->CurrentLevelState->AllTreatBoxSaveData->TreatBoxSaveDataList;
    };
    Player player{.level = 6};
    player.save = [&](AccountData& account) {
        boxesOf(account).emplace_back(
            TreatBoxSaveData{.ObstacleType = ObstacleRewardTypes::TreatBoxA, .Converted = true});
    };
    player.prepare = [](Scope&) {
        ApplyChangesFromJson(R"({"rewards/TreatBoxes": [{"Key": "AllTreatBoxMappedData", "NestedChanges": [
            {"Key": "0", "NestedChanges": [{"Key": "TreatBoxData", "Value": "null"}]}]}]})");
    };
    Driver game(player);
    game.expectError("TreatBoxA has no TreatBoxData");
    ASSERT_EQ(boxesOf(game.account()).size(), 1u);
    EXPECT_NE(boxesOf(game.account())[0]->ObstacleType, ObstacleRewardTypes::TreatBoxA);

    // Simulates breaking an obstacle that contains this treat box.
    publish(SpawnLevelTreatBoxEvent{ObstacleRewardTypes::TreatBoxA, {3, 3}});
    game.tap(GridVector{3, 3});
    game.waitFor(TollmarkPanelIds::POPUP_TREATBOX);
    EXPECT_EQ(boxesOf(game.account()).size(), 2u);
}

TEST(TreatBoxFlow, CardsForBoxesThatOperatorsTakeAwayCanStillBeOpened) {
    Player player{.level = 12};
    player.prepare = [](Scope&) {
        ApplyChangesFromJson(R"({"rewards/TreatBoxes": [{"Key": "AllTreatBoxMappedData", "NestedChanges": [
            {"Key": "1", "NestedChanges": [{"Key": "TreatBoxData", "Value": "null"}]},
            {"Key": "2", "NestedChanges": [{"Key": "TreatBoxData", "Value": "null"}]}]}]})");
    };
    Driver game(player);
    game.expectError("has no TreatBoxData");
    for (const char* card : {"TreatCoinsCard", "TreatTagCard"}) {
        publish(UIShowCardInfoPopupEvent{.CardID = card});
        game.waitFor(TollmarkPanelIds::POPUP_CARD_INFO);
        game.backToLevel();
    }
}

TEST(TreatBoxFlow, WhileOperatorsShutAllBoxesThoseOfObstaclesWaitInTheSave) {
    bool areShut = true;
    Player player{.level = 6};
    player.prepare = [&areShut](Scope&) {
        if (areShut)
            ApplyChangesFromJson(R"({"rewards/TreatBoxes": [{"Key": "AllTreatBoxMappedData", "Value": null}]})");
    };
    Driver game(player);
    const auto liesThere = [&game] { return game.service<LevelTreatBoxFactory>().At({3, 3}) != nullptr; };
    publish(SpawnLevelTreatBoxEvent{ObstacleRewardTypes::TreatBoxA, {3, 3}});
    EXPECT_FALSE(liesThere());
    areShut = false;
    game.restart();
    EXPECT_TRUE(liesThere());
}
