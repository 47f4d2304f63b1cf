#include <gtest/gtest.h>

#include <algorithm>

#include "abilities/ability_quarry.h"
#include "abilities/api/AbilityResult.h"
#include "core/save/data/AbilityLevelData.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "engine/base/error.h"
#include "level/gates/GateFactory.h"
#include "level/gates/GateInstance.h"
#include "player/greedy_player.h"
#include "player/monkey.h"
#include "rewards/api/RewardScreenMessages.h"

namespace {
Player withAllWumbles(int level) { return {.level = level, .save = AbilityQuarry::playerWith({{"all", 6}}).save}; }
}  // namespace

TEST(AbilityFlow, TheGreedyPlayerIsHelpedAndNeverHeldUp) {
    Player collector = withAllWumbles(4);
    collector.startsByHand = true;
    Driver game(collector);
    const auto& triggered = game.record<AbilityTriggeredEvent>();
    const auto& resolved = game.record<AbilityResolvedEvent>();
    game.start();
    GreedyPlayer player(game);
    const auto hasSeen = [&](const char* ability) {
        return std::ranges::count(resolved, AbilityQuarry::idOf(ability), &AbilityResolvedEvent::AbilityId) > 0;
    };
    game.waitUntil("the level has begun with a wave and a fire", [&] { return hasSeen("DragonsBreath"); });
    while (!hasSeen("Matchmaker") || !hasSeen("Friendship") || !hasSeen("Blizzard") || !hasSeen("NervousPace")) {
        ASSERT_LT(game.time(), 900);
        player.act();
    }
    game.restart();
    EXPECT_EQ(resolved.size(), triggered.size());
}

TEST(AbilityFlow, AGateIsSavedWithItsChestAlsoWhenItsAbilityFails) {
    AbilityQuarry game({{"Fizzwick", 2}});
    game.force("SodaWave");
    struct Stumbling : LivingObject {
        Stumbling() {
            on([this](const AbilityTriggeredEvent& wave) {
                wave.Result->AddResolver(callback([](AbilityResult&) { throw Error("A wave has stumbled"); }));
            });
        }
        ~Stumbling() override { end(); }
    } stumbling;
    game.expectError("A wave has stumbled");
    const auto& chests = game.record<UIShowMultiRewardPopupEvent>();
    const auto& abilities = game.account().MainCampaignData->CurrentLevelState->AbilitySaveData;
    game.openCheckpoint();
    game.backToLevel();
    game.waitUntil("the wave's turn is over", [&] { return abilities->Turns.empty(); });
    game.wait(1);
    ASSERT_EQ(chests.size(), 1u);
    game.kill();
    game.start();
    EXPECT_TRUE(game.service<GateFactory>().TryGetGateAtPosition(game.Checkpoint)->Opened());
}

TEST(AbilityFlow, TheMonkeyBreaksNothing) {
    Driver game(withAllWumbles(22));
    Monkey(game, 19).play(200);
}
