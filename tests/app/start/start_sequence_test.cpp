#include "analytics/api/AccountLinkEvent.h"
#include "app/level/MiningGameService.h"
#include "app/start/SplashScreen.h"
#include "app/start/started_game.h"
#include "backend/remoteconfig/RemoteConfigService.h"
#include "core/application/ServiceUtilities.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/PlayerCurrencies.h"
#include "core/save/PlayerDataService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/SaveVersion.h"
#include "core/time/ITimeService.h"
#include "core/util/NetworkCheck.h"
#include "events/lte/GlobalLTESettings.h"
#include "level/api/MiningGameMessages.h"
#include "presentation/audio/CampaignAudioSettings.h"
#include "presentation/input/InputService.h"
#include "ui/TollmarkUIPanelService.h"
#include "ui/api/SystemPopupMessages.h"
#include "ui/popups/ErrorPopup.h"

namespace {
struct NoSaveToChoose : PlayerDataService {
    Task<bool> SetNewOrGetSaveDataIfNull() override { co_return false; }
};
struct NoRemoteConfig : RemoteConfigService {
    Task<bool> LoadRemoteConfigData(IPlayerDataService*, double) override { co_return false; }
};

void loseTime(StartedGame& game, int answers) {
    for (int i = 0; i < answers; ++i) game.backend().DropNext("GetTime");
}
}  // namespace

// If something essential is missing, the start stops at the step that needs it.
TEST(StartSequence, NeedsEverythingOnItsWay) {
    struct Case {
        const char* name;
        void (*change)(StartedGame& game);
        int step;
        const char* error;
        bool noInternet = false, errorPopup = false;
    };
    const Case cases[] = {
        {"nothing missing", [](StartedGame&) {}, 12, ""},
        {"no network", [](StartedGame& game) { game.root.get<NetworkCheck>().Reachable = false; }, 0, "", true},
        {"server time at the third attempt", [](StartedGame& game) { loseTime(game, 2); }, 12, ""},
        {"no server time", [](StartedGame& game) { loseTime(game, 9); }, 6, "Failed to download time!", false, true},
        {"no save", [](StartedGame& game) { game.root.eager<NoSaveToChoose, PlayerDataService, IPlayerDataService>(); },
         8, "Creating or loading save file failed comepltely", false, true},
        {"no configuration", [](StartedGame& game) { game.root.eager<NoRemoteConfig, RemoteConfigService>(); }, 9,
         "Could Not Fetch Firebase Changes", false, true},
        {"no pictures", [](StartedGame& game) { game.downloader.faults["SpriteImage"] = {.error = "gone"}; }, 10, ""},
        {"no sounds",
         [](StartedGame&) {
             Asset<CampaignAudioSettings>("settings/presentation/CampaignAudio")->AddressableLabel = "none";
         },
         12, "Failed to set bus volume after multiple attempts. bus:/Music"},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        const TemporaryFolder data;
        const LogRecorder log;
        StartedGame game(data);
        each.change(game);
        int noInternet = 0, errorPopups = 0;
        auto hearInternet = [&](const InternetNotReachableEvent&) { ++noInternet; };
        auto hearPopup = [&](const UIShowErrorPopupEvent&) { ++errorPopups; };
        const MessageListener<InternetNotReachableEvent, decltype(hearInternet)> internet(hearInternet);
        const MessageListener<UIShowErrorPopupEvent, decltype(hearPopup)> popups(hearPopup);
        game.start(8);
        const bool starts = each.step == SplashScreen::LastLoadingStep;
        EXPECT_EQ(SplashScreen::CurrentLoadingStep, each.step);
        EXPECT_EQ(bool(ServiceUtilities::TryGetServiceItem<MiningGameService>()), starts);
        EXPECT_EQ(*InputService::BlockTouchInputs == 0, starts)
            << "the world takes no touches behind the splash screen";
        EXPECT_TRUE(log.has(each.error)) << log.text();
        EXPECT_EQ(noInternet > 0, each.noInternet);
        EXPECT_EQ(errorPopups, each.errorPopup);
        const auto* popup = game.root.get<TollmarkUIPanelService>().GetPanel<ErrorPopup>();
        EXPECT_EQ(popup && popup->object().activeInHierarchy(), each.noInternet || each.errorPopup);
    }
}

// The second start loads the local save. This file is then deleted, so the third start loads the copy in the cloud.
TEST(StartSequence, FindsThePlayerAgain) {
    const TemporaryFolder data;
    std::string player;
    double gems = 0;
    for (const char* source : {"NewSaveFile", "LocalSaveFile", "Playfab_NoLocal"}) {
        SCOPED_TRACE(source);
        StartedGame game(data);
        game.start();
        auto& playerData = game.root.get<PlayerDataService>();
        EXPECT_EQ(playerData.GetSaveData()->PlayerAccountData->SaveVersion->SaveGameSource, source);
        EXPECT_EQ(game.root.get<PlayerCurrencies>().GetCurrency(CurrencyTypes::Gem), gems);
        EXPECT_EQ(playerData.GetPlayerId(), player.empty() ? playerData.GetPlayerId() : player);
        player = playerData.GetPlayerId();
        publish(GrantCurrencyEvent{.Type = CurrencyTypes::Gem, .Amount = 50});
        gems += 50;
        if (source == std::string("LocalSaveFile")) {
            publish(SaveGameEvent{.ForceSave = true});
            game.run(1);
            game.close();
            ASSERT_TRUE(removeFile(playerData.SaveFilePath()));
        } else {
            game.close();
        }
    }
}

// A player who was last in an event returns to it, if it is still running.
TEST(StartSequence, GoesOnWithARunningEvent) {
    struct Case {
        const char* name;
        double hoursLeft;
        bool wasInEvent, isAllowed, comesBack;
    };
    for (const Case& each : {Case{"running", 1, true, true, true}, Case{"over", -1, true, true, false},
                             Case{"left before", 1, false, true, false}, Case{"not allowed", 1, true, false, false}}) {
        SCOPED_TRACE(each.name);
        const TemporaryFolder data;
        {
            StartedGame game(data);
            game.start();
            AccountData& account = *game.root.get<PlayerDataService>().GetSaveData()->PlayerAccountData;
            account.WasLastInLTE = each.wasInEvent;
            account.ActiveLTEData = Record<ActiveLTEData>();
            account.ActiveLTEData->LTEID = "Sorbet";
            account.ActiveLTEData->EndDate = game.root.get<ITimeService>().Now() + TimeSpan::FromHours(each.hoursLeft);
            game.close();
        }
        StartedGame game(data);
        Asset<GlobalLTESettings>("settings/events/GlobalLTESettings")->AllowAutoReEnteringLTEs = each.isAllowed;
        std::string first;  // the first campaign entered; its calendar may then send the player home
        auto hear = [&](const LevelStartedEvent&) {
            if (first.empty()) first = game.root.get<ActiveCampaign>().Id();
        };
        const MessageListener<LevelStartedEvent, decltype(hear)> levels(hear);
        game.start();
        EXPECT_EQ(first, each.comesBack ? "Sorbet" : "Default");
    }
}

TEST(StartSequence, TellsOfALinkedAccountOnce) {
    const TemporaryFolder data;
    for (const int links : {1, 0}) {
        StartedGame game(data);
        if (links) game.preferences.setText("ACCOUNT_LINK_SOURCE_ID", "phone");
        if (links) game.preferences.setText("ACCOUNT_LINK_TIMESTAMP", "123");
        std::vector<AccountLinkEvent> heard;
        auto hear = [&](const AccountLinkEvent& message) { heard.push_back(message); };
        const MessageListener<AccountLinkEvent, decltype(hear)> listening(hear);
        game.start();
        ASSERT_EQ(heard.size(), links);
        if (!links) continue;
        EXPECT_EQ(heard[0].AccountLinkStatus, "LINKED");
        EXPECT_EQ(heard[0].AccountLinkParameters.linkageSourceId, "phone");
        EXPECT_EQ(heard[0].AccountLinkParameters.linkageTimestamp, "123");
        EXPECT_EQ(heard[0].AccountLinkParameters.linkageDestinationId,
                  game.root.get<IPlayerDataService>().GetPlayerId());
    }
}
