#include <gtest/gtest.h>

#include "abilities/ability_quarry.h"
#include "core/save/data/AbilityLevelData.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "debug/tester.h"
#include "level/api/WorkerMessages.h"
#include "level/workers/WorkerFactory.h"

TEST(AbilityPage, ForcesAnAbilityOnceOrAlways) {
    const char *page = "Meta Wumble Abilities", *row = "Tuppet - 0. Matchmaker", *locked = "Tuppet - 1. Friendship";
    Tester game(AbilityQuarry::playerWith({{"Tuppet"}}));
    const auto& resolved = game.record<AbilityResolvedEvent>();
    const auto& forced = game.account().MainCampaignData->CurrentLevelState->AbilitySaveData->_forcedAbilityTriggers;
    game.service<WorkerFactory>().CreateNewWorkerInstance(0, RewardBoxTypes::None, {3, 0}, 1, true);
    const auto trigger = [&] {
        publish(WorkersMergedEvent{.upgradedWorkerId = 1});
        game.wait(5);
    };
    game.step(page, locked);
    EXPECT_EQ(game.read(page, locked), "Locked");

    game.step(page, row);
    EXPECT_EQ(game.read(page, row), "Next");
    trigger();
    EXPECT_EQ(game.read(page, row), "Tick");

    game.step(page, row, -1);
    trigger();
    EXPECT_EQ(resolved.size(), 2u);
    EXPECT_EQ(game.read(page, row), "Always");
    EXPECT_EQ(forced.size(), 1u);
    game.step(page, row);
    EXPECT_EQ(game.read(page, row), "Tick");
    EXPECT_TRUE(forced.empty());
}
