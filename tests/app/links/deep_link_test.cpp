#include "app/links/DeepLinkService.h"

#include "app/api/GameModeMessages.h"
#include "app/start/started_game.h"
#include "backend/api/RemoteConfigMessages.h"
#include "core/application/ServiceUtilities.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/CampaignSettings.h"
#include "core/config/ConfigService.h"
#include "core/save/PlayerDataService.h"
#include "core/time/GameStateMessages.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/unlocks/SystemUnlockingSettings.h"
#include "engine/platform/link_mailbox.h"
#include "events/lte/event_player.h"
#include "hud/api/HudPanelIds.h"
#include "ui/TollmarkUIPanelService.h"

static PerGame<std::string> opened;

struct NotedLink : DeepLinkBase {
    bool Breaks = false;
    void OpenLink(Scope&) override {
        opened = name();
        if (Breaks) throw Error("it cannot be opened");
    }
};
CONTENT(NotedLink, BASE(DeepLinkBase), Breaks)

TEST(DeepLinks, OpenTheFirstThatFits) {
    const TemporaryFolder data;
    EmptyProgram game(data);
    game.addContent("links/Mail.json", R"({"type": "NotedLink", "LinkKeys": {"screen": "shop", "from": "mail"}})");
    game.addContent("links/Broken.json", R"({"type": "NotedLink", "LinkKeys": {"screen": "hole"}, "Breaks": true})");
    game.addContent("links/Shop.json", R"({"type": "NotedLink", "LinkKeys": {"screen": "shop"}})");
    game.addContent("links/Late.json", R"({"type": "NotedLink", "LinkKeys": {"screen": "shop", "a": "b"}})");
    game.addContent(
        "links/All.json",
        R"({"type": "DeepLinkSettings", "_links": ["links/Mail", "links/Broken", "links/Shop", "links/Late"]})");
    game.scope.service<ActiveCampaign>();
    game.scope.service<ConfigService>();
    game.scope.get<ConfigService>().AddGlobalScriptables({Asset<DeepLinkSettings>("links/All")});
    game.scope.eager<DeepLinkService>();
    game.scope.build();
    publish(DeepLinkCheckEvent());  // as at the start of the first level
    const struct {
        const char *link, *opened, *error = "";
    } cases[] = {
        {"tollmark://screen.shop", "Shop"},
        {"tollmark://from.mail//screen.shop/more.1", "Mail"},
        {"tollmark://screen.shop/a.b", "Shop"},
        {"tollmark://screen.shop.sale/from.mail", ""},
        {"tollmark://screen.shop/screen.hole", "Shop"},
        {"tollmark://Screen.shop", "", "The link tollmark://Screen.shop leads to nothing"},
        {"tollmark://screen", ""},
        {"tollmark://", ""},
        {"tollmark://screen.hole", "Broken", "it cannot be opened"},
        {"https://screen.shop", "", "Format of deep link is incorrect, ->https://screen.shop<-"},
    };
    for (const auto& each : cases) {
        const LogRecorder log;
        opened = "";
        publish(LinkOpened{each.link});
        EXPECT_EQ(*opened, each.opened) << each.link;
        EXPECT_TRUE(log.has(each.error)) << log.text();
    }
    opened = "";
    publish(DeepLinkCheckEvent());
    EXPECT_EQ(*opened, "") << "the game was started without one";
    publish(DeepLinkCheckEvent{.DeepLink = "tollmark://screen.shop"});
    EXPECT_EQ(*opened, "Shop");
}

// The game was started with a link to the event tab, which may still be locked.
TEST(DeepLinks, LeadToTheEventsOncePopupsAreGone) {
    for (const bool isUnlocked : {false, true}) {
        const TemporaryFolder data;
        StartedGame game(data);
        Asset<CampaignSettings>("settings/app/MainCampaign")->SystemUnlockingSettings->AllSystemsForcedLocked.clear();
        game.start();
        game.options.link = "tollmark://screen.event";
        const auto wantsEvents = [&game] {
            return game.root.get<TollmarkUIPanelService>().GetHudActivePanel() == TollmarkPanelIds::LTE;
        };
        const auto unlock = [] {
            ServiceUtilities::GetServiceItem<SystemUnlockingService>().ToggleSystemUnlocks(SystemUnlockingTypes::LTE);
        };
        if (isUnlocked) unlock();
        publish(UpdateGameStateEvent{.GameState = GameStateTypes::OfflineEarnings});
        publish(DeepLinkCheckEvent());
        if (!isUnlocked) unlock();  // too late for this link
        game.run(1);
        EXPECT_FALSE(wantsEvents());
        publish(UpdateGameStateEvent{.ReturnToLastState = true});
        game.run(0.1);
        EXPECT_EQ(wantsEvents(), isUnlocked);
    }
}

TEST(DeepLinks, ThatOfTheStartOpensItsTabOnce) {
    Player player = eventPlayer();
    player.prepare = [](Scope& program) { program.get<ProgramOptions>().link = "tollmark://screen.event"; };
    Driver game(player);
    const auto openTab = [&] { return game.service<TollmarkUIPanelService>().GetHudActivePanel(); };
    game.wait(1);
    EXPECT_EQ(openTab(), TollmarkPanelIds::LTE);
    enterEvent(game);
    game.wait(1);
    EXPECT_EQ(openTab(), TollmarkPanelIds::HUD);
}

TEST(DeepLinks, WaitWhileTheGameStartsOrLoadsALevel) {
    const TemporaryFolder folder;
    LinkMailbox links(folder.path());
    Driver game(eventPlayer());
    game.hear<RemoteConfigLoadedEvent>([&links](const RemoteConfigLoadedEvent&) { links.read(); });
    const auto openTab = [&game] { return game.service<TollmarkUIPanelService>().GetHudActivePanel(); };
    ASSERT_TRUE(LinkMailbox::put(folder.path(), "tollmark://screen.event"));
    game.restart();
    links.read();
    game.wait(1);
    EXPECT_EQ(openTab(), TollmarkPanelIds::LTE);

    game.backToLevel();
    ASSERT_EQ(openTab(), TollmarkPanelIds::HUD);
    publish(LoadMiningGameEvent());
    game.waitUntil("the level has gone", [] { return !ServiceUtilities::TryGetServiceItem<SystemUnlockingService>(); });
    ASSERT_TRUE(LinkMailbox::put(folder.path(), "tollmark://screen.event"));
    links.read();
    game.backToLevel();
    links.read();
    game.wait(1);
    EXPECT_EQ(openTab(), TollmarkPanelIds::LTE);
}

// The link must do nothing if the event tab is already open, or if the player is in the event, where this tab leads
// back to the main campaign.
TEST(DeepLinks, LeaveWhoeverIsAtTheEventWhereHeIs) {
    Driver game(eventPlayer());
    const auto openTab = [&game] { return game.service<TollmarkUIPanelService>().GetHudActivePanel(); };
    openEventTab(game);
    ASSERT_EQ(openTab(), TollmarkPanelIds::LTE);
    publish(LinkOpened{"tollmark://screen.event"});
    game.tap(TollmarkPanelIds::HUD, "Tabs/Quarry");
    game.wait(2);
    EXPECT_EQ(openTab(), TollmarkPanelIds::HUD);

    enterEvent(game);
    game.backToLevel();
    publish(LinkOpened{"tollmark://screen.event"});
    game.wait(1);
    EXPECT_EQ(openTab(), TollmarkPanelIds::HUD);
}
