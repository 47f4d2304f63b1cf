#include <gtest/gtest.h>

#include <algorithm>

#include "account/api/AccountPanelIds.h"
#include "app/api/GameModeMessages.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/PlayerDataService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/RefillSaveData.h"
#include "core/save/data/UISaveData.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/unlocks/unlock_level.h"
#include "engine/base/error.h"
#include "engine/canvas/group.h"
#include "engine/canvas/image.h"
#include "engine/canvas/label.h"
#include "engine/canvas/screen.h"
#include "engine/world/world_view.h"
#include "events/api/LTEMessages.h"
#include "events/lte/event_player.h"
#include "hud/HUD.h"
#include "hud/api/HudMessages.h"
#include "hud/api/HudPanelIds.h"
#include "hud/hud_player.h"
#include "level/api/LevelMessages.h"
#include "presentation/camera/CameraController.h"
#include "presentation/input/GameStateService.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/RefillMessages.h"
#include "rewards/cards/CardService.h"
#include "rewards/chests/ChestSettings.h"
#include "rewards/refills/FreeChestFactory.h"
#include "rewards/refills/StoreService.h"
#include "ui/HUDTabScreen.h"

namespace {
constexpr PanelID theHud = TollmarkPanelIds::HUD;

PanelID activeTab(Driver& game) { return game.find(theHud).get<HUD>()->ActiveHudPanelID(); }
bool isCameraOn(Driver& game) { return game.service<CameraController>().WorldCamera->enabled(); }
void openTab(Driver& game, const std::string& name) {
    game.tap(theHud, "Tabs/" + name);
    game.wait(0.5);
}

struct TellingTab : HUDTabScreen {
    std::string story;
    bool fails = false;
    void OnInit() override { story += "init "; }
    void OnLevelStarted() override { story += "level "; }
    void OnEnter() override {
        story += running() ? "enter " : "asleep ";
        if (fails) throw Error("This screen fails");
    }
    void OnExit() override { story += "exit "; }
    void OnExited() override { story += "exited "; }
};
}  // namespace
CONTENT(TellingTab, BASE(HUDTabScreen))

// The tab unlocks with the first card, or at the latest in the second quarry.
TEST(HudTabs, TheCardsOpenWithTheFirstOne) {
    Driver game(playerWithTabs(1));
    openTab(game, "Cards");
    EXPECT_EQ(activeTab(game), theHud);
    EXPECT_EQ(game.text(theHud, "Tabs/Cards/LockNote"), "Opens with your first card");
}

TEST(HudTabs, ALockedTabOnlySaysWhereItOpens) {
    const int opensAt = levelWith(SystemUnlockingTypes::Store);
    Driver game(playerWithTabs(opensAt - 1));
    publish(UnlockSystemEvent{SystemUnlockingTypes::CardsScreen});
    EXPECT_EQ(game.text(theHud, "Main/Quarry"), format("Quarry {}", opensAt - 1));
    EXPECT_EQ(game.find(theHud, "Tabs/Shop/Locked/Caption").get<Label>()->text(),
              format("<sprite name=flag> {}", opensAt));
    EXPECT_EQ(game.text(theHud, "Tabs/Cards"), "Cards");
    openTab(game, "Shop");
    EXPECT_EQ(activeTab(game), theHud);
    EXPECT_EQ(game.text(theHud, "Tabs/Shop/LockNote"), format("Opens in quarry {}", opensAt));
    const auto edge = [&](const char* element, int corner) {
        const Rectangle& rectangle = *game.find(theHud, element).rectangle();
        return rectangle.toScreen(rectangle.rect().corner(corner)).x;
    };
    EXPECT_GE(edge("Tabs/Shop/LockNote", 0), 0) << "it leans away from the edge";
    game.wait(2);
    EXPECT_FALSE(game.sees(theHud, "Tabs/Shop/LockNote"));
    openTab(game, "Wumbles");
    const float note = edge("Tabs/Wumbles/LockNote", 0) + edge("Tabs/Wumbles/LockNote", 2);
    EXPECT_NEAR(note, edge("Tabs/Wumbles", 0) + edge("Tabs/Wumbles", 2), 2) << "above its own tab";

    openTab(game, "Quarry");
    openTab(game, "Cards");
    EXPECT_EQ(activeTab(game), TollmarkPanelIds::CARD_COLLECTION_HUD_PANEL) << "the middle tab has blocked nothing";
    game.service<SystemUnlockingService>().ToggleSystemUnlocks(SystemUnlockingTypes::Store);
    EXPECT_EQ(game.text(theHud, "Tabs/Shop"), "Shop");
    EXPECT_TRUE(game.sees(theHud, "Tabs/Cards/Open")) << "an unlock leaves the open tab open";
}

TEST(HudTabs, ATabThatIsKeptShutPromisesNoQuarry) {
    Driver game(
        {.level = 5, .prepare = [](Scope&) {
             Asset<CampaignSettings>("settings/app/MainCampaign")->SystemUnlockingSettings->AllSystemsForcedLocked = {
                 SystemUnlockingTypes::Store};
         }});
    EXPECT_EQ(game.text(theHud, "Tabs/Shop"), "Soon");
    EXPECT_EQ(game.find(theHud, "Tabs/Event/Locked/Caption").get<Label>()->text(),
              format("<sprite name=flag> {}", levelWith(SystemUnlockingTypes::LTE)));
}

TEST(HudTabs, EachScreenComesFromItsOwnSide) {
    const struct {
        std::string tab, screen;
        int side;
        GameStateTypes state;
    } steps[] = {{"Cards", "CardCollectionScreen", -1, GameStateTypes::CardCollection},
                 {"Wumbles", "MetaWumbleCollectionScreen", 1, GameStateTypes::MetaWumbleCollection},
                 {"Shop", "ShopScreen", -1, GameStateTypes::Store},
                 {"Cards", "CardCollectionScreen", 1, GameStateTypes::CardCollection},
                 {"Event", "LTEScreen", 1, GameStateTypes::LTE}};
    Driver game(playerWithTabs(6));
    game.account().UISaveData->Set(UISaveFlags::EnteredMagicWumbleScree, true);
    for (const auto& [tab, screen, side, state] : steps) {
        SCOPED_TRACE(tab);
        const Rectangle& area = *game.find(theHud, "Screens/" + screen).rectangle();
        game.tap(theHud, "Tabs/" + tab);
        EXPECT_GT(area.anchoredPosition().x * float(side), 0);
        game.wait(0.5);
        EXPECT_EQ(area.anchoredPosition().x, 0);
        EXPECT_EQ(game.find(theHud, "Screens").allBelow<HUDTabScreen>(false).size(), 1u);
        EXPECT_EQ(game.find(theHud, "Tabs/" + tab).rectangle()->size().x, 264);
        EXPECT_EQ(game.service<GameStateService>().CurrentGameState(), state);
        EXPECT_FALSE(isCameraOn(game) || game.canTap(theHud, "Hire/Button"));
        EXPECT_NE(game.find(theHud, "Backdrop/Gradient").get<Panorama>()->sprite(), "") << "the campaign's";
        EXPECT_EQ(game.find(theHud, "Main").get<CanvasGroup>()->alpha(), 0) << "nothing of it is drawn";
    }
    game.tap(theHud, "Tabs/Cards");
    const PanelID opened = activeTab(game);
    publish(UIShowShopEvent());
    EXPECT_EQ(activeTab(game), opened) << "no other while it slides";
    game.wait(1);
    EXPECT_EQ(activeTab(game), TollmarkPanelIds::SHOP_HUD_PANEL) << "but then";
    game.back();
    EXPECT_TRUE(isCameraOn(game));
    game.wait(0.5);
    EXPECT_EQ(game.whatIsHeld(), "");
    EXPECT_TRUE(game.sees(theHud, "Tabs/Quarry/Open") && game.sees(theHud, "Tabs/Event/Closed"));
    EXPECT_FALSE(game.sees(theHud, "Backdrop"));
}

TEST(HudTabs, TheQuarrysAndHiringLeadWhoHasScrolledAwayBackToTheCrew) {
    Driver game({.level = 5});
    const auto& camera = game.service<CameraController>();
    const float home = camera.GetCameraPos();
    // Even after a short scroll, the hiring tray covers the crew's first row.
    for (const auto& [button, way] : {std::pair("Tabs/Quarry", 600), {"Hire/Button", 600}, {"Hire/Button", 40}}) {
        SCOPED_TRACE(format("{} after {}", button, way));
        for (int i = 0; i < 4; ++i) game.swipe({540, 1300}, {540, 1300.f - float(way)}, 10);
        game.wait(2);
        EXPECT_GT(std::abs(camera.GetCameraPos() - home), 4);
        game.tap(TollmarkPanelIds::HUD, button);
        game.wait(1.5);
        EXPECT_NEAR(camera.GetCameraPos(), home, 0.01);
    }
}

TEST(HudTabs, InAWideWindowAScreenComesFromBeyondItsEdge) {
    Driver game(playerWithTabs(6));
    Screen::current().resize({1000, 700});
    game.wait(0.1);
    const Rectangle& area = *game.find(theHud, "Screens/LTEScreen").rectangle();
    game.find(theHud).get<HUD>()->Btn_ShowLTE();
    EXPECT_GE(area.toScreen({area.rect().x, 0}).x, 999);
}

TEST(HudTabs, AScreenHearsItsComingAndGoingAndCannotBlockTheTabs) {
    Player player = playerWithTabs(6);
    player.content = {{"widgets/events/LTEScreen.json", R"({"components": {"TellingTab": {"_gameState": "LTE"}}})"}};
    Driver game(player);
    auto& screen = *game.find(theHud, "LTEScreen").get<TellingTab>();
    openTab(game, "Event");
    openTab(game, "Event");
    openTab(game, "Quarry");
    EXPECT_EQ(std::exchange(screen.story, ""), "init level enter exit exited ");

    openTab(game, "Event");
    publish(LoadMiningGameEvent());
    game.waitUntil("the level starts again", [&] { return screen.story.ends_with("level "); });
    game.wait(1);
    game.backToLevel();  // closes the popup with the offline earnings
    EXPECT_EQ(screen.story, "enter exit level ");
    EXPECT_TRUE(isCameraOn(game) && game.sees(theHud, "Tabs/Quarry/Open"));

    screen.fails = true;
    game.expectError("This screen fails");
    openTab(game, "Event");
    openTab(game, "Quarry");
    EXPECT_EQ(game.whatIsHeld(), "");
}

TEST(HudTabs, BadgesCallForFreeThingsNewCardsAndUpgrades) {
    Player player = playerWithTabs(3);
    player.save = [](AccountData& account) {
        account.StoreData->StoredFreeGems = account.MainCampaignData->FreeChestData->StoredFreeChests = 0;
    };
    Driver game(player);
    ASSERT_FALSE(game.sees(theHud, "Shop/Marks/Badge/Call"));
    for (const bool isShown : {false, true}) {
        game.service<StoreService>().GiveChest(
            Asset<ChestRewardOverrideSettings>("GameData/minigames/prizes/FirstGamePrize"));
        EXPECT_EQ(game.sees(theHud, "Shop/Marks/Badge/Call"), isShown)
            << "for the guide's gift, once the shop shows it";
        for (const auto chests : {SystemUnlockingTypes::ChestsInStore, SystemUnlockingTypes::MagicStoreChest})
            publish(UnlockSystemEvent{chests});
    }
    game.service<StoreService>().TakeGiftedChest();
    ASSERT_FALSE(game.sees(theHud, "Shop/Marks/Badge/Call"));
    game.service<FreeChestFactory>().GiveFreeChest();
    EXPECT_TRUE(game.sees(theHud, "Shop/Marks/Badge/Call")) << "at once";
    game.restart(TimeSpan::FromHours(13));
    game.wait(1);
    ASSERT_GT(game.service<FreeChestFactory>().GetFreeChestAmount(), 0);
    EXPECT_TRUE(game.sees(theHud, "Shop/Marks/Badge/Call"));
    EXPECT_EQ(game.text(theHud, "Shop/Marks/Note"), "Free");

    auto& cards = game.service<CardService>();
    CardInstance& missing = **std::ranges::find(cards.GetAllCards(), false, &CardInstance::OwnsCard);
    game.grant(CurrencyTypes::Elixir, 1e6);
    GrantCardsEvent grant;
    grant.AllCardsToGrant = {{missing.CardID(), 50}};
    publish(grant);
    EXPECT_TRUE(game.sees(theHud, "Cards/Marks/Badge/New"));
    openTab(game, "Cards");
    EXPECT_FALSE(game.sees(theHud, "Cards/Marks/Badge/New")) << "not on the tab that is open";
    cards.RefreshLastSeenNewCards();
    openTab(game, "Quarry");
    EXPECT_EQ(game.text(theHud, "Cards/Marks/Badge"), std::to_string(cards.GetUpgradableCards().size()));
    game.grant(CurrencyTypes::Elixir, -1e9);
    EXPECT_FALSE(game.sees(theHud, "Cards/Marks/Badge/Count"));
    game.grant(CurrencyTypes::Elixir, 1e6);
    EXPECT_EQ(game.text(theHud, "Cards/Marks/Badge"), std::to_string(cards.GetUpgradableCards().size()));
}

TEST(HudTabs, TheEventsTabSaysHowTheEventStands) {
    Driver game(eventPlayer(carouselOpens, -1));
    const auto caption = [&] {
        game.wait(1.5);
        return game.find(theHud, "Event/Closed/Caption").get<Label>()->text();
    };
    EXPECT_EQ(caption(), "Soon");
    EXPECT_FALSE(game.sees(theHud, "Event/Marks/Badge/Call"));
    game.restart(TimeSpan::FromHours(39));
    EXPECT_EQ(caption(), "2d 3h");
    EXPECT_TRUE(game.sees(theHud, "Event/Marks/Badge/Call"));
    EXPECT_FALSE(game.sees(theHud, "Event/Marks/Claim"));

    // In an event's level, the HUD shows the number of flags instead of the quarry's name.
    enterEvent(game);
    EXPECT_FALSE(game.sees(theHud, "Main/Quarry"));
    EXPECT_FALSE(game.sees(theHud, "CurrencyBar/Syrup")) << "there is none in events";
    EXPECT_EQ(game.text(theHud, "Tabs/Event"), "Home");
    game.tap(theHud, "Tabs/Event");
    game.wait(0.5);
    EXPECT_EQ(game.text(theHud, "Tabs/Event/Open"), "Home");
    game.backToLevel();
    EXPECT_EQ(game.find(theHud, "Tabs/Wumbles/Locked/Caption").get<Label>()->text(), "");
    game.tap(theHud, "Tabs/Wumbles");
    EXPECT_EQ(game.text(theHud, "Tabs/Wumbles/LockNote"), "Waits at home");
    EXPECT_EQ(game.text(theHud, "InEvent/Flags"), "0/24");
    publish(GrantCurrencyEvent{.Type = CurrencyTypes::Flag, .Amount = 3, .ShowFlyout = true, .ScreenSpace = true});
    game.wait(2.5);
    EXPECT_EQ(game.text(theHud, "InEvent/Flags"), "3/24");
    game.grant(CurrencyTypes::Flag, 1);  // without a fly-out
    game.wait(1);
    EXPECT_EQ(game.text(theHud, "InEvent/Flags"), "4/24");
    publish(GrantCurrencyEvent{.Type = CurrencyTypes::Flag, .Amount = 1, .ShowFlyout = true, .ScreenSpace = true});
    game.frame();
    EXPECT_EQ(game.text(theHud, "InEvent/Flags"), "4/24") << "until it has landed";
    EXPECT_EQ(game.text(theHud, "InEvent/Time"), "Ends in 2d 3h");
    game.account().ActiveLTEData->EndDate = game.now();
    game.wait(1.5);
    EXPECT_EQ(game.text(theHud, "InEvent/Time"), "Time’s up!");

    game.restart(liquoriceOpens - game.now());
    game.backToLevel();
    EXPECT_EQ(caption(), "Collect");
    EXPECT_TRUE(game.sees(theHud, "Event/Marks/Claim"));
    game.service<LTERewardPayout>().EndEvent();
    game.backToLevel();
    EXPECT_FALSE(game.sees(theHud, "Event/Closed"));
    publish(LTEScreenOpenEvent());
    EXPECT_TRUE(game.sees(theHud, "Event/OpenSpecial"));
}
