// Tests a full base with gold on the ground: the player must be able to read and touch everything that floats above it.
#include <gtest/gtest.h>

#include "engine/canvas/control.h"
#include "engine/canvas/label.h"
#include "engine/canvas/rectangle.h"
#include "engine/canvas/screen.h"
#include "engine/canvas/touch.h"
#include "engine/world/world_view.h"
#include "events/battlepass/pass_player.h"
#include "events/race_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/PickupMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/gates/GateFactory.h"
#include "level/pickups/LevelCurrencyFactory.h"
#include "level/ui/floating_views.h"
#include "level/ui/views/WsIncomeGeneratorUI.h"
#include "level/workers/WorkerFactory.h"
#include "level/workers/WorkerModelBase.h"
#include "localisation/LocManager.h"
#include "presentation/camera/CameraController.h"

namespace {
constexpr Vec2 windows[] = {{540, 960}, {468, 1040}};

Rect onScreen(const SceneObject& element) {
    const Rectangle& shape = *element.rectangle();
    const Vec2 from = shape.toScreen(shape.rect().corner(0)), to = shape.toScreen(shape.rect().corner(2));
    return {from.x, from.y, to.x - from.x, to.y - from.y};
}

bool overlap(const Rect& a, const Rect& b) {
    return a.x < b.right() && b.x < a.right() && a.y < b.top() && b.y < a.top();
}

// Returns the screen area of a worker's face while the worker looks at the player.
Rect faceOf(const WorkerInstanceBase& worker, const WorldView& camera) {
    const Vec3 feet = worker.Pos().ToVec3XZ();
    const Vec2 chin = camera.toScreen(feet + Vec3{-0.25f, 0.45f, 0}),
               brow = camera.toScreen(feet + Vec3{0.25f, 0.9f, 0});
    return {chin.x, chin.y, brow.x - chin.x, brow.y - chin.y};
}

// Returns the names of the panel's buttons that are covered, and what covers them.
std::string coveredButtons(SceneObject& panel) {
    std::string covered;
    for (const Control* button : panel.allBelow<Control>()) {
        if (!button->object().activeInHierarchy()) continue;
        const SceneObject* touched = touchedAt(onScreen(button->object()).center());
        if (!touched || touched->getAbove<WsIncomeGeneratorUI>() != panel.get<WsIncomeGeneratorUI>())
            covered += format(" {} by {}", button->object().name, touched ? touched->path() : "nothing");
    }
    return covered;
}

void lookAtPanels(Driver& game) {
    const Rect hire = onScreen(game.find(TollmarkPanelIds::HUD, "Main/Hire"));
    const auto& buildings = game.service<IncomeGeneratorFactory>();
    for (int i = 0; i < buildings.TotalIncomeGenerators(); ++i) {
        if (!buildings[i].IsGeneratingIncome()) continue;
        SceneObject& panel = viewOver(buildings[i], "Panel");
        if (panel.position().y < hire.top()) continue;  // the panel is level with the hiring tray or below it
        SCOPED_TRACE(format("{} wide, building {}", Screen::current().size().x, i));
        const Rect tray = onScreen(*panel.child("Tray"));
        EXPECT_EQ(coveredButtons(panel), "");
        EXPECT_FALSE(overlap(tray, hire));
        EXPECT_GE(tray.x, 0);
        EXPECT_LE(tray.right(), Screen::current().size().x);
    }
}

void lookAtPanelsBehindAllGates(Driver& game) {
    game.backToLevel();
    for (int gates = 0;; ++gates) {
        SCOPED_TRACE(format("{} gates", gates));
        for (const Vec2 window : windows) {
            Screen::current().resize(window);
            game.wait(0.1);
            lookAtPanels(game);
        }
        Screen::current().resize(windows[0]);
        game.wait(0.1);
        game.picture(format("panels_{}_{}", game.level(), gates));
        if (game.service<GateFactory>().NextGate()->IsFinalGate()) return;
        openNextGate(game);
        game.backToLevel();
        game.wait(3);
        game.backToLevel();
    }
}
}  // namespace

TEST(FullBase, NumbersHideNoFaceAndAreTakenWithTheirGold) {
    Driver game({.content = oneLevel(R"("#EEEEE#", "#EEEEE#", "ooooooo", ".......", ".......", ".......", ".......",
        ".......", ".......")")});
    auto& workers = game.service<WorkerFactory>();
    const auto& gold = game.service<LevelCurrencyFactory>();
    for (int x = 0; x < 7; ++x) {
        for (const int row : {0, 1, 3})
            workers.CreateNewWorkerInstance(8 + x + row, RewardBoxTypes::None, {x, row}, -1, true);
        for (const int row : {2, 4})
            publish(SpawnLevelCurrencyEvent{CurrencyTypes::Gold, 23450 + 1000.0 * x, {x, row}});
    }
    game.wait(2);
    game.picture("crowd");
    const WorldView& camera = *game.service<CameraController>().WorldCamera;
    for (const Vec2 window : windows) {
        SCOPED_TRACE(window.x);
        Screen::current().resize(window);
        game.frame();
        std::vector<Rect> numbers;
        for (const auto& pile : gold.Instances())
            numbers.push_back(onScreen(viewOver(pile->Model->object(), "Amount")));
        for (int i = 0; i < workers.TotalActiveWorkers(); ++i)
            numbers.push_back(onScreen(*viewOver(workers[i].Model()->object(), "Badge").child("Badge")));
        for (size_t i = 0; i < numbers.size(); ++i) {
            for (int worker = 0; worker < workers.TotalActiveWorkers(); ++worker)
                EXPECT_FALSE(overlap(numbers[i], faceOf(workers[worker], camera))) << i << " on " << worker;
        }
    }
    while (gold.TotalLevelCurrenciesCount() > 0) {
        const int left = gold.TotalLevelCurrenciesCount();
        const Rect number = onScreen(viewOver(gold.Instances()[0]->Model->object(), "Amount"));
        game.tapScreen(number.center() + Vec2{number.width * 0.4f * float(left % 3 - 1), 0});
        game.wait(0.2);
        ASSERT_EQ(gold.TotalLevelCurrenciesCount(), left - 1);
    }
}

TEST(FullBase, GoldIsWrittenInTheLanguageThatWasJustChosen) {
    Driver game;
    publish(SpawnLevelCurrencyEvent{CurrencyTypes::Gold, 1250, {3, 1}});
    game.wait(1);
    SceneObject& view = viewOver(game.service<LevelCurrencyFactory>().Instances()[0]->Model->object(), "Amount");
    EXPECT_EQ(view.getBelow<Label>()->text(), "1.25K");
    LocManager::SetLanguage(LocLanguages::German);
    EXPECT_EQ(view.getBelow<Label>()->text(), "1,25K");
}

TEST(FullBase, EachBuildingThatIsSeenHasAllItsButtonsWhereverTheCameraRests) {
    for (const int level : {1, 2, 3, 4, 5, 16}) {
        SCOPED_TRACE(format("level {}", level));
        Driver game({.level = level});
        lookAtPanelsBehindAllGates(game);
    }
    SCOPED_TRACE("with a golden dare diri beside the hiring tray");
    Driver game(PassPlayer{.isPremium = true});
    lookAtPanelsBehindAllGates(game);
}
