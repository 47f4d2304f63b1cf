// Tests how the game's features work together.
#include <gtest/gtest.h>

#include <algorithm>
#include <set>
#include <utility>

#include "account/api/AccountPanelIds.h"
#include "ads/api/AdsPanelIds.h"
#include "app/api/AppPanelIds.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/RaceSaveData.h"
#include "engine/canvas/rectangle.h"
#include "engine/canvas/screen.h"
#include "engine/world/world_view.h"
#include "events/api/EventsPanelIds.h"
#include "events/race_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/ActivationMessages.h"
#include "level/api/LevelPanelIds.h"
#include "level/api/MarkerMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/gates/GateFactory.h"
#include "level/gates/GateInstance.h"
#include "level/obstacles/MetaObstacleFactory.h"
#include "level/obstacles/MetaObstacleModel.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/ui/floating_views.h"
#include "level/workers/WorkerFactory.h"
#include "level/workers/WorkerModel.h"
#include "player/greedy_player.h"
#include "player/veteran.h"
#include "presentation/api/CameraMessages.h"
#include "presentation/camera/CameraController.h"
#include "rewards/api/RewardsPanelIds.h"
#include "shop/api/ShopPanelIds.h"
#include "support/orders.h"
#include "tutorial/FTUEService.h"
#include "tutorial/api/TutorialPanelIds.h"
#include "tutorial/pupil.h"
#include "ui/panels/UIPanelService.h"
#include "ui/widgets/AdButtonUI.h"
#include "ui/widgets/buttons/PaidButton.h"

using namespace TollmarkPanelIds;

namespace {
// Records which popups open. Checks every frame, even during a gesture.
struct PopupLog : LivingObject {
    explicit PopupLog(Driver& game) { run(watch(&game)); }
    ~PopupLog() override { end(); }
    int timesOf(PanelID popup) const { return int(std::ranges::count(came, popup.ToString())); }

    std::vector<std::string> came, overAnother, withAFilm;
    // Popups that try to sell something, with the time at which each opened, in seconds since the start.
    std::vector<std::pair<double, std::string>> bills;

private:
    // Returns whether the popup tries to sell something for gems or money. Last-chance offers and the battle pass
    // screens have prices too, but do not count.
    static bool asksForPayment(const UIPanelService& panels, const std::string& id) {
        for (const char* other : {"Popups/BattlePass/End", "Popups/BattlePass/Main", "Popups/PetWumble/Gone",
                                  "Popups/PetWumble/FinalOffer", "Popups/DerizUrodoru/Expired"}) {
            if (id == other) return false;
        }
        const auto prices = panels.GetPanel(PanelID(id))->object().allBelow<PaidButton>(false);
        return std::ranges::any_of(prices,
                                   [](const PaidButton* price) { return !price->object().getAbove<AdButtonUI>(); });
    }
    Task<> watch(Driver* game) {
        for (std::set<std::string> before;; co_await nextFrame()) {
            auto& panels = game->service<UIPanelService>();
            std::set<std::string> now;
            for (const PanelID id : panels.ActivePanels()) {
                if (id == HUD || id == SPLASH_SCREEN || id == FTUE_DIALOGUE || id == FTUE_DARKENATOR) continue;
                now.insert(id.ToString());
                const auto* film = panels.GetPanel(id)->object().getBelow<AdButtonUI>();
                if (film && film->object().activeInHierarchy() && !std::ranges::count(withAFilm, id.ToString()))
                    withAFilm.push_back(id.ToString());
            }
            for (const std::string& id : now) {
                if (before.contains(id)) continue;
                came.push_back(id);
                if (asksForPayment(panels, id)) bills.emplace_back(game->time(), id);
                if (now.size() > 1) overAnother.push_back(id);
            }
            before = now;
        }
    }
};

// Returns the lower left and the upper right corner of an element, in screen pixels.
std::pair<Vec2, Vec2> onScreen(SceneObject& element) {
    const Rectangle& shape = *element.rectangle();
    return {shape.toScreen(shape.rect().corner(0)), shape.toScreen(shape.rect().corner(2))};
}
}  // namespace

// When a player comes back after some hours or days, rewards and many offers are due at the same time. The player must
// get the rewards first, and then at most one offer every five minutes.
TEST(OneGame, WhoComesBackGetsWhatWasWonAndThenOneBillInFiveMinutes) {
    size_t bills = 0;
    for (const int level : {5, 12, 25}) {
        for (const int hoursAway : {1, 9, 30 * 24}) {
            SCOPED_TRACE(format("quarry {}, after {} h", level, hoursAway));
            Player player = veteran(level);
            player.isGuided = true;
            player.hasPlayed = false;
            Driver game(player);
            beginTutorial(game, {});
            wakeEverything(game);
            savedBoneRace(game).JubbleBonesCollected = 1;
            game.close();
            giveOrders(game.dataFolder(), R"({"PlayerData": {"Gift": {"ShowPopup": "True", "GiftMessage": "Gift_Thanks",
                "RemoteRewardData": [{"RewardType": "DirectCurrency", "RewardData": {"CurrencyType": "Gem", "Amount": "50"}}]}}})");
            game.launch(TimeSpan::FromHours(hoursAway));
            game.waitFor(HUD);

            const PopupLog popups(game);
            Pupil pupil(game);
            double lastBusy = 0;
            const auto playUntil = [&](double end) {
                for (PanelID read = HUD; game.time() < end; pupil.act()) {
                    if (!game.whatIsHeld().empty()) lastBusy = game.time();
                    if (std::exchange(read, game.topPanel()) != read && read != HUD) game.wait(1.5);
                }
            };
            playUntil(60);
            EXPECT_LT(lastBusy, 40) << "digging again";
            EXPECT_EQ(popups.timesOf(POPUP_GIFTING), 1);
            EXPECT_TRUE(popups.bills.empty()) << popups.bills[0].second << " before a worker was moved";
            while (game.time() < 700) {
                game.playOn();
                playUntil(game.time() + 10);
            }
            bills += popups.bills.size();
            for (size_t i = 1; i < popups.bills.size(); ++i) {
                EXPECT_GT(popups.bills[i].first - popups.bills[i - 1].first, 299)
                    << popups.bills[i - 1].second << ", and then " << popups.bills[i].second;
            }
            EXPECT_TRUE(popups.overAnother.empty()) << popups.overAnother[0];
        }
    }
    EXPECT_GT(bills, 2u);
}

TEST(LongOneGame, TheFirstTenMinutesAskForNoMoneyAndOfferAFilmOnlyToDoubleAPrize) {
    Driver game({.isNew = true, .isGuided = true});
    const PopupLog popups(game);
    Pupil pupil(game);
    GreedyPlayer player(game);
    player.leaveToTheGuide("AutoPlayerNode_ClaimFreeChest");
    const auto isTaught = [] {
        const auto* tutorial = ServiceUtilities::TryGetServiceItem<FTUEService>();
        return tutorial && tutorial->ActiveFTUE();
    };
    while (game.time() < 600) {
        if (!isTaught()) game.wait(0.7);  // a quick player's pause between two actions
        if (isTaught())
            pupil.act();
        else
            player.act();
    }
    EXPECT_GE(game.level(), 2);
    EXPECT_GT(popups.timesOf(POPUP_MULTIREWARDS), 0);
    for (const PanelID shop : {POPUP_Offer_Info, POPUP_CHAIN_OFFERS, POPUP_CHAIN_OFFERS_VERTICAL, POPUP_TIERED_OFFERS,
                               POPUP_REMOVE_ADS, POPUP_XSOLLAOFFER, POPUP_BATTLEPASS_UPSELL, POPUP_VIZEDOZID})
        EXPECT_EQ(popups.timesOf(shop), 0) << shop.ToString();
    for (const std::string& popup : popups.withAFilm) EXPECT_EQ(popup, POPUP_MULTIREWARDS.ToString());
}

TEST(OneGame, TheFullestHudCoversNoCellAndNotTheFirstBuildingsButton) {
    for (const float width : {540.f, 720.f}) {
        SCOPED_TRACE(width);
        Driver game(veteran(15));
        Screen::current().resize({width, 960});
        wakeEverything(game);
        game.picture(format("fullest_{}", width));
        const auto [rightFrom, rightTo] = onScreen(game.find(HUD, "Main/Right"));
        const auto& camera = *game.service<CameraController>().WorldCamera;
        EXPECT_LT(onScreen(game.find(HUD, "Main/Left")).second.x, camera.toScreen({-0.5f, 0, 0}).x);
        EXPECT_GT(rightFrom.x, camera.toScreen({6.5f, 0, 0}).x);
        const auto& starter = game.service<IncomeGeneratorFactory>()[0];
        EXPECT_GT(rightFrom.y, onScreen(*viewOver(starter, "Panel").child("Tray")).second.y);
    }
}

TEST(OneGame, WhatFloatsOverTheLevelMakesWayForTheHud) {
    Driver game(veteran(15));
    wakeEverything(game);
    const auto& camera = *game.service<CameraController>().WorldCamera;
    const float left = onScreen(game.find(HUD, "Main/Left")).second.x;
    const auto [rightFrom, rightTo] = onScreen(game.find(HUD, "Main/Right"));
    const float strip = onScreen(*game.find(HUD, "PetOut").parent()).first.y;
    SceneObject& tray = *viewOver(game.service<IncomeGeneratorFactory>()[0], "Panel").child("Tray");
    const GridVector gate = game.service<GateFactory>().NextGate()->IdPos();
    SceneObject& pin = *viewOverGate(game, gate, "Covered").child("Pin");
    for (int row = -4; row < gate.z + 8; ++row) {
        publish(MoveCameraToPosEvent{.Pos = {3, row}, .Snap = true});
        game.wait(0.1);
        const auto [from, to] = onScreen(tray);
        EXPECT_GE(from.x, left);
        if (to.y > rightFrom.y) EXPECT_LE(to.x, rightFrom.x + 1) << "the first building's button, at row " << row;
        if (camera.toScreen({3, 1.9f, float(gate.z)}).y < strip)
            EXPECT_LE(onScreen(pin).second.y, strip + 1) << "the gate's pin, at row " << row;
    }
}

TEST(OneGame, ABuildingsButtonsPushItsAmountAsideBeforeTheyCoverIt) {
    Driver game({.level = 4});
    // The level can only scroll the first building up to the HUD's buttons after two gates have been opened.
    for (int gate = 0; gate < 2; ++gate) {
        openNextGate(game);
        game.backToLevel();
        game.wait(3);
        game.backToLevel();
    }
    SceneObject& view = viewOver(game.service<IncomeGeneratorFactory>()[0], "Panel");
    const int ahead = game.service<GateFactory>().NextGate()->IdPos().z;
    for (int row = 0; row < ahead; ++row) {
        publish(MoveCameraToPosEvent{.Pos = {3, row}, .Snap = true});
        game.wait(0.1);
        EXPECT_LE(onScreen(*view.child("Income")).second.x, onScreen(*view.child("Tray")).first.x + 1) << row;
    }
}

// The building's buttons overlap the barriers below it. They must not cover the level badges of the workers next to
// those barriers, because the player needs the badges for merging.
TEST(OneGame, ABuildingsButtonsLeaveTheWorkersBelowTheirLevels) {
    Driver game({.level = 2});
    auto& buildings = game.service<IncomeGeneratorFactory>();
    const GridVector corner = buildings[1].IdPos();
    game.service<ObstacleFactory>().DestroyObstacle(corner);
    tapView(game, viewOver(buildings[1], "Marker"));
    game.tap(POPUP_FACTORY_ACTIVATE, "Activate");
    game.backToLevel();
    auto& workers = game.service<WorkerFactory>();
    const GridVector cells[] = {corner + GridVector{0, -3}, corner + GridVector{1, -3}};
    for (const GridVector cell : cells) workers.CreateNewWorkerInstance(4, RewardBoxTypes::None, cell, -1, false);
    game.wait(1);
    game.picture("buttons_over_workers");
    const float buttonsEnd = onScreen(*viewOver(buildings[1], "Panel").child("Tray")).first.y;
    for (const GridVector cell : cells) {
        SceneObject& worker = workers.TryGetWorkerAtPosition(cell)->Model()->object();
        EXPECT_LE(onScreen(*viewOver(worker, "Badge").child("Badge")).second.y, buttonsEnd) << cell.ToString();
    }
}

// After each gate, the building's view appears again and scales up. At first it is too small to overlap the HUD, so it
// must move aside while it grows.
TEST(OneGame, TheFirstBuildingFollowsThroughAGateWithoutGettingUnderTheHud) {
    Driver game(veteran(15));
    wakeEverything(game);
    openNextGate(game);
    game.backToLevel();
    game.wait(3);
    const auto [from, to] = onScreen(*viewOver(game.service<IncomeGeneratorFactory>()[0], "Panel").child("Tray"));
    const Vec2 column = onScreen(game.find(HUD, "Main/Right")).first;
    ASSERT_GT(to.y, column.y) << "they stand side by side";
    EXPECT_LE(to.x, column.x + 1);
}

// A view has one pin for each of its states. The bone race's bar at the top of the HUD pushes down pins that it would
// cover. Once the level has scrolled on, all pins must return to their usual position, including one that has just
// appeared.
TEST(OneGame, EveryPinOfAViewComesBackFromTheStrip) {
    Driver game(veteran(15));
    wakeEverything(game);
    const auto& bells = game.service<MetaObstacleFactory>().MetaObstacles();
    const MetaObstacleInstance& bell =
        *std::ranges::find_if(bells, [](const auto& each) { return each.IdPos().x > 3; });  // on the bar's side
    SceneObject& view = viewOver(bell.Model->object(), "Button");
    const auto lookFrom = [&](int rowsBelow) {
        publish(MoveCameraToPosEvent{.Pos = {3, bell.IdPos().z - rowsBelow}, .Snap = true});
        game.wait(0.2);
    };
    for (const int rowsBelow : {13, 4}) {
        lookFrom(rowsBelow);
        for (const char* pin : {"Locked", "Waiting"}) view.child(pin)->setActive(true);
        game.frame();
        EXPECT_EQ(onScreen(*view.child("Waiting")).first.y, onScreen(*view.child("Locked")).first.y) << rowsBelow;
    }
}

TEST(OneGame, TheLastGateExplainsTheMiniGameBehindIt) {
    Driver game;
    publish(UIShowEndLevelActivatePopupEvent{.CanOpen = true});
    game.waitFor(POPUP_ENDLEVEL_ACTIVATE);
    game.picture("last_gate");
    game.tap(POPUP_ENDLEVEL_ACTIVATE, "Board/Info");
    game.waitFor(POPUP_LTE_INFO);
    game.back();
    game.waitUntilGone(POPUP_LTE_INFO);
    game.wait(0.5);  // right after a popup has closed, taps may still be meant for it, and are ignored
    EXPECT_TRUE(game.canTap(POPUP_ENDLEVEL_ACTIVATE, "Activate"));
}
