// Whenever the game is killed, the save must contain both the event that triggered an ability and the ability's effect,
// or neither.
#include <gtest/gtest.h>

#include "abilities/ability_quarry.h"
#include "app/api/GameModeMessages.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AbilityLevelData.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/pickups/LevelCurrencyFactory.h"

namespace {
// Repeats a scene, and kills the game a little later each time, right after requesting a save. Stops once the scene has
// finished before the kill.
struct Kills {
    std::vector<OwnedWumble> wumbles;
    double step;  // how much later each kill is than the previous one, in seconds
    std::function<void(AbilityQuarry& game)> prepare, scene, check;

    void play(bool isForced) const {
        bool isOver = false;
        for (double moment = 0.1; !isOver; moment += step) {
            SCOPED_TRACE(format("killed {:.1f} seconds after the scene has begun", moment));
            AbilityQuarry game(wumbles);
            prepare(game);
            game.interruptAt = game.time() + moment;
            try {
                scene(game);
                game.backToLevel();
                game.wait(1);
                isOver = true;
            } catch (const Driver::Interrupted&) {
                publish(SaveGameEvent{.ForceSave = isForced});
            }
            game.interruptAt = 1e18;
            game.wait(0.05);
            game.kill();
            game.start();
            game.backToLevel();
            game.wait(5);
            game.backToLevel();
            check(game);
        }
    }
    void play() const {
        play(false);
        play(true);
    }
};
}  // namespace

TEST(LongKills, LoseNoAbilityOfANewLevel) {
    const auto end = [](AbilityQuarry& game) {
        game.account().MainCampaignData->CurrentLevelState->LevelCompleted = true;
        publish(LoadMiningGameEvent());
    };
    const auto begin = [](AbilityQuarry& game) { game.wait(12); };
    const auto expectBoth = [](AbilityQuarry& game) {
        if (game.level() == 1) return;  // the end of level 1 was not saved
        const auto& abilities = *game.account().MainCampaignData->CurrentLevelState->AbilitySaveData;
        EXPECT_TRUE(abilities.Turns.empty());
        EXPECT_NEAR(game.damageAt({5, 3}), 55 * game.dpsAtLevel(0), 1e-3) << "by one wave";
        for (const auto& [instance, record] : abilities.AbilitySaveData) {
            if (const auto fires = record.as<DragonsBreathLevelData>()) EXPECT_EQ(fires->TargetAreas.size(), 1u);
        }
    };
    Kills{{{"Fizzwick", 2}, {"Brulo", 2}}, 0.8, end, begin, expectBoth}.play();
}

TEST(LongKills, LoseNoAbilityOfABuilding) {
    const auto expectBothOrNeither = [](AbilityQuarry& game) {
        const double damage = game.building().IsActivated() ? 36 * game.dpsAtLevel(0) : 0;
        EXPECT_NEAR(game.damageAt({5, 5}), damage, 1e-3);
    };
    Kills{{{"Sorbie", 2}}, 0.4, [](AbilityQuarry&) {}, &AbilityQuarry::activateBuilding, expectBothOrNeither}.play();
}

TEST(LongKills, LoseNoLuckyFind) {
    const auto drop = [](AbilityQuarry& game) {
        game.tune("HappyGoLucky", R"({"TriggerChancePerLevel": [1]})");
        game.dig(game.Weak);
        game.wait(1);
        game.service<LevelCurrencyFactory>().At(game.Weak)->StateData->Amount = 1e6;
    };
    const auto expectGoldSomewhere = [](AbilityQuarry& game) {
        const bool lies = game.service<LevelCurrencyFactory>().At(game.Weak);
        EXPECT_EQ(game.wallet(CurrencyTypes::Gold) > 5e6, !lies);
    };
    Kills{{{"Clovie"}}, 0.4, drop, [](AbilityQuarry& game) { game.tap(game.Weak); }, expectGoldSomewhere}.play();
}
