#include "app/api/AppPanelIds.h"
#include "events/api/EventsPanelIds.h"
#include "events/api/LTEMessages.h"
#include "events/lte/GlobalLTESettings.h"
#include "events/lte/event_player.h"
#include "hud/api/HudPanelIds.h"
#include "rewards/api/RewardsPanelIds.h"
#include "support/gallery.h"

using namespace TollmarkPanelIds;

static void openTabOnceCalm(Driver& game) {
    game.wait(2);  // a special event first opens its showcase
    openEventTab(game);
}

static void showOwnPlace(Driver& game) {
    enterEvent(game);
    game.grant(CurrencyTypes::Flag, 7);
    game.grant(CurrencyTypes::Trophy, 30);
    game.wait(6);  // until the reward animations have finished
    game.backToLevel();
}

static const GallerySample eventSamples[] = {
    GallerySample({.panel = HUD, .state = "EventOpen", .player = eventPlayer(carouselOpens, 20), .show = openEventTab}),
    GallerySample({.panel = HUD, .state = "EventComing", .player = eventPlayer(sorbetOpens, -3), .show = openEventTab}),
    GallerySample(
        {.panel = HUD, .state = "EventSpecial", .player = eventPlayer(liquoriceOpens), .show = openTabOnceCalm}),
    GallerySample(
        {.panel = HUD,
         .state = "EventNone",
         .player = {.level = 6,
                    .prepare =
                        [](Scope&) {
                            Asset<GlobalLTESettings>("settings/events/GlobalLTESettings")->AllCalendarData.clear();
                        }},
         .show = openEventTab}),
    GallerySample({.panel = HUD, .state = "EventLevel", .player = eventPlayer(), .show = showOwnPlace}),
    GallerySample({.panel = HUD,
                   .state = "EventExit",
                   .player = eventPlayer(sorbetOpens),
                   .show =
                       [](Driver& game) {
                           enterEvent(game);
                           openEventTab(game);
                       }}),
    GallerySample({.panel = HUD,
                   .state = "EventOver",
                   .player = eventPlayer(),
                   .show =
                       [](Driver& game) {
                           finishEvent(game, 1, 600);
                           openEventTab(game);
                       }}),
    GallerySample({.panel = SPLASH_SCREEN,
                   .state = "Event",
                   .player = eventPlayer(sorbetOpens),
                   .show =
                       [](Driver& game) {
                           openEventTab(game);
                           game.tap(HUD, "Preview/Start");
                       },
                   .after = 0.5}),
    GallerySample({.panel = POPUP_LTE_REWARDS,
                   .state = "Flags",
                   .player = eventPlayer(sorbetOpens),
                   .show =
                       [](Driver& game) {
                           showOwnPlace(game);
                           game.tap(HUD, "InEvent/Flags");
                       }}),
    GallerySample({.panel = POPUP_LTE_REWARDS,
                   .state = "Leaderboard",
                   .player = eventPlayer(),
                   .show =
                       [](Driver& game) {
                           showOwnPlace(game);
                           game.tap(HUD, "Buttons/Leaderboard");
                       }}),
    GallerySample({.panel = POPUP_LTE_EARLY_ENTRY, .show = [](Driver&) { publish(UIShowEarlyEntryLTEPopupEvent()); }}),
    GallerySample({.panel = POPUP_LTE_FORCEEXIT,
                   .player = eventPlayer(),
                   .show =
                       [](Driver& game) {
                           enterEvent(game);
                           publish(UIShowForceExitPopupEvent());
                       }}),
    GallerySample(
        {.panel = POPUP_MULTIREWARDS, .state = "Leaderboard", .player = eventPlayer(), .show = [](Driver& game) {
             finishEvent(game, 0, 2000);
             game.service<LTERewardPayout>().EndEvent();
         }})};
