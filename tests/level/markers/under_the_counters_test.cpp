// Workers and bombs can be dropped on objects that are partly hidden by the currency bar, but must not end up behind
// it.
#include <gtest/gtest.h>

#include "engine/canvas/rectangle.h"
#include "engine/canvas/screen.h"
#include "engine/canvas/touch.h"
#include "engine/input/pointer.h"
#include "engine/world/world_view.h"
#include "hud/api/HudPanelIds.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/markers/CrewVisibilityKeeper.h"
#include "level/workers/WorkerFactory.h"
#include "presentation/camera/CameraController.h"
#include "presentation/input/InputService.h"
#include "support/driver.h"

namespace {
// A level, scrolled so that the currency bar covers half of the row `Top`.
struct TopRowGame : Driver {
    static constexpr int Top = 17;
    static constexpr GridVector Start{3, 7};

    explicit TopRowGame(int sweets) : Driver(Player{.content = oneLevel(rows(sweets))}) {
        const Rectangle& gold = *find(TollmarkPanelIds::HUD, "CurrencyBar/Gold").rectangle();
        const float edge = gold.toScreen(gold.rect().corner(0)).y;
        lookAt({3, 0, 6});
        Pointer::current().move(Screen::current().size() * 0.5f);
        while (at({3, Top}, 0.45f).y > edge + 8) {
            Pointer::current().turnWheel(0.02f);
            frame();
            InputService::StopRolling();
        }
    }
    static std::string rows(int sweets) {
        std::string all = R"("#EEEEE#", "#EEEEE#")";
        for (int z = 35; z >= 0; --z) all += z == sweets ? R"(, "ooooooo 0")" : R"(, ".......")";
        return all;
    }
    Vec2 at(GridVector cell, float height) {
        return service<CameraController>().WorldCamera->toScreen(cell.ToVec3XZ() + Vec3{0, height, 0});
    }
    void carryToTheSeenPart(GridVector to) {
        picture("half behind the counters");
        const Vec2 finger = at(to, 0.05f);
        ASSERT_FALSE(touchedAt(finger)) << "the finger is on the level";
        ASSERT_FALSE(service<CrewVisibilityKeeper>().IsInSight(to));
        swipe(at(Start, 0.4f), finger, 6);
        wait(2);
    }
};
}  // namespace

TEST(UnderTheCurrencyBar, ABombGoesOffOnTheSweetThatIsSeen) {
    TopRowGame game(TopRowGame::Top);
    game.service<DareDirisFactory>().CreateDareDiriInstance(3, RewardBoxTypes::None, game.Start, {});
    game.carryToTheSeenPart({3, game.Top});
    EXPECT_EQ(game.service<DareDirisFactory>().TotalActiveBombs(), 0);
}

TEST(UnderTheCurrencyBar, AWorkerMergesWithTheEqualWhoIsSeen) {
    TopRowGame game(30);
    auto& crew = game.service<WorkerFactory>();
    for (const GridVector cell : {GridVector{1, game.Top}, game.Start})
        crew.CreateNewWorkerInstance(3, RewardBoxTypes::None, cell, -1, true);
    game.carryToTheSeenPart({1, game.Top});
    EXPECT_EQ(crew.TotalActiveWorkers(), 1);
}

// The finger is on the cap of the worker in front. On screen, the cap overlaps the cell of the worker behind.
TEST(UnderTheCurrencyBar, OfTwoEqualsTheOneInSightIsMeant) {
    TopRowGame game(30);
    auto& crew = game.service<WorkerFactory>();
    const GridVector seen{1, game.Top - 1};
    for (const GridVector cell : {seen, GridVector{1, game.Top}, game.Start})
        crew.CreateNewWorkerInstance(3, RewardBoxTypes::None, cell, -1, true);
    game.swipe(game.at(game.Start, 0.4f), game.at(seen, 0.9f), 6);
    game.wait(2);
    ASSERT_EQ(crew.TotalActiveWorkers(), 2);
    for (int i = 0; i < 2; ++i) EXPECT_EQ(crew[i].LevelIndex(), crew[i].Pos() == seen ? 4 : 3);
}

// A worker dropped on the gold counter must not land on a free cell behind it, and a worker dropped outside the window
// must not merge with another one there. The player would see neither.
TEST(UnderTheCurrencyBar, AWorkerWhoIsDroppedOnItOrBeyondTheWindowIsSeenAfterwards) {
    TopRowGame game(30);
    auto& crew = game.service<WorkerFactory>();
    const GridVector unseen{1, game.Top + 2};
    for (const GridVector cell : {game.Start, unseen})
        crew.CreateNewWorkerInstance(3, RewardBoxTypes::None, cell, -1, true);
    const Vec3 gold = game.find(TollmarkPanelIds::HUD, "CurrencyBar/Gold").position();
    for (const Vec2 finger : {Vec2{gold.x, gold.y}, game.at(unseen, 0.3f)}) {
        game.swipe(game.at(crew[0].Pos(), 0.5f), finger, 6);
        game.wait(1);
        ASSERT_EQ(crew.TotalActiveWorkers(), 2);
        EXPECT_LT(game.at(crew[0].Pos(), 1).y, Screen::current().size().y) << crew[0].Pos().ToString();
    }
}
