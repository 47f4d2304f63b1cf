/*
 * Builds a table of gallery samples, each pairing a panel with a function that brings it up in a
 * running game. Small factory functions cover the recurring kinds, while the setups that need
 * extra steps have functions of their own. Some entries open their panel directly through
 * UIPanelService, others publish the message that leads to it.
 */
#include "account/api/AccountMessages.h"
#include "account/api/AccountPanelIds.h"
#include "backend/game/TollmarkPlayfabService.h"
#include "outside/billing/LocalBilling.h"
#include "support/gallery.h"
#include "ui/api/PopupMessages.h"
#include "ui/api/SystemPopupMessages.h"
#include "ui/panels/UIPanelService.h"

namespace account_samples {
using namespace TollmarkPanelIds;

void open(Driver& game, PanelID panel) { game.service<UIPanelService>().Show(panel); }

// Shows the panel after tapping the elements at the paths in `taps`, in this order.
GallerySample plain(PanelID panel, std::string state = "", std::vector<std::string> taps = {}) {
    // The lambda copies panel and taps because it can outlive this call. With no taps the loop
    // does nothing and the panel stays as opened.
    return GallerySample({.panel = panel, .state = state, .player = {.level = 2}, .show = [=](Driver& game) {
                              open(game, panel);
                              for (const std::string& path : taps) game.tap(panel, path);
                          }});
}

template <class Message>
GallerySample lasting(PanelID panel) {
    // Only the message type varies, so it must be default constructible. The panel labels the
    // sample and has no effect on what is published.
    return GallerySample({.panel = panel, .show = [](Driver&) { publish(Message()); }, .stays = true});
}

GallerySample conflict(std::string choice) {
    return GallerySample(
        {.panel = POPUP_ACCOUNTLINKING_CONFLICT,
         .state = choice,
         .show =
             [=](Driver& game) {
                 const DateTime now = game.now();
                 // The two saves differ clearly: quarry 1 and 15 gems played just now, against
                 // quarry 12 and 1240 gems from 53 hours ago. Both times come from one reading of
                 // the clock, so the gap is exact.
                 publish(UIAccountAlreadyHasLinkEvent{
                     .Local = {.Quarry = 1, .Gems = 15, .LastPlayed = now},
                     .Cloud = {.Quarry = 12, .Gems = 1240, .LastPlayed = now - TimeSpan::FromHours(53)}});
                 // An empty choice leaves the popup untouched, while "Cloud" taps "Cloud/Choose".
                 if (!choice.empty()) game.tap(POPUP_ACCOUNTLINKING_CONFLICT, choice + "/Choose");
             },
         .stays = true});
}

GallerySample info(std::string state, UIShowInfoPopupEvent page) {
    return GallerySample({.panel = POPUP_LTE_INFO, .state = state, .show = [=](Driver&) { publish(page); }});
}

void showGift(Driver& game) {
    // The reward is stored before the event goes out, so that it is in place for whatever handles
    // the event.
    game.service<TollmarkPlayfabService>().GiftedRewardData = AllGiftedRewardData{"True", "Gift_Welcome", {}};
    publish(UIShowGiftingPopupEvent());
}

void showSubscription(Driver& game) {
    game.service<LocalBilling>().OrderElsewhere("remove_ads_weekly");
    open(game, POPUP_SETTINGS_SUBSCRIPTION);
}

void deleteSubscribed(Driver& game) {
    // The order has to come before the tap on Delete; without it the steps are those of the plain
    // "Deletion" sample.
    game.service<LocalBilling>().OrderElsewhere("remove_ads_weekly");
    open(game, POPUP_DATATRACKING_SETTINGS);
    game.tap(POPUP_DATATRACKING_SETTINGS, "Delete");
}

const GallerySample samples[] = {
    plain(POPUP_SETTINGS),
    plain(POPUP_LANGUAGE_SETTINGS),
    plain(POPUP_CREDITS),
    plain(POPUP_DATATRACKING_SETTINGS),
    plain(POPUP_DATATRACKING_SETTINGS, "Deletion", {"Delete"}),
    GallerySample({.panel = POPUP_DATATRACKING_SETTINGS, .state = "DeletionWhileSubscribed", .show = deleteSubscribed}),
    plain(POPUP_SURVEY),
    plain(POPUP_RATE_US, "", {"Star4"}),
    plain(POPUP_RATE_US_Feedback),
    lasting<UIShowForceUpdatePopupEvent>(POPUP_FORCE_UPDATE),
    lasting<UIShowForceReopenAppPopupEvent>(POPUP_FORCE_ReOpen),
    lasting<UIShowIAPPurchaseInProgressPopupEvent>(POPUP_IAPPURCHASE_PROGRESS),
    conflict(""),
    conflict("Cloud"),
    info("Drop", {.ShowJubbleDropInfoGraph = true}),
    info("Event", {.ShowFlagInfoGraph = true, .ShowTrophyInfoGraph = true}),
    info("Races", {.ShowCoopRaceInfoGraph = true, .JubbleBoneRaceInfoGroup = true}),
    info("Pass", {.ShowBattlePassInfoGroup = true, .ShowBattlePassPremiumInfoGroup = true}),
    info("Helpers", {.ShowBattlePassDareDiriInfoGroup = true, .ShowMagicWumbleInfoGroup = true}),
    info("Others", {.ShowRevUvoduzuInfoGraph = true, .ShowXsollaInfoGroup = true}),
    GallerySample({.panel = POPUP_GIFTING, .show = showGift}),
    GallerySample({.panel = POPUP_SETTINGS_SUBSCRIPTION, .show = showSubscription}),
    GallerySample({.panel = POPUP_RETURN_TO_GAME,
                   .show = [](Driver& game) { game.pause(TimeSpan::FromSeconds(90)); },
                   .after = 0.2})};
}  // namespace account_samples
