#include <gtest/gtest.h>

#include <algorithm>

#include "account/api/AccountMessages.h"
#include "account/api/AccountPanelIds.h"
#include "account/survey/SurveyService.h"
#include "analytics/api/ConsentState.h"
#include "analytics/api/SettingsAnalyticEvents.h"
#include "app/api/GameModeMessages.h"
#include "backend/client/ServerService.h"
#include "backend/game/TollmarkPlayfabService.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/DebugPassword.h"
#include "core/util/NetworkCheck.h"
#include "engine/canvas/toggle.h"
#include "engine/platform/clipboard.h"
#include "engine/platform/events.h"
#include "engine/platform/options.h"
#include "engine/storage/failing_disk.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "events/lte/event_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/LevelMessages.h"
#include "level/api/LevelPanelIds.h"
#include "level/layout/LevelLayout.h"
#include "outside/LocalBackend.h"
#include "outside/dialog/LocalWebsite.h"
#include "outside/dialog/MockPlatformDialog.h"
#include "outside/notifications/LocalNotificationScheduler.h"
#include "outside/signin/LocalSignIn.h"
#include "presentation/audio/AudioService.h"
#include "presentation/haptics/HapticsService.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/inventory/InventoryService.h"
#include "rewards/ui/screen/reward_screen.h"
#include "shop/api/OfferMessages.h"
#include "support/ads.h"
#include "support/driver.h"
#include "support/kill_at.h"
#include "support/orders.h"
#include "ui/api/PopupMessages.h"
#include "ui/api/SystemPopupMessages.h"
#include "ui/panels/UIPanelService.h"

namespace account_flow {
using namespace TollmarkPanelIds;

void openSettings(Driver& game) {
    game.tap(HUD, "Settings");
    game.waitFor(POPUP_SETTINGS);
}

void pressOnDialog(Driver& game, int button) {
    const MockPlatformDialog& dialog = game.service<MockPlatformDialog>();
    game.waitUntil("the dialog", [&] { return dialog.Shown(); });
    game.tap(*dialog.Shown()->child(format("Page/Buttons/{}", button)));
    game.frame();
}

void linkAccount(Driver& game) {
    openSettings(game);
    game.tap(POPUP_SETTINGS, "Account/Link");
    pressOnDialog(game, 0);
    game.waitUntilGone(POPUP_IAPPURCHASE_PROGRESS);
    game.wait(0.5);
}

void restartWhenItQuits(Driver& game) {
    game.waitUntil("the end", [&] { return game.wantsToQuit(); });
    game.restart();
}

TEST(SettingsFlow, KeepsWhatThePlayerSets) {
    Driver game;
    const auto& reports = game.record<SettingsModificationAnalyticEvent>();
    const auto& copies = game.record<CopyToClipboard>();
    openSettings(game);
    EXPECT_TRUE(game.sees(POPUP_SETTINGS, "Account")) << "a new device fetches the player's game at once";
    game.tap(POPUP_SETTINGS, "Copy");
    EXPECT_EQ("Player ID: " + copies.at(0).text, game.text(POPUP_SETTINGS, "Player/Id"));
    EXPECT_EQ(game.text(POPUP_SETTINGS, "Copy/Label"), "Copied!");
    game.tap(POPUP_SETTINGS, "Music/Slider");
    game.tap(POPUP_SETTINGS, "Sound/Slider");
    game.tap(POPUP_SETTINGS, "Vibration/Toggle");
    game.tap(POPUP_SETTINGS, "Notifications/Toggle");
    game.tap(POPUP_SETTINGS, "Close");
    game.wait(0.5);
    ASSERT_EQ(reports.size(), 1u);
    EXPECT_NEAR(reports[0].SettingsParameters.SFXVol.value(), 0.5, 0.02);
    EXPECT_EQ(reports[0].SettingsParameters.Haptic, false);
    EXPECT_EQ(reports[0].SettingsParameters.Notifications, false);

    game.kill();
    game.start();
    EXPECT_NEAR(game.service<AudioService>().MusicVolume(), 0.5, 0.02);
    EXPECT_NEAR(game.service<AudioService>().SFXVolume(), 0.5, 0.02);
    EXPECT_FALSE(HapticsService::HapticsEnabled());
    openSettings(game);
    const Toggle& notifications = *game.find(POPUP_SETTINGS, "Notifications/Toggle").get<Toggle>();
    EXPECT_FALSE(notifications.isOn());
    auto& device = game.service<LocalNotificationScheduler>();
    static_cast<RecordingNotificationDisplay&>(*device.Display).IsAllowed = false;
    run(device.Initialise("", "", ""));
    game.tap(POPUP_SETTINGS, "Notifications/Toggle");
    EXPECT_FALSE(notifications.isOn()) << "without the permission";
    game.backToLevel();
    EXPECT_EQ(reports.size(), 1u);
}

TEST(SettingsFlow, TellWhoHasNoAdsWithoutHavingPaidForIt) {
    Driver game;
    for (const char* told : {"Ads are on", "Ads are off"}) {
        openSettings(game);
        EXPECT_EQ(game.text(POPUP_SETTINGS, "Subscription"), told);
        game.backToLevel();
        removeAds(game);
    }
}

TEST(SettingsFlow, HelpFilesATicket) {
    Driver game;
    openSettings(game);
    game.tap(POPUP_SETTINGS, "Support");
    pressOnDialog(game, 0);
    const std::string ticket = *readFile(game.dataFolder() + LocalWebsite::TicketFile);
    EXPECT_NE(ticket.find("&tf_102=Linux%20-%20"), ticket.npos) << ticket;
    EXPECT_TRUE(ticket.ends_with("&tf_104=" + game.service<IPlayerDataService>().GetPlayerId() + "&tf_105=Feedback\n"));
}

TEST(SettingsFlow, AnOptOutLastsAndDeletedDataStaysDeleted) {
    Driver game({.level = 3});
    const auto consent = [&] { return ConsentState(game.service<Preferences>().getInt(DataConsentKey)); };
    game.service<Preferences>().setInt(DataConsentKey, int(ConsentState::ConsentDeclined));
    openSettings(game);
    game.tap(POPUP_SETTINGS, "Data");
    game.tap(POPUP_DATATRACKING_SETTINGS, "Share");
    EXPECT_EQ(consent(), ConsentState::ConsentGiven);
    game.tap(POPUP_DATATRACKING_SETTINGS, "Share");
    EXPECT_EQ(consent(), ConsentState::ConsentGiven) << "until it is confirmed";
    {
        const FailingDisk full(FailingDisk::Write);
        game.expectError("No space left");
        game.tap(POPUP_DATATRACKING_SETTINGS, "Agree");
    }
    publish(SaveGameEvent{.ForceSave = true});
    game.wait(1);
    game.kill();
    game.start();
    EXPECT_EQ(consent(), ConsentState::ConsentDeclined);

    openSettings(game);
    game.tap(POPUP_SETTINGS, "Data");
    game.tap(POPUP_DATATRACKING_SETTINGS, "Delete");
    game.tap(POPUP_DATATRACKING_SETTINGS, "Word");
    game.type("lösche");
    EXPECT_FALSE(game.canTap(POPUP_DATATRACKING_SETTINGS, "Confirm"));
    game.type("n");
    game.tap(POPUP_DATATRACKING_SETTINGS, "Confirm");
    restartWhenItQuits(game);
    EXPECT_EQ(game.level(), 1);
    EXPECT_EQ(consent(), ConsentState::DataDeletionRequested);
}

TEST(SettingsFlow, TheDeletionFieldTakesTheDebugPassword) {
    Driver game({.startsByHand = true});
    giveOrders(game.dataFolder(), R"({"RemoteConfig": {"RemoteDebugPassword": "Toffee"}})");
    game.start();
    for (const std::string typed : {"fudge", "tOFFEE"}) {
        openSettings(game);
        game.tap(POPUP_SETTINGS, "Data");
        game.tap(POPUP_DATATRACKING_SETTINGS, "Delete");
        game.tap(POPUP_DATATRACKING_SETTINGS, "Word");
        game.type(typed);
        game.tap(POPUP_DATATRACKING_SETTINGS, "Deletion/Popup/Close");
        game.wait(0.5);
        game.kill();
        game.start();
        EXPECT_EQ(game.account().DebugPassword->DebugEnabled(true), typed == "tOFFEE");
    }
}

TEST(LinkingFlow, ASecondDeviceChoosesBetweenTwoGames) {
    for (const std::string choice : {"Cloud", "Local", "Quit"}) {
        SCOPED_TRACE(choice);
        const TemporaryFolder cloud;
        const auto share = [&](Scope& program) {
            program.get<ProgramOptions>().backend = cloud.path();
            Asset<LevelLayout>("levels/main/Level04")->ReplacementLevelID = "OldQuarry";
        };
        const auto choose = [](Driver& game, const std::string& card) {
            game.tap(POPUP_ACCOUNTLINKING_CONFLICT, card + "/Choose");
            game.tap(POPUP_ACCOUNTLINKING_CONFLICT, "Confirm");
        };
        const auto upload = [](Driver& game) {
            publish(SaveGameEvent{.ForceSave = true});
            game.wait(2);
        };
        {
            Driver first({.level = 4, .prepare = share});
            linkAccount(first);
            EXPECT_TRUE(first.sees(POPUP_SETTINGS, "Account/Unlink"));
            first.account().MainCampaignData->CurrentMainLevelId = "OldQuarry";
            upload(first);
        }
        {
            Driver second({.level = 2, .date = DateTime::Of(2026, 3, 5), .prepare = share});
            linkAccount(second);
            EXPECT_EQ(second.text(POPUP_ACCOUNTLINKING_CONFLICT, "Cloud/Facts/Quarry"), "Quarry 4");
            EXPECT_EQ(second.text(POPUP_ACCOUNTLINKING_CONFLICT, "Local/Facts/Quarry"), "Quarry 2");
            if (choice == "Quit")
                second.tap(POPUP_ACCOUNTLINKING_CONFLICT, "Quit");
            else
                choose(second, choice);
            if (choice != "Local") restartWhenItQuits(second);
            upload(second);
            EXPECT_EQ(second.level(), choice == "Cloud" ? 4 : 2);
            const Result<std::vector<std::string>> files = listFolder(second.dataFolder());
            EXPECT_EQ(std::ranges::any_of(*files,
                                          [&](const std::string& name) {
                                              return name.starts_with(choice == "Cloud"
                                                                          ? "PlayerData.dat.replaced"
                                                                          : "PlayerData.dat.other-account");
                                          }),
                      choice != "Quit")
                << "the other game is kept";
        }
        Driver third({.level = 3, .date = DateTime::Of(2026, 3, 6), .prepare = share});
        linkAccount(third);
        choose(third, "Cloud");
        restartWhenItQuits(third);
        EXPECT_EQ(third.level(), choice == "Local" ? 2 : 4) << "that is what the account has now";
    }
}

TEST(LinkingFlow, EveryWayOutFreesThePlayer) {
    Driver game({.level = 2});
    const auto tapAndSee = [&](const std::string& button, const std::string& offered, int onSheet = -1) {
        game.tap(POPUP_SETTINGS, "Account/" + button);
        if (onSheet >= 0) pressOnDialog(game, onSheet);
        game.wait(2);
        EXPECT_EQ(game.topPanel(), POPUP_SETTINGS);
        EXPECT_TRUE(game.canTap(POPUP_SETTINGS, "Account/" + offered));
    };
    openSettings(game);
    tapAndSee("Link", "Link", 1);
    game.expectError("onnection");
    game.service<LocalSignIn>().Next = LocalSignIn::Outcomes::NoToken;  // applies to the next sign-in only
    game.service<LocalBackend>().DropNext("Link");
    tapAndSee("Link", "Link", 0);
    EXPECT_EQ(game.text(POPUP_SETTINGS, "Account/Name"), "No connection");
    tapAndSee("Link", "Unlink", 0);
    EXPECT_EQ(game.text(POPUP_SETTINGS, "Account/Name"), "Games account");
    tapAndSee("Unlink", "Link");
}

std::string giftText(const std::string& showPopup, const std::string& more = "", const char* message = "Gift_Thanks") {
    return format(R"({{"ShowPopup": "{}", "GiftMessage": "{}", "RemoteRewardData": [{}
        {{"RewardType": "DirectCurrency", "RewardData": {{"CurrencyType": "Gem", "Amount": "50"}}}}]}})",
                  showPopup, message, more);
}
std::string giftOrder(const char* showPopup, const char* more = "") {
    return format(R"({{"PlayerData": {{"Gift": {}}}}})", giftText(showPopup, more));
}
// Writes the gift directly to the backend, because operator orders with an invalid gift would be rejected.
void sendGift(Driver& game, const std::string& gift) {
    const Task<Answer<>> sent = game.service<LocalBackend>().UpdateUserData({{"Gift", gift}});
    game.waitUntil("the gift", [&] { return sent.done(); });
}

TEST(GiftFlow, ShowsItsRewardsIfItSaysSo) {
    for (const std::string showPopup : {"TRUE", "perhaps"}) {
        Driver game;
        const double gems = game.wallet(CurrencyTypes::Gem);
        sendGift(game, giftText(showPopup, "", "Unheard"));
        game.restart();
        game.wait(1);
        EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + 50);
        ASSERT_EQ(game.shows(POPUP_GIFTING), showPopup == "TRUE");
        if (showPopup != "TRUE") continue;
        EXPECT_TRUE(game.text(POPUP_GIFTING, "Body").starts_with("Thank you"));
        game.tap(POPUP_GIFTING, "Claim");
        game.waitFor(POPUP_MULTIREWARDS);
        game.backToLevel();
        EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + 50);
    }
}

// The gift also contains a valid reward. It must not be granted until the invalid one has been corrected.
TEST(GiftFlow, WithAMistakeInOneRewardStaysWholeUntilItIsMended) {
    for (const char* reward : {R"({"RewardType": "Gems", "RewardData": {"Amount": "50"}})",
                               R"({"RewardType": "SpecificCard", "RewardData": {"CardID": "Fugde", "Amount": "50"}})",
                               R"({"RewardType": "TimeSkip", "RewardData": {}})",
                               R"({"RewardType": "Chest", "RewardData": {"ChestType": "99", "Amount": 1}})",
                               R"({"RewardType": "DirectCurrency", "RewardData": {"CurrencyType": 99, "Amount": 5}})",
                               R"({"RewardType": "Chest", "RewardData": {"ChestType": "Golden", "Amount": 500000}})"}) {
        SCOPED_TRACE(reward);
        Driver game;
        const double gems = game.wallet(CurrencyTypes::Gem);
        sendGift(game, giftText("True", std::string(reward) + ","));
        game.expectError("The gift waits until its reward");
        game.restart();
        game.wait(1);
        EXPECT_FALSE(game.shows(POPUP_GIFTING));
        EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems);
        EXPECT_NE(ServerService::User().DownloadedUserData.at("Gift"), "{}");
        EXPECT_EQ(game.account().GrantedGift, "");
        giveOrders(game.dataFolder(), giftOrder("False"));
        game.restart();
        game.wait(1);
        EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + 50);
    }
}

TEST(GiftFlow, ThatIsNotUnderstoodStaysUntilItIsMended) {
    const std::string gems =
        R"({"RewardType": "DirectCurrency", "RewardData": {"CurrencyType": "Gem", "Amount": "50"}})";
    for (const std::string& rewards : {R"("RemoteRewardData": )" + gems, R"("RemoteReward": [)" + gems + "]"}) {
        Driver game;
        sendGift(game, R"({"ShowPopup": "True", )" + rewards + "}");
        game.expectError("Gift:");
        game.restart();
        game.wait(1);
        EXPECT_FALSE(game.shows(POPUP_GIFTING)) << rewards;
        EXPECT_NE(ServerService::User().DownloadedUserData.at("Gift"), "{}");
        EXPECT_EQ(game.account().GrantedGift, "");
    }
}

// The gift's popup is queued behind the offline earnings. Reloading the level after a long pause clears the queue, but
// the gift must still be shown.
TEST(GiftFlow, IsSeenAlsoWhenTheLevelIsBuiltAnewBeforeItsTurn) {
    Driver game({.level = 2, .collectsEarnings = false});
    game.close();
    giveOrders(game.dataFolder(), giftOrder("True"));
    game.start(TimeSpan::FromHours(3));
    game.waitFor(POPUP_OFFLINE_EARNINGS);
    const auto& reloads = game.record<LoadMiningGameEvent>();
    game.pause(TimeSpan::FromMinutes(20));
    game.waitFor(POPUP_OFFLINE_EARNINGS);
    EXPECT_EQ(reloads.size(), 1u);
    game.tap(POPUP_OFFLINE_EARNINGS, "Collect");
    game.waitFor(POPUP_GIFTING);
    game.tap(POPUP_GIFTING, "Claim");
    game.waitFor(POPUP_MULTIREWARDS);
}

TEST(GiftFlow, IsSeenHoweverOftenItIsCutShort) {
    Driver game({.level = 2, .collectsEarnings = false});
    const auto& screens = game.record<UIShowMultiRewardPopupEvent>();
    game.close();
    giveOrders(game.dataFolder(), giftOrder("True"));
    game.start(TimeSpan::FromHours(3));
    game.waitFor(POPUP_OFFLINE_EARNINGS);
    game.pause(TimeSpan::FromSeconds(90));
    EXPECT_TRUE(game.shows(POPUP_RETURN_TO_GAME));
    game.tap(POPUP_OFFLINE_EARNINGS, "Collect");
    game.waitFor(POPUP_GIFTING);
    game.pause(TimeSpan::FromSeconds(90));
    game.tap(POPUP_GIFTING, "Claim");
    game.waitFor(POPUP_MULTIREWARDS);
    game.backToLevel();
    EXPECT_EQ(screens.size(), 1u);
    EXPECT_FALSE(game.shows(POPUP_GIFTING));
}

TEST(GiftFlow, ItsRewardsAreShownHoweverItsMessageIsLeft) {
    const struct {
        const char* what;
        std::function<void(Driver& game)> leave;
    } ways[] = {{"its button", [](Driver& game) { game.tap(POPUP_GIFTING, "Claim"); }},
                {"the back key", [](Driver& game) { game.back(); }},
                {"a closed window",
                 [](Driver& game) {
                     game.close();
                     game.start();
                 }},
                {"a kill", [](Driver& game) {
                     game.kill();
                     game.start();
                 }}};
    for (const auto& [what, leave] : ways) {
        SCOPED_TRACE(what);
        Driver game;
        const auto& screens = game.record<UIShowMultiRewardPopupEvent>();
        const double gems = game.wallet(CurrencyTypes::Gem);
        game.close();
        giveOrders(game.dataFolder(), giftOrder("True"));
        game.start();
        game.waitFor(POPUP_GIFTING);
        leave(game);
        tapThroughRewards(game);
        game.restart();
        game.wait(2);
        EXPECT_EQ(screens.size(), 1u);
        EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + 50);
    }
}

TEST(GiftFlow, EachHasItsOwnMessageAndRewards) {
    Driver game;
    const auto& screens = game.record<UIShowMultiRewardPopupEvent>();
    auto& sent = game.service<TollmarkPlayfabService>().GiftedRewardData;
    const SerializedRewardData gems{"DirectCurrency", {{"CurrencyType", "Gem"}, {"Amount", "50"}}};
    sent = AllGiftedRewardData{"True", "Gift_Welcome", {gems}};
    publish(UIShowGiftingPopupEvent());
    game.waitFor(POPUP_GIFTING);
    const std::string first = game.text(POPUP_GIFTING, "Body");
    sent = AllGiftedRewardData{"True", "Gift_Thanks", {gems, gems}};
    publish(UIShowGiftingPopupEvent());
    EXPECT_EQ(game.text(POPUP_GIFTING, "Body"), first);
    game.tap(POPUP_GIFTING, "Claim");
    tapThroughRewards(game);
    EXPECT_NE(game.text(POPUP_GIFTING, "Body"), first);
    game.tap(POPUP_GIFTING, "Claim");
    game.backToLevel();
    ASSERT_EQ(screens.size(), 2u);
    EXPECT_EQ(screens[0].AllResults.size(), 1u);
    EXPECT_EQ(screens[1].AllResults.size(), 2u);
}

TEST(GiftFlow, AllThatAnotherPopupHasPassedOverComeAgain) {
    Driver game;
    game.wait(3);  // until the popups at the start are over
    const auto& screens = game.record<UIShowMultiRewardPopupEvent>();
    publish(UIShowInfoPopupEvent{.ShowFlagInfoGraph = true});
    for (int i = 0; i < 3; ++i) {
        game.service<TollmarkPlayfabService>().GiftedRewardData = AllGiftedRewardData{
            "True", "Gift_Welcome", {{"DirectCurrency", {{"CurrencyType", "Gem"}, {"Amount", "50"}}}}};
        publish(UIShowGiftingPopupEvent());
    }
    publish(UIShowInfoPopupEvent{.ShowFlagInfoGraph = true});
    for (size_t i = 0; i < 3; ++i) {
        game.getTo(POPUP_GIFTING);
        game.tap(POPUP_GIFTING, "Claim");
        game.waitUntil("the presents", [&] { return screens.size() > i; });
        tapThroughRewards(game);
    }
}

// At the start, the game shows rewards that the player has not seen yet. A gift whose popup is still waiting must not
// be among them.
TEST(GiftFlow, ComesAsAPresentThoughAnotherPopupHasPassedItOver) {
    Driver game({.startsByHand = true});
    const auto& screens = game.record<UIShowMultiRewardPopupEvent>();
    const auto& levels = game.record<LevelLoadedEvent>();
    game.launch();
    game.waitUntil("the level", [&] { return !levels.empty(); });
    publish(UIShowInfoPopupEvent{.ShowFlagInfoGraph = true});
    game.service<TollmarkPlayfabService>().GiftedRewardData =
        AllGiftedRewardData{"True", "Gift_Welcome", {{"DirectCurrency", {{"CurrencyType", "Gem"}, {"Amount", "50"}}}}};
    publish(UIShowGiftingPopupEvent());
    publish(UIShowInfoPopupEvent{.ShowFlagInfoGraph = true});  // clears the popup queue, including the gift
    game.getTo(POPUP_GIFTING);
    EXPECT_TRUE(screens.empty());
    game.tap(POPUP_GIFTING, "Claim");
    game.backToLevel();
    EXPECT_EQ(screens.size(), 1u);
}

// If the game is killed right after the backend has erased the first gift, the save still contains that gift's hash. An
// identical second gift must be granted all the same.
TEST(GiftFlow, ComesTwiceIfTheOperatorsSendTheSameAgain) {
    Driver game;
    const double gems = game.wallet(CurrencyTypes::Gem);
    giveOrders(game.dataFolder(), giftOrder("False"));
    game.close();
    game.launch();
    game.waitUntil("the note", [&] {
        return ServiceUtilities::TryGetServiceItem<IPlayerDataService>() &&
               game.service<IPlayerDataService>().GetSaveData() && game.account().GrantedGift != "";
    });
    const std::string note = game.account().GrantedGift;
    game.wait(3);
    ASSERT_EQ(game.account().GrantedGift, "");
    game.account().GrantedGift = note;
    game.restart();
    giveOrders(game.dataFolder(), "{}");
    game.restart();
    giveOrders(game.dataFolder(), giftOrder("False"));
    game.restart();
    game.wait(1);
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + 100);
}

TEST(GiftFlow, ArrivesOnceWhereverTheGameIsKilled) {
    for (int frames = 2; frames < 40; frames += 3) {
        Driver game;
        const double gems = game.wallet(CurrencyTypes::Gem);
        game.close();
        giveOrders(game.dataFolder(), giftOrder("True"));
        game.launch();
        for (int i = 0; i < frames; ++i) game.frame();
        game.kill();
        game.start();
        game.wait(1);
        EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + 50) << "killed after frame " << frames;
    }
}

// The first reward requests a save before the second one is granted.
TEST(GiftFlow, AKillBetweenItsRewardsDoublesNone) {
    Driver game;
    const KillAt<GrantCardsEvent> moment(game);
    const auto skips = [&game] { return game.service<InventoryService>().CountOf(41010); };
    const int before = skips();
    giveOrders(game.dataFolder(), giftOrder("False", R"(
        {"RewardType": "Consumable", "RewardData": {"ConsumableID": "41010", "Amount": "1"}},
        {"RewardType": "SpecificCard", "RewardData": {"CardID": "BeansCard", "Amount": "1"}},)"));
    game.restart();
    game.wait(1);
    EXPECT_EQ(skips(), before + 1);
    moment.kill();
    game.start();
    game.wait(1);
    EXPECT_EQ(skips(), before + 1);
}

TEST(UpdateFlow, AnOldBuildLeadsToTheStoreAndNothingCoversThat) {
    Driver game({.startsByHand = true});
    const auto& pages = game.record<WebPageOpened>();
    giveOrders(game.dataFolder(), R"({"TitleData": {"RemoteUpdateSettings": {"MinClientVersion": "9.0"}}})");
    game.launch();
    game.wait(2);
    game.tap(POPUP_FORCE_UPDATE, "Store");
    pressOnDialog(game, 0);
    EXPECT_EQ(pages.at(0).Address, "https://tollmark.example/store");
    game.back();
    game.frameSeconds = 1;
    game.wait(130);
    EXPECT_EQ(game.topPanel(), POPUP_FORCE_UPDATE);
    game.close();
}

TEST(ReturnFlow, DependsOnTheTimeAway) {
    struct Case {
        double away;
        bool greets, reloads;
    };
    Driver game;
    const auto& reloads = game.record<LoadMiningGameEvent>();
    for (const auto [away, greets, isReloaded] :
         {Case{59, false, false}, {60, true, false}, {899, true, false}, {900, false, true}}) {
        game.pause(TimeSpan::FromSeconds(away));
        EXPECT_EQ(game.shows(POPUP_RETURN_TO_GAME), greets) << away;
        EXPECT_EQ(reloads.size(), size_t(isReloaded)) << away;
        game.wait(0.5);
        EXPECT_EQ(game.sees(POPUP_RETURN_TO_GAME, "Gold"), greets) << away;
        game.wait(2);
        EXPECT_FALSE(game.shows(POPUP_RETURN_TO_GAME));
    }
    game.backToLevel();
    publish(ProgramPaused{false});
    EXPECT_EQ(reloads.size(), 1u) << "a return without a pause";
}

TEST(InfoFlow, TurnsItsPagesAndGivesEverythingBack) {
    Driver game;
    publish(UIShowInfoPopupEvent{.ShowXsollaInfoGroup = true});
    publish(UIShowInfoPopupEvent{.ShowFlagInfoGraph = true, .ShowNext = {{.ShowTrophyInfoGraph = true}}});
    game.tap(POPUP_LTE_INFO, "Continue");
    EXPECT_TRUE(game.sees(POPUP_LTE_INFO, "Trophy"));
    EXPECT_FALSE(game.sees(POPUP_LTE_INFO, "Flag"));
    game.tap(POPUP_LTE_INFO, "Continue");
    game.wait(0.5);
    EXPECT_EQ(game.whatIsHeld(), "");
}

TEST(InfoFlow, EachPageShowsItsOwnPart) {
    const std::pair<const char*, UIShowInfoPopupEvent> pages[] = {
        {"Flag", {.ShowFlagInfoGraph = true}},
        {"Trophy", {.ShowTrophyInfoGraph = true}},
        {"CoopRace", {.ShowCoopRaceInfoGraph = true}},
        {"JubbleDrop", {.ShowJubbleDropInfoGraph = true}},
        {"RevUvoduzu", {.ShowRevUvoduzuInfoGraph = true}},
        {"JubbleBoneRace", {.JubbleBoneRaceInfoGroup = true}},
        {"BattlePass", {.ShowBattlePassInfoGroup = true}},
        {"BattlePassPremium", {.ShowBattlePassPremiumInfoGroup = true}},
        {"BattlePassDareDiri", {.ShowBattlePassDareDiriInfoGroup = true}},
        {"MagicWumble", {.ShowMagicWumbleInfoGroup = true}},
        {"Xsolla", {.ShowXsollaInfoGroup = true}},
    };
    Driver game;
    for (const auto& [shown, page] : pages) {
        publish(page);
        game.waitFor(POPUP_LTE_INFO);
        for (const auto& [part, other] : pages)
            EXPECT_EQ(game.find(POPUP_LTE_INFO, format("Popup/{}", part)).active(), part == shown) << part;
        game.backToLevel();
    }
}

TEST(SurveyFlow, PaysOnceForAVersionWithADot) {
    Player player = eventPlayer();
    player.content = {{"settings/account/Survey.json", R"({"type": "SurveySettings",
        "SurveyVersion": "1.1 b", "BaseURL": "https://tollmark.example/survey"})"}};
    Driver game(player);
    const auto& pages = game.record<WebPageOpened>();
    const double gems = game.wallet(CurrencyTypes::Gem);
    game.tap(HUD, "Survey");
    game.tap(POPUP_SURVEY, "Go");
    pressOnDialog(game, 0);
    EXPECT_TRUE(pages.at(0).Address.ends_with("&sV=1_1%20b"));
    game.wait(5);
    EXPECT_TRUE(game.shows(POPUP_MULTIREWARDS)) << "who comes back sees what was paid";
    game.backToLevel();
    EXPECT_FALSE(game.sees(HUD, "Survey"));
    game.kill();
    game.start();
    EXPECT_FALSE(game.sees(HUD, "Survey"));
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + 500);
    enterEvent(game);
    EXPECT_FALSE(game.service<SurveyService>().CanDoSurvey());
}

TEST(SurveyFlow, IsNotOfferedBeforeItsLevel) {
    Driver game({.level = 4});
    EXPECT_FALSE(game.sees(HUD, "Survey"));
}

TEST(RatingFlow, LeadsToTheSupportOrToTheStore) {
    Driver game({.isNew = true});
    for (const int stars : {3, 4}) {
        game.service<UIPanelService>().Show(POPUP_RATE_US);
        game.waitFor(POPUP_RATE_US);
        EXPECT_FALSE(game.canTap(POPUP_RATE_US, "Send"));
        game.tap(POPUP_RATE_US, "Star5");
        game.tap(POPUP_RATE_US, format("Star{}", stars));
        game.wait(1);
        EXPECT_EQ(game.sees(POPUP_RATE_US, "Star4/Lit"), stars == 4);
        game.tap(POPUP_RATE_US, "Send");
        EXPECT_EQ(game.shows(POPUP_RATE_US_Feedback), stars == 3);
        EXPECT_EQ(game.service<Preferences>().has("_appReviewed"), stars == 4);
        if (stars == 3) game.backToLevel();
    }
    game.kill();  // while the store page is open
    game.start();
    EXPECT_TRUE(game.service<Preferences>().has("_appReviewed"));
}
}  // namespace account_flow
