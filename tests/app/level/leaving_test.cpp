// Whenever and however the player leaves the game, the time away must earn as much as an absence from a quiet level.
#include <gtest/gtest.h>

#include "ads/api/AdMessages.h"
#include "app/api/AppPanelIds.h"
#include "app/api/GameModeMessages.h"
#include "app/level/absences.h"
#include "core/save/CurrencyMessages.h"
#include "core/time/ITimeService.h"
#include "events/lte/event_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/GateMessages.h"
#include "level/api/MiningGameMessages.h"
#include "level/boxes/BoxFactory.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "minigames/api/MinigamesPanelIds.h"
#include "minigames/jubbledrop/JDManager.h"
#include "minigames/mini_game_player.h"
#include "outside/DeviceClock.h"
#include "outside/dialog/MockPlatformDialog.h"
#include "rewards/api/RewardsPanelIds.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/ui/shopper.h"
#include "tutorial/lessons.h"

namespace leaving_test {
using namespace TollmarkPanelIds;

void openLastGate(Driver& game) {
    game.backToLevel();
    publish(GateOpenedEvent{.IsFinalGate = true});
}
void reachBoard(Driver& game) {
    openLastGate(game);
    game.waitFor(MINIGAME_JUBBLEDROP_HUD);
}
void winBoard(Driver& game) {
    reachBoard(game);
    game.wait(5);
    currentBoard()->TriggerEndGame();
    game.waitUntil("the prizes", [&] { return game.canTap(MINIGAME_JUBBLEDROP_HUD, "Continue"); });
}

struct Moment {
    const char* name;
    Player player;
    void (*reach)(Driver& game);
    double hours = 8;
    bool isTold = true;
};
std::vector<Moment> moments() {
    const Player digger{.level = 9};
    return {
        {"in the celebration", digger, [](Driver& game) { openLastGate(game), game.wait(2); }},
        {"as the board comes", digger, reachBoard},
        {"on the board", digger, [](Driver& game) { reachBoard(game), game.wait(8); }},
        {"on the board for a moment", digger, reachBoard, 0.1},
        {"before the prizes", digger, winBoard},
        {"among the prizes", digger,
         [](Driver& game) {
             winBoard(game);
             game.tap(MINIGAME_JUBBLEDROP_HUD, "Continue");
             game.waitFor(POPUP_MULTIREWARDS);
         }},
        {"on the way to the next quarry", digger,
         [](Driver& game) {
             winBoard(game);
             publish(LoadMiningGameEvent());
             game.waitFor(SPLASH_SCREEN);
         }},
        {"on the board of an event", eventPlayer(), [](Driver& game) { enterEvent(game), reachBoard(game); }},
        {"on the way into an event", eventPlayer(),
         [](Driver& game) {
             openEventTab(game);
             game.tap(HUD, "Preview/Start");
             game.waitFor(SPLASH_SCREEN);
         }},
        {"in an event", eventPlayer(), [](Driver& game) { enterEvent(game), game.backToLevel(); }, 8, false},
        {"in a lesson", lessonOf(FTUESectionId::StoreTutorial).player(),
         [](Driver& game) { lessonOf(FTUESectionId::StoreTutorial).begin(game); }, 0.1, false},
        {"in a purchase", digger,
         [](Driver& game) {
             openShop(game);
             game.tap(HUD, "Packs/GemsPinch");
             game.waitUntil("the store's page", [&] { return game.service<MockPlatformDialog>().Shown(); });
         }},
        {"in a film", digger,
         [](Driver& game) {
             const auto& films = game.record<OnAdStartedEvent>();
             openShop(game);
             game.tap(HUD, "FreeGems");
             openShop(game);
             game.tap(HUD, "FreeGems");
             game.tap(POPUP_FREE_GEMS, "Video/Ready");
             game.waitUntil("the film", [&] { return !films.empty(); });
         },
         0.1, false},
    };
}

void expectEarnings(const Moment& moment, const Absence& way) {
    SCOPED_TRACE(moment.name);
    double secondsPaid = 0, away = 0;
    Driver game(moment.player);
    moment.reach(game);
    game.hear<GrantCurrencyEvent>([&](const GrantCurrencyEvent& grant) {
        if (grant.CollectionMethod != CollectionMethodTypes::FromBuilding_Automated) return;
        // Use the current income, because a prize may raise it later.
        secondsPaid += grant.Amount / game.service<IncomeGeneratorFactory>().CurrentTotalIncomePerSecond();
    });
    game.hear<SetOfflineEarningsPopupEvent>([&](const auto& greeting) { away = greeting.OfflineDurationInSeconds; });
    way.pass(game, TimeSpan::FromHours(moment.hours));
    game.backToLevel();
    game.wait(1);
    EXPECT_NEAR(secondsPaid, moment.hours * 3600, 30);
    EXPECT_GT(game.service<BoxFactory>().Boxes().size(), 5u) << "the launcher has gone on, too";
    if (moment.isTold) EXPECT_NEAR(away, moment.hours * 3600, 30) << "and the player is told";
}

struct Leaving : testing::TestWithParam<Absence> {};
INSTANTIATE_TEST_SUITE_P(Ways, Leaving, testing::ValuesIn(Absences),
                         [](const auto& way) { return std::string(way.param.name); });

TEST_P(Leaving, EarnsWhatAQuietLevelWouldHaveEarned) {
    for (const Moment& moment : moments()) expectEarnings(moment, GetParam());
}

TEST(LeavingOpen, BetweenTwoLevelsIsLeavingToo) {
    const Absence open{"open", [](Driver& game, TimeSpan length) {
                           game.frameSeconds = 10;
                           game.wait(length.TotalSeconds());
                           game.frameSeconds = 0.05;
                       }};
    expectEarnings({"before the prizes", {.level = 9}, winBoard}, open);
}

Task<> sleepInNextFrame(DeviceClock& clock, TimeSpan length) {
    co_await nextFrame();
    clock.Pass(length.TotalSeconds());
}

// The computer may fall asleep while a frame runs. The program then notices the sleep at the next frame.
TEST(LeavingAsleep, InTheMiddleOfAFrameTheClockGoesOnToo) {
    Driver game({.level = 9});
    openShop(game);
    const Task<> sleep = sleepInNextFrame(game.service<DeviceClock>(), TimeSpan::FromMinutes(10));
    game.frame();
    game.sleep({});
    EXPECT_NEAR((game.now() - game.service<ITimeService>().Now()).TotalSeconds(), 0, 1);
}
}  // namespace leaving_test
