#include <algorithm>

#include "core/save/CurrencyMessages.h"
#include "core/text/NumberText.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/label.h"
#include "engine/canvas/screen.h"
#include "hud/CurrencyBarController.h"
#include "hud/FlyOutController.h"
#include "hud/FlyOutUI.h"
#include "hud/UICounter.h"
#include "hud/api/HudMessages.h"
#include "hud/api/HudPanelIds.h"
#include "ui/api/UiPanelIds.h"
#include "ui/panels_game.h"

namespace {
struct CurrencyBar : PanelsGame, LivingObject {
    CurrencyBar() {
        playLevel();
        on([this](const FlyoutSpriteReachedDestinationEvent&) { ++arrivals; });
        on([this](const FlyoutEndedEvent&) { ++ends; });
        log.text().clear();
    }
    ~CurrencyBar() override { end(); }
    void run(double seconds) { game.game.run(seconds); }
    std::string shown(const char* counter) {
        return hud.child(std::string("CurrencyBar/") + counter + "/Amount")->get<Label>()->text();
    }

    SceneObject& hud = panels.LoadPanel(TollmarkPanelIds::HUD)->object();
    CurrencyBarController& bar = *hud.getBelow<CurrencyBarController>();
    FlyOutController& flyOuts = scope.get<FlyOutController>();
    int arrivals = 0, ends = 0;
};
}  // namespace

TEST_F(CurrencyBar, CountsUpAndTakesAwayAtOnce) {
    bar.SetTotalCurrencyValue(CurrencyTypes::Gem, 100);
    run(1);
    EXPECT_EQ(shown("Gem"), "100");
    bar.SetTotalCurrencyValue(CurrencyTypes::Gem, 2000);
    run(0.1);
    EXPECT_NE(shown("Gem"), "100");
    EXPECT_NE(shown("Gem"), "2,000");
    run(0.6);
    EXPECT_EQ(shown("Gem"), "2,000");
    bar.SetTotalCurrencyValue(CurrencyTypes::Gem, 1500);
    EXPECT_EQ(shown("Gem"), "1,500");
    bar.SetTotalCurrencyValue(CurrencyTypes::Gold, 2345678, true);
    EXPECT_EQ(shown("Gold"), "2.34M");

    auto& flags = *hud.child("CurrencyBar/Syrup")->getBelow<UICounter>();
    for (const double most : {10, 12}) {
        flags.SetTotalAmount(7, false, most);
        run(0.6);
        EXPECT_EQ(shown("Syrup"), format("7/{}", most)) << "the next level has as many, but asks for more";
    }
}

TEST_F(CurrencyBar, LetsAmountsFlyInByTheirIcons) {
    for (const auto& [amount, icons] : {std::pair(3.0, 3), {250.0, 5}, {2.5, 2}, {0.5, 0}}) {
        SCOPED_TRACE(amount);
        bar.SetTotalCurrencyValue(CurrencyTypes::Gem, 1000, true);
        arrivals = 0;
        bar.GrantUICurrency(CurrencyTypes::Gem, amount, true, {300, 300}, false);
        bar.SetTotalCurrencyValue(CurrencyTypes::Gem, 1000 + amount);
        run(0.5);
        if (icons) EXPECT_EQ(shown("Gem"), "1,000") << "it is still on its way";
        run(2);
        EXPECT_EQ(arrivals, icons);
        EXPECT_EQ(shown("Gem"), ToNormalSeparatorString(1000 + amount));
        EXPECT_EQ(flyOuts.ActiveFlyOutsCount, 0);
    }
    EXPECT_EQ(log.text(), "");
}

TEST_F(CurrencyBar, PunchesItsIconAtAnArrival) {
    const SceneObject& icon = *hud.child("CurrencyBar/Gem/Icon");
    bar.GrantUICurrency(CurrencyTypes::Gem, 1, true, {300, 300}, false);
    float largest = 0;
    for (int i = 0; i < 300; ++i) {
        game.game.frame(0.01);
        largest = std::max(largest, icon.localScale().x);
    }
    EXPECT_GT(largest, 1.15f);
    EXPECT_FLOAT_EQ(icon.localScale().x, 1);
}

TEST_F(CurrencyBar, KeepsOneEffectForArrivalsUntilItIsReset) {
    UICounter& counter = *hud.child("CurrencyBar/Gem")->get<UICounter>();
    int added = 0;
    on(counter.OnParticleSystemAdded, [&added](ParticleSystem&) { ++added; });
    bar.GrantUICurrency(CurrencyTypes::Gem, 100, true, {300, 300}, false);
    run(2.5);
    EXPECT_EQ(added, 1);
    ::run(bar.ResetFlyouts());
    EXPECT_EQ(counter.PooledPFXObjects().size(), 1u) << "not yet";
    run(0.2);
    EXPECT_TRUE(counter.PooledPFXObjects().empty());
}

TEST_F(CurrencyBar, WaitsForAllOfSeveralFlyOuts) {
    bar.SetTotalCurrencyValue(CurrencyTypes::Gem, 0, true);
    bar.GrantUICurrency(CurrencyTypes::Gem, 100, true, {300, 300}, false);
    bar.SetTotalCurrencyValue(CurrencyTypes::Gem, 100);
    run(0.6);
    bar.GrantUICurrency(CurrencyTypes::Gem, 100, true, {300, 300}, false);
    bar.SetTotalCurrencyValue(CurrencyTypes::Gem, 200);
    while (ends < 1) run(0.02);
    run(0.01);
    EXPECT_NE(shown("Gem"), "200");
    run(2);
    EXPECT_EQ(ends, 2);
    EXPECT_EQ(shown("Gem"), "200");
}

TEST_F(CurrencyBar, HoldsBackWhatARewardWillShow) {
    bar.SetReserveCurrencyAmount(CurrencyTypes::Gem, 100);
    bar.SetTotalCurrencyValue(CurrencyTypes::Gem, 1000, true);
    EXPECT_EQ(shown("Gem"), "900");
    bar.GrantUICurrency(CurrencyTypes::Gem, 150, true, {300, 300}, true);
    bar.SetTotalCurrencyValue(CurrencyTypes::Gem, 1000);
    run(2.5);
    EXPECT_EQ(shown("Gem"), "1,000");
    bar.GrantUICurrency(CurrencyTypes::Trophy, 1, true, {}, true);
    EXPECT_TRUE(log.has("Currency bar controller does not have a counter for Trophy"));
}

TEST_F(CurrencyBar, LiesAbovePopupsThatPay) {
    const Canvas& canvas = *bar.object().get<Canvas>();
    const Canvas& popup = *panels.LoadPanel(TollmarkPanelIds::POPUP_EXIT)->object().get<Canvas>();
    panels.Show(TollmarkPanelIds::POPUP_EXIT);
    const auto liesInFront = [&](const Canvas* one) {
        const auto& all = Screen::current().canvases();
        return std::ranges::find(all, one) > std::ranges::find(all, &popup);
    };
    publish(UpdateGameStateEvent{.GameState = GameStateTypes::OfflineEarnings});
    EXPECT_TRUE(liesInFront(&canvas) && liesInFront(&*flyOuts.Canvas()));
    publish(UpdateGameStateEvent{.GameState = GameStateTypes::MainGameplay});
    EXPECT_FALSE(liesInFront(&canvas));
}

// Each fly-out has its own label, even after several resets.
TEST_F(CurrencyBar, HasALabelForEachAmount) {
    const auto labels = [&] {
        int count = 0;
        for (auto* label : findAll<FlyOutAmountUI>()) count += label->object().active();
        return count;
    };
    for (int round = 0; round < 3; ++round) {
        for (int i = 0; i < 12; ++i) flyOuts.ActivateFlyoutAmount(FlyoutTypes::Currency, {300, 300, 0}, "+1");
        EXPECT_EQ(labels(), 12);
        run(0.2);
        flyOuts.ResetFlyouts();
        EXPECT_EQ(labels(), 0);
    }
    flyOuts.ActivateFlyoutAmount(FlyoutTypes::Currency, {300, 300, 0}, "+1");
    run(1.5);
    EXPECT_EQ(labels(), 0);
}
