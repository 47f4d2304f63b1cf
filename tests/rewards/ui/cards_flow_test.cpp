// Flow tests for the card collection and the card popups.
#include <gtest/gtest.h>

#include <algorithm>

#include "analytics/api/UpgradedItemAnalyticEvent.h"
#include "app/api/GameModeMessages.h"
#include "core/config/ConfigService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/CardSaveData.h"
#include "core/unlocks/SystemsUpdatedEvent.h"
#include "engine/canvas/image.h"
#include "engine/canvas/scroll_view.h"
#include "engine/scene/prefab.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/ActivationMessages.h"
#include "level/api/LevelPanelIds.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/small_quarry.h"
#include "level/ui/floating_views.h"
#include "rewards/api/CardMessages.h"
#include "rewards/api/CardPopupMessages.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/IBuildingCardUsage.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/api/ShortfallMessages.h"
#include "rewards/cards/CardRecommendation.h"
#include "rewards/prices/GemPrices.h"
#include "rewards/refills/FreeChestFactory.h"
#include "rewards/ui/card_player.h"
#include "rewards/ui/cards/CardUI.h"
#include "rewards/ui/screen/reward_screen.h"
#include "shop/api/NotEnoughMessages.h"
#include "ui/panels/UIPanel.h"
#include "ui/settings/UICardsSettings.h"
#include "ui/settings/UISettings.h"
#include "ui/widgets/FillBar.h"

namespace {
using namespace TollmarkPanelIds;

// Puts a card tile straight into the HUD, outside the collection. Its fixed name lets tests
// address its parts by paths such as "Tile/Face/Bar". As a child of the HUD, it must not be used
// once that is gone.
CardUI& addCardTile(Driver& game) {
    SceneObject& hud = game.find(HUD);
    SceneObject& tile = spawn("rewards/CardTile", hud.scope(), &hud);
    tile.name = "Tile";
    return *tile.get<CardUI>();
}

// Digs to the building, taps its marker and confirms. Activation also grants cards, partly at
// random, so a test that needs exact copies has to remove them afterwards.
void openBuildingIn(SmallQuarry& game) {
    game.dig(game.Building);
    tapView(game, viewOver(*game.service<IncomeGeneratorFactory>().TryGetInstanceWithID(game.Building), "Marker"));
    game.tap(POPUP_FACTORY_ACTIVATE, "Activate");
    game.backToLevel();
}
}  // namespace

TEST(CardsFlow, ACardFromABuildingDoublesItsIncomeAndAFreeChestBringsMore) {
    // Starts without saved cards, so that FudgeCard is new because the building brought it.
    SmallQuarry game({.level = 3, .save = [](AccountData& account) {
                          account.MainCampaignData->AllCardData->CardSaveDataList.clear();
                      }});
    const auto& reports = game.record<UpgradedItemAnalyticEvent>();
    // Looks the building up again on each call, because a reference from before the restart
    // further down must not be used after it.
    const auto income = [&] {
        return game.service<IncomeGeneratorFactory>().TryGetInstanceWithID(game.Building)->GetIncomePerSecond(false);
    };
    openBuildingIn(game);
    ASSERT_TRUE(cardOf(game, "FudgeCard").IsNewCard());
    openTabOf(game, "Cards");
    EXPECT_TRUE(game.sees(HUD, "Found/FudgeCard/Face/New"));
    // Remove all copies, because the contents of the building's chest are random.
    for (CardInstance* card : game.service<CardService>().GetAllCards())
        if (card->OwnsCard()) card->RemoveCards(card->CardAmount());
    makeUpgradable(game, "FudgeCard");
    const double before = income(), price = cardOf(game, "FudgeCard").GetNextUpgradeCostCurrency();
    EXPECT_FALSE(game.service<CardService>().ShouldShowNewCardsHUDBadge());
    EXPECT_FALSE(game.sees(HUD, "Found/FudgeCard/Face/New")) << "more copies are none";
    EXPECT_TRUE(game.sees(HUD, "FudgeCard/Face/Recommended"));
    game.tap(HUD, "Found/FudgeCard");
    game.waitFor(POPUP_CARD_INFO);
    game.tap(POPUP_CARD_INFO, "Buy");
    game.waitFor(POPUP_CARD_UPGRADE);
    // The popup opens with the multiplier of level 1 and ends with that of level 2. From x2 to x4
    // is the doubled income that is checked below.
    EXPECT_EQ(game.text(POPUP_CARD_UPGRADE, "Value"), "x2");
    game.wait(3);
    EXPECT_EQ(game.text(POPUP_CARD_UPGRADE, "Value"), "x4");
    game.tap(POPUP_CARD_UPGRADE, "Skip");
    game.waitUntilGone(POPUP_CARD_UPGRADE);
    EXPECT_EQ(game.text(POPUP_CARD_INFO, "State"), "Level 2");
    EXPECT_EQ(game.text(HUD, "FudgeCard/Face/Level"), "Lv 2");
    EXPECT_DOUBLE_EQ(income(), 2 * before);
    ASSERT_EQ(reports.size(), 1u);
    EXPECT_EQ(format("{} {} {} {}-{}", reports[0].ObjectName, reports[0].ObjectRarity, reports[0].ObjectSource,
                     reports[0].UpgStartLv, reports[0].UpgEndLv),
              "Fudge Common CardCollection 1-2");
    EXPECT_EQ(reports[0].UpgCost.at("elixir"), price);
    EXPECT_EQ(reports[0].SpecialTags, std::vector<std::string>{"RecommendedCardBadge"});
    game.back();
    game.waitUntilGone(POPUP_CARD_INFO);

    openTabOf(game, "Shop");
    // Taken before the claim, so that the popup and the restarted game can both be held to one
    // chest fewer.
    const int stored = game.service<FreeChestFactory>().GetFreeChestAmount();
    game.tap(HUD, "FreeChest");
    game.tap(POPUP_SHOP_FREECHEST_CLAIM, "Claim");
    tapThroughRewards(game);
    EXPECT_EQ(game.text(POPUP_SHOP_FREECHEST_CLAIM, "Stored"), format("{}/2", stored - 1));
    game.backToLevel();
    const int owned = game.service<CardService>().GetTotalOwnedCards();

    game.restart();
    EXPECT_DOUBLE_EQ(income(), 2 * before);
    EXPECT_EQ(game.service<FreeChestFactory>().GetFreeChestAmount(), stored - 1);
    game.backToLevel();
    openTabOf(game, "Cards");
    const int all = game.service<CardService>().GetTotalAvailableCards();
    // The header must count the same cards as before the restart. The space in front keeps 2/40
    // from matching the end of 12/40.
    EXPECT_TRUE(game.text(HUD, "FoundHeader/Count").ends_with(format(" {}/{}", owned, all)));
}

TEST(CardsFlow, ACardIsUpgradedInsideThePopupThatAsksForIt) {
    SmallQuarry game({.level = 2, .save = [](AccountData& account) {
                          account.MainCampaignData->AllCardData->CardSaveDataList.clear();
                      }});
    openBuildingIn(game);
    const auto& building = *game.service<IncomeGeneratorFactory>().TryGetInstanceWithID(game.Building);
    giveCards("FudgeCard", -cardOf(game, "FudgeCard").CardAmount());  // the building's chest may have contained copies
    // Takes away all elixir, so that the upgrade cannot be paid from what the player already had.
    game.grant(CurrencyTypes::Elixir, -game.wallet(CurrencyTypes::Elixir));
    publish(UIShowFactoryAutomatePopupEvent{game.Building});
    // Cards and elixir are missing, so the upgrade waits until they are bought.
    game.tap(POPUP_FACTORY_AUTOMATE, "Buy");
    game.backToLevel();
    makeUpgradable(game, "FudgeCard");
    // This event names no asker, and the popup that asked is closed. The card therefore stays at
    // level 1, although its copies and elixir would suffice by now.
    publish(MissingResourcesPurchasedEvent());
    EXPECT_EQ(cardOf(game, "FudgeCard").CardLevel(), 1) << "of something else";
    game.wait(1.1);
    // The tray names its button after whether the building can be automated already, so the path
    // has to follow the same condition.
    tapView(game, viewOver(building, "Panel"), building.Cards.CanBeAutomated() ? "Tray/AutomateNow" : "Tray/Automate");
    game.tap(POPUP_FACTORY_AUTOMATE, "Buy");
    game.tap(POPUP_CARD_UPGRADE, "Skip");
    game.waitUntilGone(POPUP_CARD_UPGRADE, 0.6);  // the tap skips the animation
    game.tap(POPUP_FACTORY_AUTOMATE, "Popup/Automate");
    EXPECT_EQ(building.GeneratorState(), IncomeGeneratorStates::Automated);

    game.backToLevel();
    makeUpgradable(game, "FudgeCard");  // the Cards button opens the card that is closest to an upgrade
    game.wait(1.1);
    tapView(game, viewOver(building, "Panel"), "Tray/Cards");
    EXPECT_EQ(game.text(POPUP_CARD_INFO, "State"), "Level 2");
}

TEST(CardsFlow, AWorkingBuildingMarksItsCardInTheCollectionOfEachLevel) {
    SmallQuarry game({.level = 3});
    openBuildingIn(game);
    // This card gets the "recommended" badge, which would hide FudgeCard's "active" badge.
    makeUpgradable(game, "FudgeStandCard");
    openTabOf(game, "Cards");
    // The building is not opened again after this load, so the badge has to come from the state
    // that was kept.
    publish(LoadMiningGameEvent());
    game.wait(3);
    game.backToLevel();
    openTabOf(game, "Cards");
    EXPECT_TRUE(game.sees(HUD, "Found/FudgeCard/Face/Active"));
    EXPECT_FALSE(game.sees(HUD, "Found/CaramelCard/Face/Active"));
}

TEST(CardsFlow, AnUpgradeThatIsClosedFromOutsideIsKeptAndFinishedOnce) {
    Driver game({.level = 3});
    makeUpgradable(game, "FudgeCard");
    const int level = cardOf(game, "FudgeCard").CardLevel();
    int finished = 0;
    publish(UIShowCardUpgradePopupEvent{.CardID = "FudgeCard",
                                        .OnFinished = {Life::always(), [&finished] { ++finished; }}});
    // Closes the panel from code soon after it appears, instead of through its button. The level
    // must count all the same, and whoever waits for OnFinished is told exactly once.
    game.waitFor(POPUP_CARD_UPGRADE).UI_ClosePopup_Cancel();
    game.wait(1);
    EXPECT_EQ(finished, 1);
    EXPECT_EQ(cardOf(game, "FudgeCard").CardLevel(), level + 1);
    EXPECT_EQ(game.whatIsHeld(), "");
}

TEST(CardsFlow, AKillLosesNeitherTheCopiesNorTheLevelTheyPaidFor) {
    Driver game({.level = 3});
    makeUpgradable(game, "FudgeCard");
    game.restart();
    const int level = cardOf(game, "FudgeCard").CardLevel(), copies = cardOf(game, "FudgeCard").CardAmount();
    publish(UpgradeCardEvent{"FudgeCard"});
    // No frame passes between the upgrade and the kill, so the payment and the new level must both
    // be saved at once. If one half were lost, copies would be spent for nothing or a level gained
    // for free.
    game.kill();
    game.start();
    const CardInstance& card = cardOf(game, "FudgeCard");
    EXPECT_LT(card.CardAmount(), copies);
    EXPECT_EQ(card.CardLevel(), level + 1);
}

TEST(CardsFlow, ACardThatIsNotFoundLeadsToTheShopAndMovesUpOnceItIs) {
    Driver game({.level = 3});
    openTabOf(game, "Cards");
    game.tap(HUD, "Unfound/BeansCard");
    game.tap(POPUP_CARD_INFO, "Visit");
    game.wait(1);
    EXPECT_FALSE(game.shows(POPUP_CARD_INFO));
    // The free chest is on the Shop tab, so being able to tap it shows that the button switched
    // tabs.
    EXPECT_TRUE(game.canTap(HUD, "FreeChest"));

    openTabOf(game, "Cards");
    giveCards("BeansCard", 1);
    game.frame();
    giveCards("FudgeStandCard", 1);
    game.wait(0.2);
    EXPECT_TRUE(game.sees(HUD, "Found/BeansCard"));
    EXPECT_EQ(game.find(HUD, "Content/Found").children().back()->name, "FudgeStandCard") << "the rarest is last";
    // Tiles are named after their card's id, which is how the first tile leads back to its card.
    // Cards that are unlocked by hand come first in this list.
    EXPECT_TRUE(cardOf(game, game.find(HUD, "Unavailable").children().front()->name).IsManuallyUnlocked());
}

TEST(CardsFlow, AHeaderStaysAtTheTopUntilTheNextPushesItOut) {
    Driver game({.level = 8});
    openTabOf(game, "Cards");
    SceneObject& first = game.find(HUD, "FoundHeader");
    SceneObject& second = game.find(HUD, "NotFoundHeader");
    Rectangle& content = first.parent()->get<ScrollView>()->content();
    // The headers' positions are measured against the fixed frame of the scroll view, not against
    // the content that moves. y grows upward, which makes the distance down to the second header
    // positive.
    const float top = first.localPosition().y, distance = top - second.localPosition().y;
    const Vec2 start = content.anchoredPosition();
    const auto scrollTo = [&](float y) {
        content.setAnchoredPosition(start + Vec2{0, y});
        game.frame();
        game.picture(format("scrolled-{}", int(y)));
    };
    scrollTo(distance - 300);
    EXPECT_NEAR(first.localPosition().y, top, 0.1);
    // The second header has come within 40 units of the top. The first must have been pushed up
    // far enough that they do not overlap: the distance between them is at least its height.
    scrollTo(distance - 40);
    EXPECT_GE(first.localPosition().y - second.localPosition().y, first.rectangle()->size().y);
    scrollTo(distance + 200);
    EXPECT_NEAR(second.localPosition().y, top, 0.1);
}

TEST(CardsFlow, WhatIsMissingIsOfferedAndUpgradesOnlyWhileThePopupIsOpen) {
    Driver game({.level = 3});
    const auto& offers = game.record<UIShowNotEnoughResourcesPopupEvent>();
    const CardInstance& card = cardOf(game, "FudgeCard");
    // In the first round the popup is closed before the purchase arrives and the level stays; in
    // the second it is open and the level rises by one, as !closes adds 0 or 1.
    for (const bool closes : {true, false}) {
        const int level = card.CardLevel();
        // A negative grant takes all copies, so the offer has to name the full cost of the
        // upgrade.
        publish(GrantCardsEvent{.AllCardsToGrant = {{"FudgeCard", -card.CardAmount()}}});
        publish(UIShowCardInfoPopupEvent{.CardID = "FudgeCard"});
        game.tap(POPUP_CARD_INFO, "Buy");
        ASSERT_FALSE(offers.empty());
        EXPECT_EQ(offers.back().MissingCardsCount, (CardCopies{"FudgeCard", card.GetNextUpgradeCostCards()}));
        if (closes) game.backToLevel();
        makeUpgradable(game, "FudgeCard");
        // Sends back the asker from the offer, which ties the purchase to the popup that made it.
        publish(MissingResourcesPurchasedEvent{offers.back().Asker});
        EXPECT_EQ(card.CardLevel(), level + !closes);
    }
}

// After the upgrade, a price in gems appears where the Upgrade button was. Further quick taps must not pay it.
TEST(CardsFlow, AFingerThatTapsOnAndOnUpgradesAndSpendsNoGems) {
    Driver game({.level = 3});
    makeUpgradable(game, "FudgeCard");
    game.grant(CurrencyTypes::Gem, 10'000);
    const int level = cardOf(game, "FudgeCard").CardLevel();
    const double gems = game.wallet(CurrencyTypes::Gem);
    publish(UIShowCardInfoPopupEvent{.CardID = "FudgeCard"});
    game.waitFor(POPUP_CARD_INFO);
    const Rectangle& upgrade = *game.find(POPUP_CARD_INFO, "Buy").rectangle();
    // The point is fixed in screen coordinates before the first tap, because the button does not
    // stay what it is. It lies a quarter of the width left of the centre: for a button 400 wide,
    // that is 100 units.
    const Vec2 leftPart = upgrade.toScreen(upgrade.rect().center() - Vec2{0.25f * upgrade.rect().width, 0});
    // Thirty taps, each followed by 0.2 seconds, last six seconds, so they go on well after the
    // upgrade has been bought.
    for (int i = 0; i < 30; ++i) {
        game.tapScreen(leftPart);
        game.wait(0.2);
    }
    EXPECT_EQ(cardOf(game, "FudgeCard").CardLevel(), level + 1);
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems);

    // The same point is tapped after a pause and does spend gems. Without this, the test would
    // also pass if the taps missed the price.
    game.wait(3);
    game.tapScreen(leftPart);
    EXPECT_LT(game.wallet(CurrencyTypes::Gem), gems) << "who pauses means it";
}

TEST(CardsFlow, WhatCannotBeShownOpensNothing) {
    Driver game({.level = 3});
    const auto& reports = game.record<UpgradedItemAnalyticEvent>();
    int finished = 0;
    // Asks for an upgrade whose popup must not appear, and counts the callbacks of both calls in
    // one counter.
    const auto upgrade = [&](const char* id) {
        publish(UIShowCardUpgradePopupEvent{.CardID = id, .OnFinished = {Life::always(), [&finished] { ++finished; }}});
        EXPECT_FALSE(game.shows(POPUP_CARD_UPGRADE));
    };
    game.expectError("Nonsense");
    publish(UIShowCardInfoPopupEvent{.CardID = "Nonsense"});
    EXPECT_FALSE(game.shows(POPUP_CARD_INFO));
    // A card that is not found cannot be upgraded. No report is made, but OnFinished still has to
    // run, or the caller would wait for ever; that is the first of the two calls counted below.
    upgrade("BeansCard");
    EXPECT_TRUE(reports.empty());

    // With this flag, the upgrade happens and is reported without its popup.
    UISettings::DebugSkipAllRewardSequences = true;
    makeUpgradable(game, "FudgeCard");
    upgrade("FudgeCard");
    EXPECT_EQ(reports.size(), 1u);
    EXPECT_EQ(finished, 2);
    EXPECT_EQ(game.whatIsHeld(), "");
}

TEST(CardsFlow, AnUpgradeThatUnlocksAnOutfitIsAnnouncedAndCannotBeCutShort) {
    Driver game({.level = 3});
    makeUpgradable(game, "CartCard");
    publish(UIShowCardInfoPopupEvent{.CardID = "CartCard"});
    game.waitFor(POPUP_CARD_INFO);
    EXPECT_FALSE(game.sees(POPUP_CARD_INFO, "HowToWin")) << "there is no wardrobe yet";
    publish(UnlockSystemEvent{SystemUnlockingTypes::PetOutfits});
    publish(UIShowCardInfoPopupEvent{.CardID = "CartCard"});
    EXPECT_EQ(game.text(POPUP_CARD_INFO, "NextOutfit"), "Next outfit: Mint Sprinkles");
    game.tap(POPUP_CARD_INFO, "Buy");
    // This tap comes while the animation runs. Because an outfit is to be announced, the popup
    // must stay, and the Equip button is not there yet; it takes a second Skip to close it.
    game.tap(POPUP_CARD_UPGRADE, "Skip");
    game.wait(0.5);
    EXPECT_FALSE(game.sees(POPUP_CARD_UPGRADE, "Equip"));
    game.wait(2);  // the earlier tap only takes effect after the animation
    EXPECT_TRUE(game.sees(POPUP_CARD_UPGRADE, "Equip"));
    game.tap(POPUP_CARD_UPGRADE, "Skip");
    game.waitUntilGone(POPUP_CARD_UPGRADE, 2);
    EXPECT_FALSE(game.sees(POPUP_CARD_INFO, "NextOutfit"));  // only other cards unlock an outfit at level 3
    EXPECT_FALSE(game.sees(POPUP_CARD_INFO, "HowToWin")) << "it brings no more outfits";
    publish(UIShowCardInfoPopupEvent{.CardID = "GoldGiftCard"});
    EXPECT_EQ(game.text(POPUP_CARD_INFO, "HowToWin/Text"), "At level 4, this card brings your pet an outfit.");
    EXPECT_FALSE(game.sees(POPUP_CARD_INFO, "NextOutfit")) << "its next level brings none";

    publish(UIShowCardInfoPopupEvent{.CardID = "BobbleCard"});
    EXPECT_NE(game.text(POPUP_CARD_INFO, "HowToWin/Text"), game.text(POPUP_CARD_INFO, "Upgrade/Locked"));

    // Both kinds of info are requested at once, and the second text must still be about the
    // outfit.
    publish(UIShowCardRewardInfoPopupEvent{.Amount = 3,
                                           .DizurCardID = "CartCard",
                                           .ShowDizurInfo = true,
                                           .PetOutfitID = "SprinklesMint",
                                           .ShowSyrupInfo = true});
    EXPECT_NE(game.text(POPUP_CARD_REWARDINFO, "Second").find("unlocks the outfit “Mint Sprinkles”."),
              std::string::npos);
}

TEST(CardTile, ShowsTheStateOfItsCard) {
    Driver game({.level = 3});
    CardUI& tile = addCardTile(game);
    giveCards("MintsCard", 1);
    while (cardOf(game, "GummyCard").IncreaseCardLevel()) continue;
    // Each row gives the parts of the tile that must be visible, in the order of the list in the
    // loop. A forced lock beats both a new and an unfound card, while hidesLock turns a locked
    // card into an unfound one: LollipopCard goes from Locked to NotFound.
    const struct {
        const char* card;
        bool forcesLock, hidesLock;
        const char* shown;
    } cases[] = {{"FudgeCard", false, false, "Bar "},        {"MintsCard", false, false, "New Bar "},
                 {"MintsCard", true, false, "Locked "},      {"BeansCard", false, false, "NotFound "},
                 {"BeansCard", true, false, "Locked "},      {"LollipopCard", false, false, "Locked "},
                 {"LollipopCard", false, true, "NotFound "}, {"GummyCard", false, false, "Max "}};
    for (const auto& each : cases) {
        tile.SetCardData(cardOf(game, each.card), each.forcesLock, "", each.hidesLock);
        std::string shown;
        for (const std::string part : {"New", "Bar", "NotFound", "Locked", "Max"})
            if (tile.object().child("Face/" + part)->active()) shown += part + " ";
        EXPECT_EQ(shown, each.shown) << each.card;
    }
    // The tile still shows GummyCard from the last row. Its bar must be full, although there is no
    // next upgrade to measure it against.
    EXPECT_EQ(tile.object().child("Face/Bar")->get<FillBar>()->Amount(), 1) << "the highest level costs nothing";
}

TEST(CardTile, WearsWhatItsCampaignGivesToItsRarity) {
    Driver game({.level = 3});
    CardUI& tile = addCardTile(game);
    // This is a reference into the live settings. A change made through it shows on the tile with
    // the next SetCardData(), which is why the loop calls that again for each border.
    auto& looks = game.service<ConfigService>().NeedDynamicConfig<UICardsSettings>().CardsRarityVarients;
    CardRarityGroup& common = *std::ranges::find(looks, CardRarityTypes::Common, &CardRarityGroup::Rarity);
    common.LayoutGroupColor = Color::hex(0x123456);
    const SceneObject &frame = *tile.object().child("Face/Frame"), &plate = *tile.object().child("Face/Plate");
    for (const char* border : {"", "sign"}) {  // if empty, the border is part of the background image
        common.RarityBoarderSpriteId = border;
        tile.SetCardData(cardOf(game, "FudgeCard"));
        EXPECT_EQ(frame.active(), *border != 0);
    }
    EXPECT_EQ(frame.get<Image>()->sprite(), "sign");
    EXPECT_EQ(plate.get<Image>()->color(), common.LayoutGroupColor);
    tile.SetCardData(cardOf(game, "BeansCard"));
    EXPECT_FALSE(plate.active()) << "it would give away a card that is not found";
}

TEST(CardTile, CountsUpToItsRewardAndCheersOnce) {
    Driver game({.level = 3});
    const auto& cheers = game.record<CardUpgradedUIEvent>();
    CardUI& tile = addCardTile(game);
    makeUpgradable(game, "FudgeCard");
    const int cost = cardOf(game, "FudgeCard").GetNextUpgradeCostCards();
    tile.SetCardData(cardOf(game, "FudgeCard"));
    // The first number is the total to end at, the second the reward within it. The count starts
    // at their difference, 1: with a cost of 10, the bar goes from 1/10 to 15/10.
    tile.SetFakeCardRewardAmount(cost + 5, cost + 4);
    EXPECT_EQ(game.text(HUD, "Tile/Face/Bar"), format("1/{}", cost));
    EXPECT_FALSE(game.sees(HUD, "Tile/Face/Bar/Up")) << "the player would see the end before the count";
    const Task<> counting = tile.PlayCardRewardAmount();
    game.wait(1.5);
    EXPECT_EQ(game.text(HUD, "Tile/Face/Bar"), format("{}/{}", cost + 5, cost));
    EXPECT_TRUE(game.sees(HUD, "Tile/Face/Bar/Up"));
    EXPECT_EQ(cheers.size(), 1u);
}

TEST(CardTile, RecommendsAnUpgradeOnlyOnceItCanBePaid) {
    Driver game({.level = 3});
    CardUI& tile = addCardTile(game);
    giveCards("FudgeCard", -cardOf(game, "FudgeCard").CardAmount());
    tile.SetCardData(cardOf(game, "FudgeCard"));
    for (const bool canBePaid : {false, true}) {
        if (canBePaid) makeUpgradable(game, "FudgeCard");
        // The same request shows the goal while the upgrade cannot be paid and the recommendation
        // once it can. It is made again after the grant, so that the tile decides anew.
        tile.ShowRecommendedBadge(true);
        EXPECT_EQ(game.sees(HUD, "Tile/Face/Recommended"), canBePaid);
        EXPECT_EQ(game.sees(HUD, "Tile/Face/Goal"), !canBePaid);
    }
}

TEST(CardRecommendation, PrefersWhatCanBePaidThenWhatFewGemsBuyThenWhatWorksHere) {
    // Stands in for the level's buildings: a card works here if its id equals `active`.
    struct CardUsage : IBuildingCardUsage {
        std::string active;
        bool HasCardActive(std::string_view id) const override { return id == active; }
        bool HasCardRequiredForGenerator(std::string_view) const override { return false; }
    } usage;
    Driver game;
    const auto recommended = [&] {
        const auto* card = RecommendedCard(game.service<CardService>().GetAllCards(), game.service<GemPrices>(), usage,
                                           Asset<CardSettings>("settings/rewards/Cards")->Recommendation);
        return card ? card->CardID() : "";
    };
    giveCards("CaramelStandCard", 1);
    // Five levels make its next upgrade too dear for a few gems, so nothing is recommended until
    // the card works here. After that, the steps go from the weakest reason to the strongest, and
    // each new card has to displace the one before.
    for (int i = 0; i < 5; ++i) cardOf(game, "CaramelStandCard").IncreaseCardLevel();
    EXPECT_EQ(recommended(), "");
    usage.active = "CaramelStandCard";
    EXPECT_EQ(recommended(), "CaramelStandCard");
    giveCards("FudgeCard", 1);
    EXPECT_EQ(recommended(), "FudgeCard") << "few gems";
    makeUpgradable(game, "BeansCard");
    EXPECT_EQ(recommended(), "BeansCard");
    // Both cards can be paid now and neither is rarer, so their order in GetAllCards() decides.
    makeUpgradable(game, "GummyCard");
    EXPECT_EQ(recommended(), "GummyCard") << "the first of equals";
    makeUpgradable(game, "FudgeStandCard");
    EXPECT_EQ(recommended(), "FudgeStandCard") << "the rarest";
}
