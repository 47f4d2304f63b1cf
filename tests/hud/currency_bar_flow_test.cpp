#include <gtest/gtest.h>

#include "core/config/CampaignSettings.h"
#include "core/save/CurrencyMessages.h"
#include "core/text/NumberText.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/unlocks/SystemUnlockingSettings.h"
#include "engine/canvas/image.h"
#include "hud/FlyOutUI.h"
#include "hud/api/HudMessages.h"
#include "support/driver.h"
#include "ui/TollmarkPanelIds.h"

// The balance has grown before the bar hears that something flies there.
TEST(CurrencyBarOfAGame, ShowsEachCurrencyWhereItsIconsFlyTo) {
    const struct {
        CurrencyTypes currency;
        std::string counter, sprite;
        double amount;
    } cases[] = {{CurrencyTypes::Gem, "Gem", "gem", 250},
                 {CurrencyTypes::Elixir, "Elixir", "elixir", 370},
                 {CurrencyTypes::Syrup, "Syrup", "syrup", 490},
                 {CurrencyTypes::Gold, "Gold", "gold", 8.25e9}};
    Driver game;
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
    game.tap(hud, "Gem/Plus");
    ASSERT_EQ(shop.size(), 2u);
    EXPECT_EQ(shop[0].group, ShopGroups::Elixir);
    EXPECT_EQ(shop[1].group, ShopGroups::Gems);
    publish(DisableGoToButtonsEvent{true});
    EXPECT_FALSE(game.sees(hud, "Gem/Plus"));
}
