// Tests for saves that are valid JSON, but contain impossible values. Build with sanitizers to detect overflows too.
#include <gtest/gtest.h>

#include <random>

#include "core/save/SaveRanges.h"
#include "core/save/data/AbilityLevelData.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/SaveData.h"
#include "level/grid/LevelGridState.h"
#include "level/workers/WorkerFactory.h"
#include "player/greedy_player.h"

namespace {
// Returns the account of a player after a minute of play, with workers digging.
Json playedAccount() {
    Driver game;
    GreedyPlayer player(game);
    while (game.time() < 60) player.act();
    game.backToLevel();
    return toJson(game.account());
}

void collectNumbers(Json& json, std::vector<Json*>& numbers) {
    if (json.isNumber()) numbers.push_back(&json);
    if (json.isList())
        for (Json& item : json.items()) collectNumbers(item, numbers);
    if (json.isObject())
        for (Json::Member& member : json.members()) collectNumbers(member.value, numbers);
}

void expectToBePlayable(Driver& game) {
    game.backToLevel();
    const auto& workers = game.service<WorkerFactory>();
    for (int i = 0; i < workers.TotalActiveWorkers(); ++i) {
        EXPECT_TRUE(game.service<LevelGridState>().IsGridPositionWithinBounds(workers[i].Pos()))
            << workers[i].Pos().ToString();
        EXPECT_GE(workers[i].LevelIndex(), 0);
        EXPECT_LT(workers[i].LevelIndex(), 1000);
    }
    EXPECT_GE(game.wallet(CurrencyTypes::Gold), 0);
    GreedyPlayer player(game);
    for (int i = 0; i < 10; ++i) player.act();
}
}  // namespace

TEST(WrongSaves, AreBroughtIntoRange) {
    const Json played = playedAccount();
    for (const char* number : {"2147483647", "-2147483648"}) {
        for (const char* field :
             {"WorkforceData.WorkerDataList.0.Pos.x", "WorkforceData.WorkerDataList.0.Pos.z",
              "WorkforceData.WorkerDataList.0.LevelIndex", "WorkforceData.TotalWorkersSpawned",
              "AllIncomeGeneratorData.IncomeGeneratorDataList.0.LevelIndex", "LevelStateData.BaseGridPosition.z"}) {
            SCOPED_TRACE(format("{} = {}", field, number));
            Driver game({.save = [&](AccountData& account) {
                ASSERT_TRUE(fromJson(account, played, {"played"}));
                account.MainCampaignData->CurrentLevelState->Currencies[CurrencyTypes::Gold] = std::stod(number);
                ASSERT_TRUE(setField(*account.MainCampaignData->CurrentLevelState, field, number));
            }});
            expectToBePlayable(game);
        }
    }
}

TEST(WrongSaves, OfAbilitiesAreBroughtIntoRange) {
    Driver game({.level = 3, .save = [](AccountData& account) {
                     auto* fires = new DragonsBreathLevelData;
                     fires->TargetAreas = {{{0, 4}, {2'000'000'000, 2'000'000'000}}};
                     auto* piles = new ShardSmashLevelData;
                     piles->ShardSmashInstances = {{{1, 4}, 2'000'000'000, 5}};
                     auto& abilities = account.MainCampaignData->CurrentLevelState->AbilitySaveData->AbilitySaveData;
                     abilities[1] = Saved<AbilityLevelData>(fires);
                     abilities[2] = Saved<AbilityLevelData>(piles);
                 }});
    const auto& abilities = game.account().MainCampaignData->CurrentLevelState->AbilitySaveData->AbilitySaveData;
    EXPECT_EQ(abilities.at(1).as<DragonsBreathLevelData>()->TargetAreas[0].AreaSize, (GridVector{20, 20}));
    EXPECT_EQ(abilities.at(2).as<ShardSmashLevelData>()->ShardSmashInstances[0].Count, 100);
}

// Here the game may log errors, as long as it starts and keeps running.
TEST(WrongSaves, WithAnyNumbersAreSurvived) {
    const Json played = playedAccount();
    const Json extremes[] = {INT32_MAX, INT32_MIN, INT64_MAX, INT64_MIN, 1e308, -1, 0, 100'000};
    std::mt19937 random(7);
    for (int variant = 0; variant < 24; ++variant) {
        SCOPED_TRACE(variant);
        Json wrong = played;
        std::vector<Json*> numbers;
        collectNumbers(wrong, numbers);
        for (Json* number : numbers) {
            if (random() % 4 == 0) *number = extremes[random() % std::size(extremes)];
        }
        Driver game({.save = [&](AccountData& account) { fromJson(account, wrong, {"wrong"}); }});
        game.backToLevel();
        game.wait(2);
        game.restart(TimeSpan::FromHours(1));
        game.backToLevel();
        for (const std::string& error : game.unexpectedErrors()) {
            EXPECT_FALSE(error.starts_with("[GetSaveDataEvent]") || error.starts_with("[SaveDataLoadedEvent]"))
                << "a part of the level is missing: " << error;
            game.expectError(error);
        }
    }
}

TEST(WrongSaves, DoNotIncludeWhatWasPlayed) {
    SaveData save{.PlayerAccountData = Record<AccountData>()};
    ASSERT_TRUE(fromJson(*save.PlayerAccountData, playedAccount(), {"played"}));
    save.PlayerAccountData->MainCampaignData->CurrentLevelState->RandomLevelSeed = 2'147'483'646;
    const std::string before = toJson(save).write(1);
    BringIntoRange(save);
    EXPECT_EQ(toJson(save).write(1), before);
}
