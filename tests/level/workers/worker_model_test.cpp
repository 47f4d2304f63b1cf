/*
 * Plays short scenes with real workers and checks what a player would see of them: the models they
 * wear, the animations they play and the hits that follow from these. The fixture loads a level
 * before each test, with an obstacle at {0, 9}. The tests then add workers, let game time pass,
 * and read the models below a worker's "Art" object. Changes show only after some frames, so a
 * pass() comes between each change and its check.
 */
#include "level/workers/WorkerModel.h"

#include <gtest/gtest.h>

#include <cmath>
#include <set>

#include "ads/api/VizeDozidMessages.h"
#include "core/config/ConfigService.h"
#include "engine/animation/animator.h"
#include "engine/scene/prefab.h"
#include "engine/world/model_view.h"
#include "level/api/WorkerMessages.h"
#include "level/level_game.h"
#include "level/workers/WorkerSettings.h"
#include "level/workers/workers_game.h"
#include "presentation/effects/particles/ParticleTrigger.h"
#include "presentation/visuals/CharacterVisuals.h"

struct WorkerLooks : testing::Test, LivingObject {
    WorkerLooks() {
        game.addObstacle({0, 9});
        game.load();
    }
    ~WorkerLooks() override {
        end();
        // The log is the last member, so it records nothing from the construction of the game, but
        // everything from the load in the constructor onwards. One unexpected message in the log
        // fails a test whose own checks all held.
        EXPECT_EQ(log.text(), "");
    }
    static std::vector<ModelView*> models(const WorkerInstanceBase& worker) {
        return worker.Model()->object().child("Art")->allBelow<ModelView>(false);
    }
    static std::string hat(const WorkerInstanceBase& worker) {
        const auto shown = models(worker);
        // Any count but one becomes a text such as "2 models", so that a failed comparison tells
        // what was there instead of reading a hat from the wrong model.
        return shown.size() == 1 ? shown[0]->vars()["hat"].asText() : format("{} models", shown.size());
    }
    AllCharacterVisuals& visuals() { return *game.scope.get<ConfigService>().GetDynamicConfig<AllCharacterVisuals>(); }

    TemporaryFolder data;
    WorkersGame game{data};
    LogRecorder log;
};

TEST_F(WorkerLooks, FollowTheLevelAlsoWhenOneIsRemovedAsItHatches) {
    WorkerInstanceBase& worker = game.addWorker({1, 1});
    worker.AdjustLevel(4);
    game.pass(2);  // until the egg has hatched
    EXPECT_EQ(hat(worker), "hat_miner");

    // The level changes to 5 and the worker goes before another frame runs. The next worker gets
    // the same model object, which the ASSERT proves, so the hat must follow its own level 4 and
    // show nothing left over from the change to 5.
    worker.AdjustLevel(5);
    const MovableMarkerModelBase* model = worker.Model();
    game.factory->TryRemoveWorkerWithId(worker.Id());
    WorkerInstanceBase& next = game.addWorker({2, 1}, 4);
    ASSERT_EQ(next.Model(), model);
    game.pass(0.5);
    EXPECT_EQ(hat(next), "hat_miner");
}

TEST_F(WorkerLooks, WearGogglesDuringTheBoost) {
    WorkerInstanceBase& worker = game.addWorker({1, 1});
    EXPECT_EQ(models(worker).size(), 1u);
    for (const bool active : {true, false}) {
        game.level->get<TestVizeDozid>().active = active;
        // Setting the flag alone announces nothing; the event tells the listeners to look at it
        // again.
        publish(OnVizeDozidVisualsUpdatedEvent());
        game.pass(0.5);
        EXPECT_EQ(models(worker).size(), active ? 2u : 1u);
    }
}

TEST_F(WorkerLooks, DoNotMoveAsOneAfterAStart) {
    for (const int x : {0, 1, 2, 3}) {
        game.addObstacle({x, 5}, 20);
        game.addWorker({x, 4});
        game.addWorker({x, 0});  // has nothing to dig
    }
    // This load starts the level anew, with the workers and obstacles from above. The test is
    // about the state right after such a start.
    game.load();
    game.pass(1);
    std::map<uint32_t, std::set<int>> moments;  // playback positions in thousandths, by animation state
    for (int i = 0; i < game.factory->TotalActiveWorkers(); ++i) {
        const Animator::State state = (*game.factory)[i].Model()->object().getBelow<Animator>()->state();
        // Keeps only the position within one loop: a time of 2.345 counts as 345. Two different
        // numbers in a set mean that these workers are out of step. A state that nobody plays has
        // an empty set and fails as well.
        moments[state.name.value].insert(int(std::fmod(state.time, 1) * 1000));
    }
    for (const char* state : {"Dig", "Sleep"}) EXPECT_GT(moments[NameHash(state).value].size(), 1u) << state;
}

TEST_F(WorkerLooks, BitesHitTheObstacle) {
    game.addObstacle({3, 4}, 20);
    WorkerInstanceBase& worker = game.addWorker({3, 3});
    std::vector<GridVector> hits;
    on([&hits](const ObstacleOnHitEvent& hit) { hits.push_back(hit.ObstaclePosId); });
    game.pass(3);
    ASSERT_GE(hits.size(), 2u);
    EXPECT_EQ(hits[0], (GridVector{3, 4}));
    worker.ResetTarget();
    // Hits in the first 0.3 seconds after the reset are tolerated and then cleared. Only the two
    // seconds after that must pass without a hit.
    game.pass(0.3);
    hits.clear();
    game.pass(2);
    EXPECT_TRUE(hits.empty());
}
