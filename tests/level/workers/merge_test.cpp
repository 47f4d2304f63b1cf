/*
 * Merges workers by drags, direct calls and the automatic merge, and checks who survives, what is
 * published and saved, and who moves up from the store. The fixture loads a game and collects the
 * merge and save messages. Its destructor requires an empty log, so a test also fails when
 * anything is logged.
 */
#include <gtest/gtest.h>

#include "core/save/SaveMessages.h"
#include "level/api/GateMessages.h"
#include "level/api/LevelMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/workers/workers_game.h"

struct Merging : testing::Test, LivingObject {
    Merging() {
        game.addObstacle({0, 9});
        game.load();
        on([this](const WorkersMergedEvent& merge) { merges.push_back(merge); });
        on([this](const SaveGameEvent& save) { saves.push_back(save.Source); });
    }
    ~Merging() override {
        // Members are destroyed before the base LivingObject, so end() is called while merges and
        // saves still exist.
        end();
        EXPECT_EQ(log.text(), "");
    }

    TemporaryFolder data;
    WorkersGame game{data};
    LogRecorder log;
    std::vector<WorkersMergedEvent> merges;
    std::vector<std::string> saves;
};

TEST_F(Merging, MakesOneOfTheNextLevel) {
    WorkerInstanceBase &dropped = game.addWorker({1, 1}, 3), &other = game.addWorker({4, 1}, 3);
    // Copies the ids, as the references may no longer be valid once a merge or a restart has
    // removed the workers.
    const int droppedId = dropped.Id(), otherId = other.Id();
    // Drops what was saved up to here, so that the list below holds the save of the merge alone.
    saves.clear();
    game.drag(dropped, {{4, 1}});
    ASSERT_EQ(merges.size(), 1u);
    EXPECT_EQ(merges[0].absorbedWorkerId, droppedId);
    EXPECT_EQ(merges[0].upgradedWorkerId, otherId);
    EXPECT_EQ(merges[0].upgradedWorkerLevelIndex, 4);
    EXPECT_EQ(saves, std::vector<std::string>{"TryMergeWorkers"});

    for (const char* when : {"now", "after a restart"}) {
        SCOPED_TRACE(when);
        ASSERT_EQ(game.factory->TotalActiveWorkers(), 1);
        const WorkerInstanceBase& merged = (*game.factory)[0];
        EXPECT_EQ(merged.Id(), otherId);
        EXPECT_EQ(merged.LevelIndex(), 4);
        EXPECT_EQ(merged.Pos(), (GridVector{4, 1}));
        EXPECT_EQ(merged.ModelWorldPosition(), (Vec3{4, 0, 1}));
        // Reloads at the end of the first round, so the second checks the same facts as read from
        // the save.
        game.load();
    }
}

TEST_F(Merging, KnowsWhoMustNot) {
    const int a = game.addWorker({0, 0}, 2).Id(), b = game.addWorker({1, 0}, 2).Id(),
              c = game.addWorker({2, 0}, 3).Id();
    const auto merge = [&](int first, int second) {
        return game.merging->TryMergeWorkers(first, WorkerTypes::Normal, second, WorkerTypes::Normal);
    };
    EXPECT_FALSE(merge(a, a));
    EXPECT_FALSE(merge(a, c));
    EXPECT_FALSE(merge(a, 99));
    game.factory->TryGetWorkerWithId(a)->AddStatus(MovableMarkerStatus::LockMerging);
    EXPECT_FALSE(merge(a, b));
    EXPECT_FALSE(merge(b, a));
    game.factory->TryGetWorkerWithId(a)->RemoveStatus(MovableMarkerStatus::LockMerging);
    EXPECT_EQ(game.factory->TotalActiveWorkers(), 3);

    // Raises a and b from 2 to HighestNewLevel, so their merge makes b HighestNewLevel + 1. The
    // same step takes c from 3 to that level, where two equals no longer merge.
    const int more = WorkerInstanceBase::HighestNewLevel - 2;
    for (const int id : {a, b}) game.factory->TryGetWorkerWithId(id)->AdjustLevel(more);
    EXPECT_TRUE(merge(a, b));
    game.factory->TryGetWorkerWithId(c)->AdjustLevel(more);
    EXPECT_FALSE(merge(b, c)) << "both have the highest level";
}

TEST_F(Merging, MakesRoomForThoseWhoWaitAsAGateDoes) {
    publish(LevelLoadedEvent());
    // Takes up all ten places with the pairs 0, 0, 1, 1 up to 4, 4, from (0, 1) to (2, 2), so the
    // two workers that follow have to wait.
    for (int i = 0; i < 10; ++i) game.addWorker({i % 7, 1 + i / 7}, i / 2);
    for (const int level : {6, 7}) publish(GiveFreeWorkerEvent{.Level = level, .SpawnPos = {6, 4}});
    ASSERT_EQ(game.workforce->StoredWorkerDataList.size(), 2u);
    EXPECT_EQ(game.factory->TotalActiveWorkers(), 10);
    game.drag((*game.factory)[0], {{1, 1}});
    game.pass(0.1);
    EXPECT_EQ(game.workforce->StoredWorkerDataList.size(), 1u);
    ASSERT_EQ(game.factory->TotalActiveWorkers(), 10);
    // Who has waited longest comes first: 6 now, 7 after the next merge.
    EXPECT_EQ((*game.factory)[9].LevelIndex(), 6);

    // The king (Vize Dozid) merges workers without a drag. This must make room, too.
    const int third = game.at({2, 1})->Id(), fourth = game.at({3, 1})->Id();
    ASSERT_TRUE(game.merging->TryMergeWorkers(third, WorkerTypes::Normal, fourth, WorkerTypes::Normal));
    game.pass(0.1);
    EXPECT_TRUE(game.workforce->StoredWorkerDataList.empty());
    EXPECT_EQ((*game.factory)[9].LevelIndex(), 7);

    publish(GiveFreeWorkerEvent{.Level = 8, .SpawnPos = {6, 4}});
    game.pass(0.1);
    EXPECT_EQ(game.factory->TotalActiveWorkers(), 10);
    publish(GateOpenedEvent());  // raises the limit by one
    game.pass(0.1);
    ASSERT_EQ(game.factory->TotalActiveWorkers(), 11);
    EXPECT_EQ((*game.factory)[10].LevelIndex(), 8);

    // Before this, the levels are 1, 2, 2, 2, 3, 3, 4, 4, 6, 7 and 8. Merging in a chain leaves
    // one of each from 1 to 8.
    game.controller->AutoMergeWorkers();
    for (int level = 0; level < 10; ++level) EXPECT_LE(game.factory->GetTotalActiveWorkersAtIndex(level), 1);
}
