// Tests how the game responds to touches, and how quickly. Response times are measured in frames.
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <set>

#include "abilities/api/AbilityMessages.h"
#include "account/api/AccountPanelIds.h"
#include "app/api/AppPanelIds.h"
#include "engine/canvas/group.h"
#include "engine/canvas/label.h"
#include "engine/canvas/rectangle.h"
#include "engine/canvas/screen.h"
#include "engine/canvas/touch.h"
#include "engine/input/pointer.h"
#include "engine/world/world_view.h"
#include "hud/api/HudPanelIds.h"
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
#include "presentation/input/InputService.h"
#include "rewards/api/RewardsPanelIds.h"
#include "shop/api/ShopPanelIds.h"
#include "support/driver.h"
#include "ui/panels/UIPanelService.h"

namespace {
struct Fingertip {
    Driver& game;

    void awaitAnswer(const std::function<bool()>& isAnswered) {
        // Give up if something interrupts the player, such as the animation of a Wumble.
        for (int frames = 1; game.whatIsHeld().empty(); ++frames) {
            game.frame();
            if (isAnswered() || frames == 100) return answers.push_back(frames);
        }
    }
    Vec2 over(GridVector cell) {
        return game.service<CameraController>().WorldCamera->toScreen(cell.ToVec3XZ() + Vec3{0, 0.3f, 0});
    }

    // Picks up a worker and puts it back, then taps a building's upgrade button. Measures both response times.
    void dragAndUpgrade() {
        auto& workers = game.service<WorkerFactory>();
        WorkerInstanceBase& worker = workers[turn % workers.TotalActiveWorkers()];
        const Vec2 start = over(worker.Pos());
        Pointer::current().press(start);
        game.frame();
        if (!worker.Model()->IsTouched()) return Pointer::current().release();  // another object is in the way
        Pointer::current().move(start + Vec2{60, 0});
        awaitAnswer([&] { return worker.Model()->IsDragging(); });
        Pointer::current().move(start);
        game.frame();
        Pointer::current().release();
        game.frame();
        const IncomeGeneratorInstance& building = game.service<IncomeGeneratorFactory>()[0];
        const int level = building.LevelIndex();
        game.grant(CurrencyTypes::Gold, building.Upgrader.GetCostForMilestoneUpgrade());
        const Rectangle& button = *viewOver(building, "Panel").child("Tray/Upgrade")->rectangle();
        const Vec2 aim = button.toScreen(button.rect().center());
        game.waitUntil("the level rests", [&] { return canMean(aim, button.object()); }, 0.5);
        Pointer::current().press(aim);
        game.frame();
        Pointer::current().release();
        awaitAnswer([&] { return building.LevelIndex() > level; });
    }
    void pickUp() {
        const auto cell = game.service<LevelGridState>().TryGetAvailableSpawnLocation({}, true);
        if (!cell || touchedAt(over(*cell))) return;  // no free cell, or the HUD covers it
        publish(SpawnLevelCurrencyEvent{CurrencyTypes::Gold, 5, *cell});
        game.frame();
        Pointer::current().press(over(*cell));
        awaitAnswer([&] { return !game.service<LevelCurrencyFactory>().At(*cell); });
        Pointer::current().release();
        game.frame();
    }

    int turn = 0;
    std::vector<int> answers = {};
};

// A snapshot of the visible UI: the text and position of each active element, by path. Positions inside the pressed
// button are left out.
using Looks = std::map<std::string, std::string>;

void lookAt(const SceneObject& object, const SceneObject* pressed, bool isPressed, Looks& looks) {
    if (!object.active()) return;
    isPressed |= &object == pressed;
    std::string& look = looks[object.path()];
    if (const auto* label = object.get<Label>()) look = label->text();
    if (!isPressed) look += format("{:.0f} {:.0f}", object.toWorld().at.x, object.toWorld().at.y);
    for (const SceneObject* child : object.children()) lookAt(*child, pressed, isPressed, looks);
}

class Sweep {
public:
    explicit Sweep(Driver& game) : _game(game) {}

    // Returns a button that looks enabled and has not been pressed yet, or null if there is none.
    SceneObject* next() {
        for (SceneObject* each : _game.pressables()) {
            if (looksUsable(*each) && pressed.insert(each->path()).second) return each;
        }
        return nullptr;
    }
    static bool looksUsable(const SceneObject& button) {
        float alpha = 1;
        for (const SceneObject* each = &button; each; each = each->parent()) {
            if (const auto* group = each->get<CanvasGroup>()) alpha *= group->shownAlpha();
        }
        return alpha > 0.5f;
    }
    int framesUntilAnswer(const SceneObject& button) {
        _restless.clear();
        _looks = looksWith(button);
        for (int i = 0; i < 10; ++i) {
            _game.frame();
            for (const std::string& each : whatChanges(button)) _restless.insert(each);
        }
        // The button may have been replaced by another one, for example because gold was earned.
        if (!button.activeInHierarchy()) return 0;
        const Rectangle& area = *button.rectangle();
        _game.tapScreen(area.toScreen(area.rect().center()));
        for (int frames = 1; frames < 20; ++frames) {
            for (const std::string& each : whatChanges(button)) {
                if (!_restless.contains(each)) return frames;
            }
            _game.frame();
        }
        return 20;
    }

    std::set<std::string> pressed;

private:
    static Looks looksWith(const SceneObject& button) {
        Looks looks;
        for (const SceneObject* root : sceneRoots()) {
            if (root->rectangle()) lookAt(*root, &button, false, looks);
        }
        return looks;
    }
    std::set<std::string> whatChanges(const SceneObject& button) {
        const Looks before = std::exchange(_looks, looksWith(button));
        std::vector<Looks::value_type> different;
        std::ranges::set_symmetric_difference(before, _looks, std::back_inserter(different));
        std::set<std::string> changed;
        for (const auto& [path, look] : different) changed.insert(path);
        return changed;
    }

    Driver& _game;
    Looks _looks;
    std::set<std::string> _restless;  // paths of elements that change even without a touch
};
}  // namespace

// Every button that looks enabled must respond to a tap. So buttons that do not work yet at the start of a level must
// look disabled.
TEST(TheFinger, IsAnsweredByWhateverLooksAsIfItCouldBePressed) {
    for (const int level : {1, 5, 12, 22, 25, 30}) {
        SCOPED_TRACE(level);
        Player player = veteran(level);
        player.startsByHand = true;
        Driver game(player);
        game.frameSeconds = 1.0 / 60;
        game.launch();
        game.waitUntil("the first picture", [&] {
            return game.shows(TollmarkPanelIds::HUD) && !game.shows(TollmarkPanelIds::SPLASH_SCREEN);
        });
        game.wait(0.5);
        EXPECT_EQ(Sweep::looksUsable(game.find(TollmarkPanelIds::HUD, "Hire/Button")), InputService::CanTap());
        game.waitUntil("the end of the wave", [] { return InputService::CanTap(); }, 4);
        game.backToLevel();
        Sweep sweep(game);
        sweep.pressed.insert(game.find(TollmarkPanelIds::HUD, "Tabs/Quarry").path());  // this tab is already open
        while (const SceneObject* button = sweep.next()) {
            const std::string name = button->path();
            EXPECT_LE(sweep.framesUntilAnswer(*button), 2) << name;
            game.backToLevel();
        }
        EXPECT_GT(sweep.pressed.size(), 10u);
    }
}

TEST(TheFinger, DragsAWorkerFromUnderAPopupThatLeaves) {
    Driver game({.level = 2});
    game.frameSeconds = 1.0 / 60;
    auto& workers = game.service<WorkerFactory>();
    const auto freeCell = [&] { return *game.service<LevelGridState>().TryGetAvailableSpawnLocation({}, true); };
    workers.CreateNewWorkerInstance(0, RewardBoxTypes::None, freeCell(), -1, true);
    WorkerInstanceBase& worker = workers[0];
    const GridVector goal = freeCell();
    Fingertip finger{game};
    auto& panels = game.service<UIPanelService>();
    panels.Show(TollmarkPanelIds::POPUP_SETTINGS);
    game.waitFor(TollmarkPanelIds::POPUP_SETTINGS);
    panels.Hide(TollmarkPanelIds::POPUP_SETTINGS);
    game.frame();
    Pointer::current().press(finger.over(worker.Pos()));
    game.frame();
    Pointer::current().move(finger.over(goal));
    game.wait(0.5);
    Pointer::current().release();
    game.wait(0.5);
    EXPECT_EQ(worker.Pos(), goal);
}

TEST(TheFinger, IsAnsweredHoweverFarItStraysBeforeItDrags) {
    using namespace TollmarkPanelIds;
    Driver game({.level = 5});
    auto& workers = game.service<WorkerFactory>();
    for (const float straying : {0.f, 0.009f, 0.012f, 0.015f}) {
        SCOPED_TRACE(straying);
        game.straying = straying;
        game.tap(HUD, "Settings");
        game.waitFor(POPUP_SETTINGS);
        game.tap(POPUP_SETTINGS, "Close");
        game.waitUntilGone(POPUP_SETTINGS);
        game.tap(HUD, "Tabs/Shop");
        game.tap(HUD, "Chests/Golden");  // this button is in a scrolling list
        game.waitFor(POPUP_SHOP_CHEST_PURCHASE);
        game.backToLevel();

        const GridVector cell = *game.service<LevelGridState>().TryGetAvailableSpawnLocation({}, true);
        workers.CreateNewWorkerInstance(workers.TotalActiveWorkers(), RewardBoxTypes::None, cell, -1, true);
        game.wait(1);
        const WorkerInstanceBase& idle = workers[workers.TotalActiveWorkers() - 1];
        ASSERT_FALSE(idle.TargetPos());
        game.tap(cell);
        EXPECT_NE(idle.Pos(), cell) << "he goes to a sweet; others may dig through it before he begins";
    }
}

TEST(TheFinger, GetsToTheLastOfSeveralTabsHoweverFastItTapsThem) {
    Driver game({.level = 8});
    for (const char* tab : {"Tabs/Cards", "Tabs/Shop", "Tabs/Quarry"}) {
        const Rectangle& button = *game.find(TollmarkPanelIds::HUD, tab).rectangle();
        const Vec2 place = button.toScreen(button.rect().center());
        game.swipe(place, place, 1);
        game.wait(0.03);
    }
    game.wait(1.5);
    EXPECT_EQ(game.whatIsHeld(), "") << "the quarry was tapped last";
}

TEST(TheFinger, StopsARollingLevelAndPressesNothingThatPassesBelowIt) {
    Driver game({.level = 5});
    game.frameSeconds = 1.0 / 60;
    const IncomeGeneratorInstance& building = game.service<IncomeGeneratorFactory>()[0];
    game.lookAt(building.IdPos().ToVec3XZ());
    game.grant(CurrencyTypes::Gold, 10 * building.Upgrader.GetCostForMilestoneUpgrade());
    game.wait(1);
    const Rectangle& button = *viewOver(building, "Panel").child("Tray/Upgrade")->rectangle();
    const auto place = [&] { return button.toScreen(button.rect().center()); };
    const auto tap = [&] {
        const int level = building.LevelIndex();
        game.tapScreen(place());
        game.wait(0.2);
        return building.LevelIndex() > level;
    };
    EXPECT_TRUE(tap());
    game.wait(1);
    const Vec2 ground{0.5f * Screen::current().size().x, 0.3f * Screen::current().size().y};
    game.swipe(ground + Vec2{0, 200}, ground, 3);
    game.wait(0.1);
    const Vec2 before = place();
    game.frame();
    ASSERT_GT(length(place() - before), 3) << "it rolls";
    EXPECT_FALSE(tap());
    EXPECT_TRUE(tap()) << "it stands";
}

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
            if (!game.whatIsHeld().empty()) game.backToLevel();  // something has interrupted the player
            finger.turn % 2 ? finger.pickUp() : finger.dragAndUpgrade();
        }
        EXPECT_GT(abilities.size(), 10u);
        EXPECT_GT(finger.answers.size(), 50u);
        EXPECT_LE(std::ranges::max(finger.answers), 2);
    }
}
