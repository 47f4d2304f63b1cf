// How long the finger waits for its answer, counted in frames.
#include <gtest/gtest.h>

#include "abilities/api/AbilityMessages.h"
#include "engine/canvas/rectangle.h"
#include "engine/input/pointer.h"
#include "engine/world/world_view.h"
#include "level/api/PickupMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/grid/LevelGridState.h"
#include "level/markers/MovableMarkerModelBase.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/pickups/LevelCurrencyFactory.h"
#include "level/ui/floating_views.h"
#include "level/workers/WorkerFactory.h"
#include "player/veteran.h"
#include "presentation/camera/CameraController.h"
#include "support/driver.h"

namespace {
struct Fingertip {
    Driver& game;

    int framesUntil(const std::function<bool()>& isAnswered) {
        for (int frames = 1; frames < 100; ++frames) {
            game.frame();
            if (isAnswered()) return frames;
        }
        return 100;
    }
    Vec2 over(GridVector cell) {
        return game.service<CameraController>().WorldCamera->toScreen(cell.ToVec3XZ() + Vec3{0, 0.3f, 0});
    }

    // Takes a worker up and puts him back, and taps a button in the next frame.
    void dragAndUpgrade() {
        auto& workers = game.service<WorkerFactory>();
        WorkerInstanceBase& worker = workers[turn % workers.TotalActiveWorkers()];
        const Vec2 start = over(worker.Pos());
        Pointer::current().press(start);
        game.frame();
        if (!worker.Model()->IsTouched()) return Pointer::current().release();  // somebody stands before him
        Pointer::current().move(start + Vec2{60, 0});
        answers.push_back(framesUntil([&] { return worker.Model()->IsDragging(); }));
        Pointer::current().move(start);
        game.frame();
        Pointer::current().release();
        game.frame();
        const IncomeGeneratorInstance& building = game.service<IncomeGeneratorFactory>()[0];
        const int level = building.LevelIndex();
        game.grant(CurrencyTypes::Gold, building.Upgrades.GetCostForMilestoneUpgrade());
        const Rectangle& button = *viewOver(building, "Panel").child("Tray/Upgrade")->rectangle();
        Pointer::current().press(button.toScreen(button.rect().center()));
        game.frame();
        Pointer::current().release();
        answers.push_back(framesUntil([&] { return building.LevelIndex() > level; }));
    }
    void pickUp() {
        const auto cell = game.service<LevelGridState>().TryGetAvailableSpawnLocation({}, true);
        if (!cell) return;
        publish(SpawnLevelCurrencyEvent{CurrencyTypes::Gold, 5, *cell});
        game.frame();
        Pointer::current().press(over(*cell));
        answers.push_back(framesUntil([&] { return !game.service<LevelCurrencyFactory>().At(*cell); }));
        Pointer::current().release();
        game.frame();
    }

    int turn = 0;
    std::vector<int> answers = {};
};
}  // namespace

TEST(TheFinger, IsAnsweredWithinTwoFramesWhileAFullCrewDigsAndAbilitiesFire) {
    for (const int level : {10, 25}) {
        SCOPED_TRACE(level);
        Driver game(veteran(level));
        wakeEverything(game);
        game.frameSeconds = 1.0 / 60;
        const auto& abilities = game.record<AbilityTriggeredEvent>();
        Fingertip finger{game};
        for (; finger.turn < 120; ++finger.turn) {
            const auto& obstacles = game.service<ObstacleFactory>();
            for (const ObstacleInstance* each : obstacles.RemainingObstaclesByList()) {
                if (!each->IsBeingAttacked() || each->IsAStructure()) continue;
                game.service<ObstacleFactory>().DestroyObstacle(each->IdPos());
                break;
            }
            if (!game.whatIsHeld().empty()) game.backToLevel();  // a Wumble has its moment
            finger.turn % 2 ? finger.pickUp() : finger.dragAndUpgrade();
        }
        EXPECT_GT(abilities.size(), 10u);
        EXPECT_GT(finger.answers.size(), 50u);
        EXPECT_LE(std::ranges::max(finger.answers), 2);
    }
}
