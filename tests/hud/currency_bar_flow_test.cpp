#include <gtest/gtest.h>

#include <algorithm>

#include "account/api/AccountPanelIds.h"
#include "app/api/GameModeMessages.h"
#include "core/config/CampaignSettings.h"
#include "core/save/CurrencyMessages.h"
#include "core/text/NumberText.h"
#include "core/time/GameStateHold.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/unlocks/SystemUnlockingSettings.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/image.h"
#include "engine/canvas/screen.h"
#include "hud/FlyOutController.h"
#include "hud/FlyOutUI.h"
#include "hud/api/HudMessages.h"
#include "hud/api/HudPanelIds.h"
#include "support/driver.h"

// The balance changes before the bar is told about the fly-out. The bar must not show the new balance early.
TEST(CurrencyBarOfAGame, ShowsEachCurrencyWhereItsIconsFlyTo) {
    const struct {
        CurrencyTypes currency;
        std::string counter, sprite;
        double amount;
    } cases[] = {{CurrencyTypes::Gem, "Gem", "gem", 250},
                 {CurrencyTypes::Elixir, "Elixir", "elixir", 370},
                 {CurrencyTypes::Syrup, "Syrup", "syrup", 490},
                 {CurrencyTypes::Gold, "Gold", "gold", 8.25e9}};
    Driver game({.level = 4});
    game.frameSeconds = 1.0 / 60;
    const auto& arrivals = game.record<FlyoutSpriteReachedDestinationEvent>();
    for (const auto& [currency, counter, sprite, amount] : cases) {
        SCOPED_TRACE(counter);
        const auto shown = [&] { return game.text(TollmarkPanelIds::HUD, "CurrencyBar/" + counter + "/Amount"); };
        const SceneObject& icon = game.find(TollmarkPanelIds::HUD, "CurrencyBar/" + counter + "/Icon");
        EXPECT_EQ(icon.get<Image>()->sprite(), sprite);
        const std::string before = shown();
        const size_t arrived = arrivals.size();
        publish(GrantCurrencyEvent{
            .Type = currency, .Amount = amount, .ShowFlyout = true, .Pos = {300, 300, 0}, .ScreenSpace = true});
        game.wait(0.5);
        if (currency != CurrencyTypes::Gold) EXPECT_EQ(shown(), before) << "it is still on its way";

        float nearest = 1e9;
        for (const double end = game.time() + 2; game.time() < end; game.frame()) {
            for (const FlyOutUI* flying : findAll<FlyOutUI>()) {
                if (flying->running() && flying->SpriteImage->sprite() == sprite)
                    nearest = std::min(nearest, length(flying->object().position() - icon.position()));
            }
        }
        EXPECT_LT(nearest, 30) << "pixels";
        EXPECT_GT(arrivals.size(), arrived);
        EXPECT_EQ(shown(), ToAbbreviatedString(game.wallet(currency)));
    }
}

TEST(CurrencyBarOfAGame, HasSyrupOnceThatIsOfUse) {
    const auto seesSyrup = [](const Driver& game) { return game.sees(TollmarkPanelIds::HUD, "CurrencyBar/Syrup"); };
    EXPECT_TRUE(seesSyrup(Driver({.level = 4})));
    Driver game({.level = 3});
    EXPECT_FALSE(seesSyrup(game));
    const auto place = [&](const char* icon) { return game.find(TollmarkPanelIds::HUD, icon).position().x; };
    const float middle = Screen::current().size().x / 2;
    EXPECT_NEAR(place("CurrencyBar/Gold") + place("CurrencyBar/Gem"), 2 * middle, 12)
        << "the others stand in the middle";
    game.grant(CurrencyTypes::Syrup, 5);
    game.restart();
    EXPECT_TRUE(seesSyrup(game));
}

TEST(CurrencyBarOfAGame, IsNotCoveredByWhatRisesInTheLevel) {
    Driver game;
    const float bar = game.find(TollmarkPanelIds::HUD, "CurrencyBar/Gold").position().y;
    for (const FlyoutTypes type : {FlyoutTypes::Currency, FlyoutTypes::Ability}) {
        SCOPED_TRACE(enumName(type));
        game.service<FlyOutController>().ActivateFlyoutAmount(type, {200, bar, 0}, "+52.8K");
        float highest = 0;
        for (int frame = 0; frame < 20; ++frame) {
            game.frame();
            for (const FlyOutAmountUI* amount : findAll<FlyOutAmountUI>()) {
                const Rectangle& shape = Rectangle::of(amount->object());
                if (amount->running()) highest = std::max(highest, shape.toScreen(shape.rect().corner(1)).y);
            }
        }
        EXPECT_GT(highest, 0);
        const Rectangle& counter = Rectangle::of(game.find(TollmarkPanelIds::HUD, "CurrencyBar/Gold"));
        EXPECT_LT(highest, counter.toScreen(counter.rect().corner(0)).y);
        game.wait(2);
    }
}

TEST(CurrencyBarOfAGame, LeadsToTheShopOnceThatIsOpen) {
    constexpr PanelID hud = TollmarkPanelIds::HUD;
    Driver game({.prepare = [](Scope&) {
        Asset<CampaignSettings>("settings/app/MainCampaign")->SystemUnlockingSettings->AllSystemsForcedLocked.clear();
    }});
    EXPECT_FALSE(game.sees(hud, "Gem/Plus"));
    game.service<SystemUnlockingService>().ToggleSystemUnlocks(SystemUnlockingTypes::Store);
    EXPECT_TRUE(game.sees(hud, "Gem/Plus"));

    const auto& shop = game.record<UIShowShopEvent>();
    game.tap(hud, "Elixir/Plus");
    game.backToLevel();
    game.tap(hud, "Gem/Plus/Reach");  // taps the amount
    ASSERT_EQ(shop.size(), 2u);
    EXPECT_EQ(shop[0].group, ShopGroups::Elixir);
    EXPECT_EQ(shop[1].group, ShopGroups::Gems);
    for (const bool isDisabled : {true, false}) {  // as when a popup opens and closes
        publish(DisableGoToButtonsEvent{isDisabled});
        EXPECT_EQ(game.sees(hud, "Gem/Plus"), !isDisabled);
    }
}

TEST(CurrencyBarOfAGame, StandsStillWhileARewardIsHeld) {
    for (const bool isHeldFirst : {true, false}) {
        Driver game;
        game.frameSeconds = 1.0 / 60;
        game.grant(CurrencyTypes::Gem, 900 - game.wallet(CurrencyTypes::Gem));
        game.wait(1);
        std::vector<std::string> shown;
        const auto watch = [&](double seconds) {
            for (const double end = game.time() + seconds; game.time() < end; game.frame()) {
                const std::string now = game.text(TollmarkPanelIds::HUD, "CurrencyBar/Gem/Amount");
                if (shown.empty() || shown.back() != now) shown.push_back(now);
            }
        };
        const GrantCurrencyEvent reward{.Type = CurrencyTypes::Gem, .Amount = 500};
        if (!isHeldFirst) publish(reward);
        publish(SetUICurrencyReserveEvent{CurrencyTypes::Gem, 500});
        publish(SetUICurrencyReserveEvent{CurrencyTypes::Flag, 1});  // this currency has no counter
        if (isHeldFirst) {
            publish(reward);
        } else {
            game.frame();  // the counter starts to count up in this frame
        }
        watch(1);
        publish(ReleaseReserveHudCurrencyEvent{CurrencyTypes::Gem, 500, true, {300, 300, 0}});
        watch(0.4);
        EXPECT_EQ(shown, std::vector<std::string>{"900"}) << isHeldFirst;
        watch(3);
        EXPECT_EQ(shown.back(), "1,400");
    }
}

TEST(CurrencyBarOfAGame, IsNotAheadOfWhatFliesInWhenAPopupOpens) {
    Driver game;
    const auto shown = [&] { return game.text(TollmarkPanelIds::HUD, "CurrencyBar/Gem/Amount"); };
    const std::string before = shown();
    publish(GrantCurrencyEvent{
        .Type = CurrencyTypes::Gem, .Amount = 500, .ShowFlyout = true, .Pos = {300, 300, 0}, .ScreenSpace = true});
    const GameStateHold popup(GameStateTypes::GenericWithCurrencyUI);
    game.wait(0.4);
    EXPECT_EQ(shown(), before);
    game.wait(3);
    EXPECT_EQ(shown(), ToAbbreviatedString(game.wallet(CurrencyTypes::Gem)));
}

TEST(FlyOuts, AreSeenWithoutTheHud) {
    Driver game;
    SceneObject& hud = game.find(TollmarkPanelIds::HUD);
    hud.setActive(false);
    auto& flyOuts = game.service<FlyOutController>();
    flyOuts.ActivateFlyoutAmount(FlyoutTypes::Currency, {300, 300, 0}, "+1");
    EXPECT_EQ(std::ranges::count_if(findAll<FlyOutAmountUI>(), &FlyOutAmountUI::running), 1);
    hud.setActive(true);

    // While a popup is open, the level starts no new fly-outs, because they would cover the popup.
    const GameStateHold popup(GameStateTypes::GenericWithCurrencyUI);
    flyOuts.ActivateFlyoutAmount(FlyoutTypes::Ability, {300, 300, 0}, "+1");
    EXPECT_EQ(std::ranges::count_if(findAll<FlyOutAmountUI>(), &FlyOutAmountUI::running), 1);
}

TEST(FlyOuts, SayTheSameOnlyOnceAndBesideTheSideButtons) {
    Driver game;
    const Rectangle& button = *game.find(TollmarkPanelIds::HUD, "Settings").rectangle();
    for (const float y : {300.f, 400.f, 500.f}) {
        game.service<FlyOutController>().ActivateFlyoutAmount(FlyoutTypes::Ability, {10, y, 0}, "",
                                                              LocID("Drop_NothingToDig"));
        game.wait(0.3);
    }
    game.picture("nothing to dig");
    const auto amounts = findAll<FlyOutAmountUI>();
    EXPECT_EQ(std::ranges::count_if(amounts, &FlyOutAmountUI::running), 1);
    const Rectangle& word = Rectangle::of((*std::ranges::find_if(amounts, &FlyOutAmountUI::running))->object());
    EXPECT_GT(word.toScreen(word.rect().corner(0)).x, button.rect().width * 0.5f);
}

TEST(FlyOuts, RiseAboveTheTabs) {
    Driver game;
    const Rectangle& tab = *game.find(TollmarkPanelIds::HUD, "Tabs/Quarry/Open").rectangle();  // the tallest tab
    for (const float y : {-50.f, 60.f}) {
        game.service<FlyOutController>().ActivateFlyoutAmount(FlyoutTypes::Ability, {270, y, 0}, "",
                                                              LocID("Drop_NothingToDig"));
        game.wait(0.3);
        game.picture("nothing_to_dig_at_the_tabs");
        const auto amounts = findAll<FlyOutAmountUI>();
        const auto word = std::ranges::find_if(amounts, &FlyOutAmountUI::running);
        ASSERT_NE(word, amounts.end());
        const Rectangle& shape = Rectangle::of((*word)->object());
        EXPECT_GE(shape.toScreen(shape.rect().corner(0)).y, tab.toScreen(tab.rect().corner(1)).y - 1);
        game.wait(2);
    }
}

TEST(FlyOuts, OfTheLevelStayBehindPanels) {
    Driver game;
    const auto pay = [&](bool isOnScreen) {
        publish(GrantCurrencyEvent{.Type = CurrencyTypes::Gem,
                                   .Amount = 500,
                                   .ShowFlyout = true,
                                   .Pos = isOnScreen ? Vec3{300, 300, 0} : Vec3{3, 0, 4},
                                   .ScreenSpace = isOnScreen});
        game.wait(0.5);
    };
    const auto canvasesInUse = [] {
        std::vector<const Canvas*> canvases;
        for (const FlyOutUI* icon : findAll<FlyOutUI>()) {
            if (icon->running()) canvases.push_back(icon->object().getAbove<Canvas>());
        }
        return canvases;
    };
    pay(false);
    game.tap(TollmarkPanelIds::HUD, "Settings");
    game.wait(0.1);
    game.picture("sums_behind_settings");
    const auto& canvases = Screen::current().canvases();  // from back to front
    const auto popup = std::ranges::find(canvases, game.find(TollmarkPanelIds::POPUP_SETTINGS).getAbove<Canvas>());
    ASSERT_FALSE(canvasesInUse().empty());
    for (const Canvas* canvas : canvasesInUse()) EXPECT_LT(std::ranges::find(canvases, canvas), popup);
    game.wait(3);
    pay(false);
    publish(TriggerGenericFlyoutEvent{
        .FlyoutType = FlyoutTypes::Ability, .Position = {3, 0, 4}, .Message = "Best friends!"});
    game.wait(0.2);
    EXPECT_TRUE(canvasesInUse().empty()) << "nobody sees where it comes from";
    EXPECT_TRUE(std::ranges::none_of(findAll<FlyOutAmountUI>(), &Component::running)) << "the same for a word";
    pay(true);
    ASSERT_FALSE(canvasesInUse().empty());
    for (const Canvas* canvas : canvasesInUse()) EXPECT_EQ(canvas->layer(), "AbovePopups");
}

TEST(CurrencyBarOfAGame, ForgetsWhatWasHeldWhenTheLevelIsLoadedAnew) {
    Driver game;
    game.grant(CurrencyTypes::Gem, 900 - game.wallet(CurrencyTypes::Gem));
    publish(SetUICurrencyReserveEvent{CurrencyTypes::Gem, 500});
    publish(LoadMiningGameEvent());
    game.wait(5);
    game.backToLevel();
    EXPECT_EQ(game.text(TollmarkPanelIds::HUD, "CurrencyBar/Gem/Amount"), "900");
}
