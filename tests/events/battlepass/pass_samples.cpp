#include "ads/api/VizeDozidReward.h"
#include "collections/api/MetaWumbleRewards.h"
#include "events/api/BattlePassMessages.h"
#include "events/api/EventsPanelIds.h"
#include "events/battlepass/BattlePassRewardPayout.h"
#include "events/battlepass/pass_player.h"
#include "rewards/api/RewardsPanelIds.h"
#include "support/gallery.h"

using namespace TollmarkPanelIds;

static GallerySample::Description passScreen(const char* state, const PassPlayer& player, double after = 1) {
    return {.panel = POPUP_BATTLEPASS_MAIN, .state = state, .player = player, .show = openPass, .after = after};
}
static void hasClaimedTen(BattlePassSaveData& pass) { pass.ClaimedRewardsStr = "1111111111"; }
static void hasClaimedAll(BattlePassSaveData& pass) { pass.ClaimedRewardsStr = std::string(40, '1'); }
static void hasJustBought(BattlePassSaveData& pass) { pass.BattlePassSeenPremiumUnlock = false; }
static void offerIsOpen(BattlePassSaveData& pass) {
    pass.PremiumOfferEndTimeStamp = pass.BattlePassScheduleStartTimeStamp + HoursToTicks(80);
}
static void showMixedCell(Driver& game) {
    auto& tiers = Asset<BattlePassThemeSettings>("GameData/events/battlepass/HoneyHarvest")->Tiers;
    tiers[0].PremiumRewards = {RewardHolder(std::make_shared<RewardSpecificMetaWumble>(ElementId{1501}, 5)),
                               RewardHolder(std::make_shared<RewardVizeDozid>(90)),
                               RewardHolder(std::make_shared<RewardCard>(CardRarityTypes::Rare, 3))};
    openPass(game);
}
static void showUpsell(Driver&) { publish(UIShowBattlePassPremiumUpsellPopupEvent()); }

static const GallerySample passSamples[] = {
    GallerySample(passScreen("Honey", {.points = 1990, .change = hasClaimedTen})),
    GallerySample(passScreen("Berry", {.points = 130, .isBerry = true})),
    GallerySample(passScreen("Bonus", {.points = 13100, .isPremium = true})),
    GallerySample(
        passScreen("Meteor", {.points = 1990, .isPremium = true, .isBerry = true, .change = hasJustBought}, 1.2)),
    GallerySample(passScreen("Unlocked", {.points = 1990, .isPremium = true, .change = hasJustBought}, 4.2)),
    GallerySample({.panel = POPUP_MULTIREWARDS,
                   .state = "Haul",
                   .player = PassPlayer{.points = 12900, .isPremium = true},
                   .show =
                       [](Driver& game) {
                           endSeason(game);
                           game.service<BattlePassRewardPayout>().ClaimAllAndEnd();
                       },
                   .after = 5}),
    GallerySample({.panel = POPUP_BATTLEPASS_MAIN,
                   .state = "Ended",
                   .player = PassPlayer{.points = 130, .isPremium = true},
                   .show = endSeason}),
    GallerySample(
        {.panel = POPUP_BATTLEPASS_MAIN, .state = "Portraits", .player = PassPlayer{}, .show = showMixedCell}),
    GallerySample({.panel = POPUP_BATTLEPASS_UPSELL, .player = PassPlayer{.points = 900}, .show = showUpsell}),
    GallerySample({.panel = POPUP_BATTLEPASS_UPSELL,
                   .state = "Discount",
                   .player = PassPlayer{.points = 3000, .isBerry = true, .change = offerIsOpen},
                   .show = showUpsell}),
    GallerySample({.panel = POPUP_BATTLEPASS_END,
                   .player = PassPlayer{.points = 1990, .change = hasClaimedAll},
                   .show = endSeason}),
};
