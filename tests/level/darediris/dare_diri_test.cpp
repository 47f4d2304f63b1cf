#include <gtest/gtest.h>

#include <algorithm>

#include "analytics/reported.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "core/time/ITimeService.h"
#include "core/unlocks/SystemsUpdatedEvent.h"
#include "core/unlocks/unlock_level.h"
#include "engine/canvas/image.h"
#include "engine/input/pointer.h"
#include "engine/world/model_view.h"
#include "engine/world/world_view.h"
#include "hud/api/HudMessages.h"
#include "level/api/BoxMessages.h"
#include "level/api/DareDiriMessages.h"
#include "level/api/PickupMessages.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/derizurodorus/DerizurodoruService.h"
#include "level/markers/MovableMarkerModelBase.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleModel.h"
#include "level/ui/floating_views.h"
#include "level/workers/WorkerFactory.h"
#include "presentation/camera/CameraController.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/cards/CardSettings.h"
#include "support/driver.h"

namespace {
using enum DareDiriVariationTypes;

// A soft obstacle, a hard one that is part of a wall, and one behind that wall.
constexpr GridVector Soft{1, 4}, Hard{3, 5}, Hidden{3, 7};
struct BombGame : Driver {
    BombGame()
        : Driver({.content = oneLevel(R"("#EEEEE#", "#EEEEE#", "..#o#..", "#######", "##ooo## 14", ".o..... 0",
                                         ".......", ".......", ".......", ".......")")}) {}
    DareDirisFactory& bombs() { return service<DareDirisFactory>(); }
    ObstacleInstance& obstacle(GridVector cell) {
        return *service<ObstacleFactory>().TryGetAtPositionIncludingDestroyedObstacles(cell);
    }
    DareDiriInstance& add(GridVector cell, int level = 0, DareDiriVariationTypes variation = Default) {
        bombs().CreateDareDiriInstance(level, RewardBoxTypes::None, cell, variation);
        wait(0.6);
        return *bombs().TryGetDareDiriAtPosition(cell);
    }
    size_t records() {
        return account().MainCampaignData->CurrentLevelState->DareDirisMapData->DareDiriDataList.size();
    }
    Vec2 onScreen(GridVector cell, float height) {
        return service<CameraController>().WorldCamera->toScreen(cell.ToVec3XZ() + Vec3{0, height, 0});
    }
    void carry(GridVector from, GridVector to) {
        Pointer::current().press(onScreen(from, 0.5f));
        frame();
        Pointer::current().move(onScreen(to, 0.2f));
        wait(0.6);
    }
    void letGo() {
        Pointer::current().release();
        frame();
    }
    void move(GridVector from, GridVector to) {
        carry(from, to);
        letGo();
    }
};
}  // namespace

TEST(DareDiris, ComeOutOfBoxesMergeAndBlowUpAnObstacle) {
    BombGame game;
    publish(GiveDareDiriEvent{.Level = 0, .BoxType = RewardBoxTypes::NormalBox, .SpawnPos = {2, 2}});
    publish(GiveDareDiriEvent{.Level = 0, .SpawnPos = {4, 2}});
    publish(GiveDareDiriEvent{.Level = -1, .SpawnPos = {5, 2}});
    publish(SaveGameEvent{.ForceSave = true});
    game.restart();
    ASSERT_EQ(game.bombs().TotalActiveBombs(), 1);
    game.wait(1);
    game.tap({2, 2});
    game.wait(1);
    ASSERT_EQ(game.bombs().TotalActiveBombs(), 2);

    game.carry({2, 2}, {3, 3});
    game.picture("dare_diri_held");
    game.letGo();
    game.wait(0.5);
    game.move({3, 3}, {4, 2});
    game.wait(0.3);
    game.picture("dare_diri_merged");
    game.kill();
    game.start();
    ASSERT_EQ(game.records(), 1u);
    ASSERT_EQ(game.bombs()[0].LevelIndex(), 1);
    ASSERT_EQ(game.bombs()[0].Pos(), (GridVector{4, 2}));

    const auto& pickups = game.record<SpawnLevelCurrencyEvent>();
    game.carry({4, 2}, Soft);
    game.picture("dare_diri_aiming");
    const SceneObject& bar = *viewOver(game.bombs()[0].Model()->object(), "TargetHealth").child("Health/Bar/Fill");
    EXPECT_EQ(bar.get<Image>()->amount(), 0) << "nothing would be left";
    game.letGo();
    game.wait(0.6);
    game.picture("dare_diri_swelling");
    EXPECT_FALSE(game.obstacle(Soft).HasNoHealthRemaining());
    game.wait(0.4);
    game.picture("dare_diri_burst");
    game.wait(2);
    EXPECT_EQ(pickups.size(), 1u);
    const auto isOfABomb = [](const Reported& event) { return event["workerParameters"]["dareDiri"].isObject(); };
    EXPECT_EQ(std::ranges::count_if(reported(game, "nodeEvent"), isOfABomb), 1);
    game.kill();
    game.start();
    EXPECT_EQ(game.service<ObstacleFactory>().DestroyedIds(), std::vector{Soft});
    EXPECT_EQ(game.records(), 0u);
}

TEST(DareDiris, DoMoreDamageWithTheirCard) {
    BombGame game;
    const double usual = game.add({3, 3}).ExplosiveDamage();
    Asset<CardData>("GameData/rewards/cards/BigBombCard")->StatValueDefinition = {{3}};
    publish(GrantCardsEvent{.AllCardsToGrant = {{"BigBombCard", 1}}});
    EXPECT_DOUBLE_EQ(game.bombs()[0].ExplosiveDamage(), 3 * usual);
}

TEST(DareDiris, AKillDuringTheExplosionLeavesTheBombOrItsDamage) {
    int spent = 0;
    for (const int frames : {0, 8, 15, 16, 17, 18, 19, 30}) {
        BombGame game;
        const double damage = game.add({3, 3}).ExplosiveDamage(), whole = game.obstacle(Hard).MaxHealth;
        ASSERT_EQ(damage, game.service<WorkerFactory>().GetWorkerDirectDPSAtLevel(0) * 300);
        ASSERT_LT(damage, whole);
        game.move({3, 3}, Hard);
        for (int i = 0; i < frames; ++i) game.frame();
        publish(SaveGameEvent{.ForceSave = true});
        game.wait(0.1);
        game.kill();
        game.start();
        const bool isSpent = game.bombs().TotalActiveBombs() == 0;
        EXPECT_DOUBLE_EQ(game.obstacle(Hard).HealthLeft(), isSpent ? whole - damage : whole) << frames;
        spent += isSpent;
    }
    EXPECT_GT(spent, 1);
    EXPECT_LT(spent, 7);
}

TEST(DareDiris, WithItsFuseLitOneNeitherMergesNorTakesItsSuccessorAlong) {
    BombGame game;
    game.add({3, 3});
    game.add({4, 3});
    game.move({3, 3}, Hard);
    game.move({4, 3}, {3, 3});
    ASSERT_EQ(game.bombs().TotalActiveBombs(), 1);
    EXPECT_EQ(game.bombs()[0].LevelIndex(), 0);
    game.waitUntil("the burst", [&] { return game.records() == 1; });
    EXPECT_EQ(game.add({5, 2}).Id(), 0);  // reuses the ID of the bomb that is still exploding
    game.wait(2);
    EXPECT_EQ(game.bombs().TotalActiveBombs(), 2);
    EXPECT_EQ(game.records(), 2u);
}

// An obstacle with a blossom takes no damage, so the bomb would be wasted.
TEST(DareDiris, NoBlossomGrowsWhereOneIsAboutToBurst) {
    BombGame game;
    const auto& blossoms = game.service<DerizurodoruService>();
    game.add({3, 3});
    ASSERT_TRUE(blossoms.IsPositionValidSpawn(Hard));
    game.move({3, 3}, Hard);
    ASSERT_EQ(game.bombs().TotalActiveBombs(), 0);
    EXPECT_FALSE(blossoms.IsPositionValidSpawn(Hard));
    EXPECT_TRUE(blossoms.IsPositionValidSpawn(Soft));
    game.waitUntil("the burst", [&] { return game.records() == 0; });
    EXPECT_LT(game.obstacle(Hard).HealthLeft(), game.obstacle(Hard).MaxHealth);
    EXPECT_TRUE(blossoms.IsPositionValidSpawn(Hard));
}

TEST(DareDiris, AimOnlyAtWhatTheyCanReach) {
    BombGame game;
    const auto& aimed = game.record<DareDiriHoveringOverApplicableTargetEvent>();
    const auto& left = game.record<DareDiriStopHoveringOverApplicableTargetEvent>();
    const auto& told = game.record<TriggerGenericFlyoutEvent>();
    game.add({3, 3});
    game.tap({3, 3});
    EXPECT_TRUE(told.empty()) << "a bomb looks for no work";
    game.carry({3, 3}, Hard);
    game.picture("dare_diri_too_weak");
    ASSERT_EQ(aimed.size(), 1u);
    EXPECT_EQ(aimed[0].ObstaclePos, Hard);
    Pointer::current().move(game.onScreen(Hard, 1.1f));
    game.wait(0.3);
    EXPECT_TRUE(left.empty()) << "the finger is on its top, over the ground behind it";
    Pointer::current().move(game.onScreen(Hidden, 0.2f));
    game.wait(0.3);
    EXPECT_EQ(left.size(), 1u);
    game.letGo();
    game.wait(2);
    ASSERT_EQ(game.bombs().TotalActiveBombs(), 1);
    EXPECT_NE(game.bombs()[0].Pos(), Hidden);
    ASSERT_EQ(told.size(), 1u);
    EXPECT_EQ(told[0].Loc, LocID("Drop_OutOfReach"));
    EXPECT_EQ(game.obstacle(Hidden).HealthLeft(), game.obstacle(Hidden).MaxHealth);

    ObstacleInstance& spared = game.obstacle(Hard);
    spared.ForceApplyDamage(spared.MaxHealth / 2);
    EXPECT_GT(spared.Model()->object().getBelow<ModelView>()->shape("worn"), 0) << "it no longer shows its health";

    game.carry(game.bombs()[0].Pos(), Hard);
    ASSERT_EQ(aimed.size(), 2u);
    game.service<ObstacleFactory>().DestroyObstacle(Hard);
    game.wait(0.5);
    EXPECT_EQ(left.size(), 2u) << "its target has gone";
    game.letGo();
}

// On screen, the top of a bomb or an obstacle overlaps the cell behind it.
TEST(DareDiris, GoOffOrMergeWhereTheyAreSeenToAim) {
    constexpr GridVector equal = Hard - GridVector{0, 1};
    const struct {
        const char* finger;
        GridVector cell;
        float height;
        bool merges;
    } drops[] = {{"on the top of its equal", equal, 1, true},
                 {"on the sweet, right above its equal", equal, 1.3f, false},
                 {"on the top of the sweet", Hard, 1.1f, false}};
    for (const auto& drop : drops) {
        SCOPED_TRACE(drop.finger);
        BombGame game;
        game.add({3, 3});
        game.add(equal);
        game.carry({3, 3}, Hard);
        Pointer::current().move(game.onScreen(drop.cell, drop.height));
        game.wait(0.3);
        game.letGo();
        ASSERT_EQ(game.bombs().TotalActiveBombs(), 1);
        EXPECT_EQ(game.bombs()[0].LevelIndex(), int(drop.merges));
    }
}

TEST(DareDiris, EqualsStandOutWhileOneIsHeld) {
    BombGame game;
    game.add({2, 2});
    const ModelView& equal = *game.add({4, 2}).Model()->object().child("Art")->getBelow<ModelView>();
    const ModelView& higher = *game.add({5, 2}, 1).Model()->object().child("Art")->getBelow<ModelView>();
    const float usual = equal.outline();
    game.carry({2, 2}, {2, 3});
    EXPECT_GT(equal.outline(), usual);
    EXPECT_EQ(higher.outline(), usual);
    game.letGo();
    EXPECT_EQ(equal.outline(), usual);
}

TEST(DareDiris, WhenTwoMeet) {
    const struct {
        const char* name;
        DareDiriVariationTypes dragged, standing;
        int draggedLevel, standingLevel;
        std::optional<int> survivor;  // ID of the merged bomb, if they merge; the dragged one has ID 0
        bool isLocked = false;
    } cases[] = {{"two alike", Default, Default, 2, 2, 0},
                 {"onto one of the pass", Default, BattlePass, 2, 2, 1},
                 {"one of the pass", BattlePass, Default, 2, 2, 0},
                 {"other levels", Default, Default, 2, 3, {}},
                 {"locked", Default, Default, 2, 2, {}, true}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        BombGame game;
        game.add({2, 2}, each.draggedLevel, each.dragged);
        DareDiriInstance& standing = game.add({3, 2}, each.standingLevel, each.standing);
        const int64_t later = standing.StateData().TimeOfSpawnTicks;
        if (each.isLocked) standing.AddStatus(MovableMarkerStatus::LockMerging);
        const auto& reports = game.record<MergeDareDirisAnalyticEvent>();
        game.move({2, 2}, {3, 2});
        game.wait(0.5);
        EXPECT_EQ(reports.size(), each.draggedLevel == each.standingLevel ? 1u : 0u);
        const DareDiriInstance* there = game.bombs().TryGetDareDiriAtPosition({3, 2});
        ASSERT_TRUE(there);
        EXPECT_EQ(there->Id(), each.survivor.value_or(0));
        EXPECT_EQ(there->LevelIndex(), each.survivor ? 3 : 2);
        EXPECT_EQ(game.records(), each.survivor ? 1u : 2u);
        if (each.survivor)
            EXPECT_EQ(there->StateData().TimeOfSpawnTicks, later);
        else
            EXPECT_NE(standing.Pos(), there->Pos());
    }
}

TEST(DareDiris, ComeOnlyWithinTheirLimits) {
    const struct {
        const char* name;
        bool isUnlocked;
        int live, boxed, levelsAhead, minutesAgo;
        bool comes;
    } cases[] = {{"locked", false, 0, 0, 0, 1, false},
                 {"three", true, 3, 0, 1, 1, true},
                 {"four on the grid", true, 4, 0, 0, 500, false},
                 {"too far ahead", true, 1, 0, 2, 500, false},
                 {"ahead, but boxed", true, 0, 1, 2, 500, true},
                 {"four lately", true, 3, 1, 0, 179, false},
                 {"four long ago", true, 3, 1, 0, 180, true}};
    for (const auto& each : cases) {
        Driver game({.level = levelWith(SystemUnlockingTypes::DareDiris) - 1});
        if (each.isUnlocked) publish(UnlockSystemEvent{SystemUnlockingTypes::DareDiris});
        auto& bombs = game.service<DareDirisFactory>();
        const int level = game.service<WorkerFactory>().GetHighestActiveWorkerLevelIndex() + each.levelsAhead;
        for (int i = 0; i < each.live + each.boxed; ++i) {
            bombs.CreateDareDiriInstance(level, i < each.live ? RewardBoxTypes::None : RewardBoxTypes::NormalBox,
                                         {1 + i, 1}, Default);
        }
        for (const auto& record :
             game.account().MainCampaignData->CurrentLevelState->DareDirisMapData->DareDiriDataList)
            record->TimeOfSpawnTicks -= TimeSpan::FromMinutes(each.minutesAgo).Ticks;
        EXPECT_EQ(bombs.CanSpawnDareDiri(), each.comes) << each.name;
    }
}

TEST(DareDiris, ABoxedOneFollowsOnlyItsOwnBox) {
    BombGame game;
    game.bombs().SpawnNewDareDiri({2, 2}, BattlePass);
    publish(OnBoxMovedEvent{0, {4, 3}, RewardTypes::DareDiri});
    publish(OnBoxMovedEvent{0, {5, 1}, RewardTypes::Worker});
    publish(ReleaseDareDiriEvent{0});
    EXPECT_TRUE(game.bombs().TryGetDareDiriAtPosition({4, 3}));
}
