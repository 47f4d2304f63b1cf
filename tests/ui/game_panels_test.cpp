#include "account/api/AccountPanelIds.h"
#include "app/api/AppPanelIds.h"
#include "app/start/SplashScreen.h"
#include "engine/canvas/button.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/group.h"
#include "engine/canvas/label.h"
#include "engine/platform/events.h"
#include "hud/HUD.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/LevelMessages.h"
#include "localisation/LocManager.h"
#include "outside/ConsentPlatform.h"
#include "outside/billing/LocalBilling.h"
#include "presentation/api/CelebrationMessages.h"
#include "presentation/input/GameStateService.h"
#include "rewards/api/RewardsPanelIds.h"
#include "shop/purchases/IAPProduct.h"
#include "shop/purchases/PlatformStore.h"
#include "support/driver.h"
#include "ui/api/SystemPopupMessages.h"
#include "ui/api/UiPanelIds.h"
#include "ui/panels_game.h"
#include "ui/widgets/FillBar.h"

namespace Ids = TollmarkPanelIds;

struct GamePanels : PanelsGame, LivingObject {
    ~GamePanels() override { end(); }
    PanelSet shown() { return panels.ActivePanels(); }
    void pressBack() {
        publish(BackKeyPressed());
        game.game.run(0.3);
    }
    static std::string look(UIPanel& popup) {
        std::string seen;
        for (const char* name : {"Error", "NoInternet", "SlowInternet"})
            seen += popup.object().child(name)->active() ? name : "";
        return seen;
    }
};

TEST_F(GamePanels, TheirMessagesOpenThemOnceWithWhatTheySay) {
    playLevel();
    EXPECT_EQ(panels.GetPanel(Ids::POPUP_ERROR), nullptr);
    publish(InternetNotReachableEvent());
    UIPanel* popup = panels.GetPanel(Ids::POPUP_ERROR);
    ASSERT_TRUE(popup);
    EXPECT_EQ(look(*popup), "NoInternet") << "the message that made it";
    EXPECT_TRUE(popup->object().activeInHierarchy());
    publish(SlowInternetEvent());
    EXPECT_EQ(look(*popup), "SlowInternet");
    publish(UIShowErrorPopupEvent());
    EXPECT_EQ(look(*popup), "Error");
    EXPECT_EQ(panels.GetPanel(Ids::POPUP_ERROR), popup);
    EXPECT_EQ(shown(), (PanelSet{Ids::HUD, Ids::POPUP_ERROR}));
}

TEST_F(GamePanels, TheBackKeyClosesWhatLiesOnTop) {
    playLevel();
    pressBack();
    EXPECT_EQ(shown(), (PanelSet{Ids::HUD, Ids::POPUP_EXIT}));
    pressBack();
    EXPECT_EQ(shown(), PanelSet{Ids::HUD});

    panels.Show(Ids::POPUP_EXIT);
    panels.Show(Ids::POPUP_ERROR);
    pressBack();
    EXPECT_EQ(shown().size(), 3u) << "an error is there to stay, and keeps what lies below";
    panels.HideAllExcept(Ids::HUD);

    int returns = 0;
    on([&returns](const UIHUDEvent&) { ++returns; });
    publish(UpdateGameStateEvent{.GameState = GameStateTypes::Store});
    pressBack();
    EXPECT_EQ(returns, 1);
    publish(UpdateGameStateEvent{.GameState = GameStateTypes::ChestOpening});
    pressBack();
    EXPECT_EQ(returns, 1);
    EXPECT_EQ(shown(), PanelSet{Ids::HUD});
}

TEST(ThePlayer, CanLeaveOrStay) {
    Driver game;
    game.back();
    game.waitFor(Ids::POPUP_EXIT);
    for (int i = 0; i < 40; ++i) {
        EXPECT_FALSE(game.service<GameStateService>().IsOnMainHudAndNotInteracting(true)) << "something comes unasked";
        game.frame();
    }
    game.tap(Ids::POPUP_EXIT, "Stay");
    game.waitUntilGone(Ids::POPUP_EXIT);
    EXPECT_FALSE(game.wantsToQuit());
    game.back();
    game.tap(Ids::POPUP_EXIT, "Quit");
    EXPECT_TRUE(game.wantsToQuit());
}

TEST(ThePlayer, LeavesOnlySomePanelsByTheBackKey) {
    Driver game;
    const struct {
        PanelID panel;
        bool closes;
    } cases[] = {{Ids::POPUP_SETTINGS, true},
                 {Ids::POPUP_RATE_US, false},
                 {Ids::POPUP_CREDITS, false},
                 {Ids::POPUP_INVENTORY_USE, false}};
    for (const auto& [panel, closes] : cases) {
        game.service<UIPanelService>().Show(panel);
        game.frame();
        game.back();
        game.wait(0.5);
        EXPECT_EQ(game.shows(panel), !closes) << panel.ToString();
        game.service<UIPanelService>().HideAllExcept(Ids::HUD);
    }
}

TEST(ThePlayer, ChoosesALanguageByItsOwnName) {
    const auto textOf = [](SceneObject& object) { return object.getBelow<Label>()->text(); };
    Driver game;
    auto& panels = game.service<UIPanelService>();
    panels.Show(Ids::POPUP_LANGUAGE_SETTINGS);
    panels.LoadPanel(Ids::POPUP_EXIT);
    game.waitFor(Ids::POPUP_LANGUAGE_SETTINGS);
    const auto buttons = game.find(Ids::POPUP_LANGUAGE_SETTINGS, "Languages").allBelow<Button>();
    ASSERT_EQ(buttons.size(), size_t(LocLanguagesCount));
    for (const auto& [language, name, stay] :
         {std::tuple(LocLanguages::German, "Deutsch", "Bleiben"), std::tuple(LocLanguages::Japanese, "日本語", "残る"),
          std::tuple(LocLanguages::English, "English", "Stay")}) {
        EXPECT_EQ(textOf(buttons[int(language)]->object()), name);
        game.tap(buttons[int(language)]->object());
        EXPECT_EQ(textOf(game.find(Ids::POPUP_EXIT, "Stay")), stay) << "also what is not shown";
        for (size_t i = 0; i < buttons.size(); ++i)
            EXPECT_EQ(buttons[i]->interactable(), i != size_t(language)) << name << i;
    }
}

TEST_F(GamePanels, OthersCanWaitUntilNothingIsInTheWay) {
    playLevel();
    std::vector<PanelID> seen;
    EXPECT_FALSE(panels.NotShowingPanels({}));
    EXPECT_TRUE(panels.NotShowingPanels({Ids::HUD}, &seen));
    panels.Show(Ids::POPUP_EXIT);
    for (int frame = 0; frame < 3; ++frame) EXPECT_FALSE(panels.NotShowingPanels({Ids::HUD}, &seen));
    EXPECT_EQ(seen.size(), 1u) << "however long somebody waits";
    panels.Hide(Ids::POPUP_EXIT);
    EXPECT_TRUE(panels.NotShowingPanels({Ids::HUD}));
    EXPECT_FALSE(panels.NotShowingPanels({Ids::HUD}, &seen)) << "it can still be seen";
    game.game.run(0.3);
    EXPECT_TRUE(panels.NotShowingPanels({Ids::HUD}, &seen));

    int calls = 0;
    run(panels.WaitForPopups(callback([&calls] { ++calls; })));
    EXPECT_EQ(calls, 1);
    publish(UpdateGameStateEvent{.GameState = GameStateTypes::Store});
    run(panels.WaitForPopups(callback([&calls] { ++calls; })));
    game.game.run(0.1);
    EXPECT_EQ(calls, 1);
    publish(UpdateGameStateEvent{.ReturnToLastState = true});
    game.game.run(0.1);
    EXPECT_EQ(calls, 2);
}

TEST_F(GamePanels, TheEndOfALevelIsCelebratedWithoutThem) {
    playLevel();
    struct WorldCanvas : Canvas {
        WorldCanvas() { _space = CanvasSpace::World; }
    };
    auto& canvas = (new SceneObject(scope, "Badge"))->add<WorldCanvas>();
    publish(PlayEndLevelCelebrationEvent());
    EXPECT_FALSE(canvas.enabled());
    EXPECT_EQ(shown(), PanelSet{Ids::POPUP_SCREENFADER});
    publish(LevelLoadedEvent());
    EXPECT_TRUE(canvas.enabled());

    panels.Show(Ids::HUD);
    const Canvas* hud = panels.GetPanel(Ids::HUD)->object().get<Canvas>();
    panels.HideUI_ScreenSpace();
    EXPECT_FALSE(hud->enabled());
    EXPECT_TRUE(canvas.enabled());
    panels.ShowUI_All();
    EXPECT_TRUE(hud->enabled());
}

TEST_F(GamePanels, TheSplashScreenShowsHowFarTheStartIs) {
    SceneObject& splash = panels.GetPanel(Ids::SPLASH_SCREEN)->object();
    const auto step = [&] { return splash.child("Step")->get<Label>()->text(); };
    SplashScreen::CurrentLoadingStep = 6;
    game.game.run(1);
    EXPECT_EQ(splash.child("Bar")->get<FillBar>()->Amount(), 0.5f);
    EXPECT_EQ(step(), "Winding the clock…");

    content.faults["Default"] = {.step = SimulatedContentFault::Download, .error = "", .delay = 1};
    run(scope.get<AddressableGroupDownloader>().DownloadAddressableGroup());
    SplashScreen::CurrentLoadingStep = 10;
    game.game.run(0.5);
    EXPECT_EQ(step(), "Unpacking the sweets: 75%");
    game.game.run(1);
    EXPECT_EQ(step(), "Unpacking the sweets: 100%");
}

TEST_F(GamePanels, TheSplashScreenFadesOverWhatIsPlayedAlready) {
    SceneObject& splash = panels.GetPanel(Ids::SPLASH_SCREEN)->object();
    const Canvas& canvas = *splash.get<Canvas>();
    const auto opacity = [&] { return splash.get<CanvasGroup>()->alpha(); };
    panels.Hide(Ids::SPLASH_SCREEN);
    EXPECT_FALSE(canvas.coversAll() || canvas.takesPresses());
    game.game.run(0.1);
    EXPECT_GT(opacity(), 0);
    EXPECT_LT(opacity(), 1);
    panels.Show(Ids::SPLASH_SCREEN);  // the player leaves the level during the fade
    game.game.run(0.3);
    EXPECT_TRUE(canvas.coversAll() && canvas.takesPresses());
    EXPECT_EQ(opacity(), 1);
}

// If the game takes too long to start, the player is told why, once, after a minute or two.
struct SlowStart : GamePanels {
    std::string told;
    SlowStart() {
        on([this](const InternetNotReachableEvent&) { told += "no internet "; });
        on([this](const UIShowErrorPopupEvent&) { told += "error "; });
        on([this](const SlowInternetEvent&) { told += "slow "; });
    }
    std::string toldAfter(double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.5) game.game.frame(0.5);
        return std::exchange(told, "");
    }
    void loadContent() {
        run(scope.get<AddressableGroupDownloader>().DownloadAddressableGroup());
        game.wait(scope.get<TollmarkPlayfabService>().WaitForInitialized());
    }
    void showAgain() {
        panels.Hide(Ids::SPLASH_SCREEN);
        panels.Show(Ids::SPLASH_SCREEN);
    }
};

TEST_F(SlowStart, IsExplainedByWhatIsMissing) {
    EXPECT_EQ(toldAfter(200), "") << "content is still on its way";
    loadContent();
    showAgain();
    EXPECT_EQ(toldAfter(119), "");
    EXPECT_EQ(toldAfter(100), "slow ");

    showAgain();
    scope.get<TollmarkPlayfabService>().IsInitialized = false;
    EXPECT_EQ(toldAfter(59), "");
    EXPECT_EQ(toldAfter(200), "no internet ");

    showAgain();
    scope.get<TollmarkPlayfabService>().IsInitialized = true;
    logError("something is broken");
    EXPECT_EQ(toldAfter(200), "error ");

    showAgain();
    scope.get<LocalBilling>().Faults.IsUnavailable = true;
    game.wait(scope.get<PlatformStore>().SetUp(Asset<ProductCatalogue>("settings/shop/Catalogue").get(), {}));
    EXPECT_EQ(toldAfter(200), "no internet ");

    showAgain();
    const auto form = scope.get<IConsentPlatform>().LoadAndShowConsentFormIfRequired();
    EXPECT_EQ(toldAfter(200), "") << "the player reads the form";
}
