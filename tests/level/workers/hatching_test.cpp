// Tests the egg that appears when a merge leads to a new kind of worker.
#include <gtest/gtest.h>

#include "engine/world/model_view.h"
#include "level/api/WorkerMessages.h"
#include "level/small_quarry.h"
#include "level/workers/WorkerFactory.h"
#include "level/workers/WorkerModelBase.h"

namespace {
// Starts with two workers of level 4.
struct Hatching : testing::Test {
    Hatching() {
        // Levels count from zero here, so 3 is a worker of level 4, and a merge of the two gives
        // LevelIndex 4.
        publish(GiveFreeWorkerEvent{.Level = 3, .BoxType = RewardBoxTypes::None, .SpawnPos = first});
        publish(GiveFreeWorkerEvent{.Level = 3, .BoxType = RewardBoxTypes::None, .SpawnPos = second});
        game.wait(1);
    }
    WorkerInstanceBase* at(GridVector cell) { return game.service<WorkerFactory>().TryGetWorkerAtPosition(cell); }
    // There must be a worker on the cell. An egg is told by the variable "shell" of its model,
    // which is looked for before the hat is read.
    std::string shown(GridVector cell) {  // the hat of the worker on this cell, "egg", or "nobody"
        const auto models = at(cell)->Model()->object().child("Art")->allBelow<ModelView>(false);
        if (models.empty()) return "nobody";
        return models[0]->vars().find("shell") ? "egg" : models[0]->vars()["hat"].asText();
    }

    SmallQuarry game{{.level = 2}};
    GridVector first{2, 1}, second{4, 1};
};
}  // namespace

TEST_F(Hatching, ShowsAnEggAndThenANewKind) {
    const auto& eggs = game.record<EggEvolutionStartedEvent>();
    game.drag(first, second);
    // The pictures are taken 0.4, 1 and 1.6 seconds after the drop, so the egg must last for a
    // second and have hatched by 1.6.
    game.wait(0.4);
    game.picture("egg_rocks");
    EXPECT_EQ(shown(second), "egg");
    game.wait(0.6);
    game.picture("egg_cracks");
    EXPECT_EQ(shown(second), "egg");
    game.wait(0.6);
    game.picture("egg_hatched");
    EXPECT_EQ(shown(second), "hat_miner");
    EXPECT_EQ(eggs.size(), 1u);
}

TEST_F(Hatching, StopsNobody) {
    const GridVector further{5, 1};
    game.drag(first, second);
    // Moves the egg on with no wait in between, since hatching must not hold the player up.
    game.drag(second, further);
    EXPECT_EQ(shown(further), "egg");

    publish(GiveFreeWorkerEvent{.Level = 4, .BoxType = RewardBoxTypes::None, .SpawnPos = first});
    game.frame();
    game.drag(first, further);  // drops the worker on the egg
    // An egg would still be there after 0.5 seconds, as the test above shows, so the hat proves
    // that this merge made none.
    game.wait(0.5);
    ASSERT_EQ(at(further)->LevelIndex(), 5);
    EXPECT_EQ(shown(further), "hat_miner") << "at once: it is no new kind";

    for (const GridVector cell : {first, second})
        publish(GiveFreeWorkerEvent{.Level = 3, .BoxType = RewardBoxTypes::None, .SpawnPos = cell});
    game.wait(1);
    game.drag(first, second);
    EXPECT_EQ(shown(second), "egg");
    // Restarts before the egg has hatched. The new level must already be saved, and the worker
    // comes back without an egg.
    game.restart();
    ASSERT_TRUE(at(second));
    EXPECT_EQ(at(second)->LevelIndex(), 4);
    EXPECT_EQ(shown(second), "hat_miner");
}
