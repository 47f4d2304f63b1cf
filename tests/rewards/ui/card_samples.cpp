/*
 * Defines the pictures of the card and chest screens. Each sample names a panel, a player of some
 * level and a function that brings a running game to that look; a state tells samples of one panel
 * apart. Popups are opened by publishing their message, tabs by tapping them. cardInfo() and
 * openedBy() build the descriptions that differ in little more than a card or a message.
 */
#include "hud/api/HudPanelIds.h"
#include "rewards/api/CardMessages.h"
#include "rewards/api/CardPopupMessages.h"
#include "rewards/api/ChestPopupMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/ui/card_player.h"
#include "support/gallery.h"

namespace {
using namespace TollmarkPanelIds;

const GallerySample collection({.panel = HUD, .state = "Cards", .player = {.level = 14}, .show = [](Driver& game) {
                                    // Grants first and opens the tab afterwards, so that the tiles
                                    // appear with one card ready for its upgrade and another with
                                    // a few more copies.
                                    makeUpgradable(game, "GummyCard");
                                    giveCards("FudgeStandCard", 3);
                                    openTabOf(game, "Cards");
                                }});
const GallerySample plainShop({.panel = HUD, .state = "Shop", .player = {.level = 5}, .show = [](Driver& game) {
                                   openTabOf(game, "Shop");
                               }});

// A number of copies above zero both grants them and marks the card as recommended; zero leaves
// the copies as the player has them and clears the badge. The function keeps just the pointer to
// the id, so pass a string literal.
GallerySample::Description cardInfo(const char* state, const char* id, int copies = 0) {
    return {.panel = POPUP_CARD_INFO, .state = state, .player = {.level = 3}, .show = [id, copies](Driver& game) {
                if (copies > 0) giveCards(id, copies);
                game.wait(0.5);  // first let the card collection set its own badges
                cardOf(game, id).SetRecommendedBadge(copies > 0);
                publish(UIShowCardInfoPopupEvent{.CardID = id});
            }};
}
const GallerySample ownedCard(cardInfo("Owned", "FudgeCard", 40));
const GallerySample unfoundCard(cardInfo("NotFound", "BeansCard"));
const GallerySample lockedCard(cardInfo("Locked", "TreatTagCard"));
const GallerySample highestCard(
    {.panel = POPUP_CARD_INFO, .state = "Highest", .player = {.level = 3}, .show = [](Driver& game) {
         // The card is owned first and then raised until IncreaseCardLevel() returns false at the
         // highest level, whatever number that is.
         giveCards("GummyStandCard", 1);
         while (cardOf(game, "GummyStandCard").IncreaseCardLevel()) continue;
         publish(UIShowCardInfoPopupEvent{.CardID = "GummyStandCard"});
     }});

const GallerySample upgrade({.panel = POPUP_CARD_UPGRADE, .player = {.level = 3}, .show = [](Driver& game) {
                                 // The popup carries out the upgrade itself, so the copies and the
                                 // currency have to be there before it opens.
                                 makeUpgradable(game, "FudgeStandCard");
                                 publish(UIShowCardUpgradePopupEvent{.CardID = "FudgeStandCard"});
                             }});

template <class Message>
GallerySample::Description openedBy(PanelID panel, const char* state, Message message) {
    // The function runs after the caller's message is gone, so it holds a copy.
    return {.panel = panel, .state = state, .player = {.level = 12}, .show = [message](Driver&) { publish(message); }};
}
const GallerySample rarityReward(openedBy(POPUP_CARD_REWARDINFO, "Cards",
                                          UIShowCardRewardInfoPopupEvent{.CardRarityType = CardRarityTypes::Epic,
                                                                         .Amount = 12}));
const GallerySample syrupReward(openedBy(POPUP_CARD_REWARDINFO, "Syrup",
                                         UIShowCardRewardInfoPopupEvent{.Amount = 1200, .ShowSyrupInfo = true}));
const GallerySample chestInfo(openedBy(
    POPUP_CHEST_INFO, "", UIShowChestInfoPopupEvent{{.ChestType = ChestTypes::Ancient, .ProgressionLevel = 25}}));
const GallerySample chestOdds(openedBy(POPUP_CHESTPROBABILITIES, "",
                                       UIShowAllChestProbabilitiesPopupEvent{
                                           {.ChestType = ChestTypes::Golden, .ProgressionLevel = 12}}));
const GallerySample magicChestOdds(openedBy(POPUP_CHESTPROBABILITIES, "Magic",
                                            UIShowAllChestProbabilitiesPopupEvent{
                                                {.ChestType = ChestTypes::MagicWumbleLarge, .ProgressionLevel = 12}}));
// The inner braces describe the chest; 150 fills the next field of the message.
const GallerySample chestForGems(openedBy(POPUP_SHOP_CHEST_PURCHASE, "",
                                          UIShowChestPurchasePopupEvent{{.ChestType = ChestTypes::Golden}, 150}));
const GallerySample freeChest(openedBy(POPUP_SHOP_FREECHEST_CLAIM, "", UIShowClaimFreeChestPopupEvent()));
}  // namespace
