#include <filesystem>

#include "backend/client/BackendEvents.h"
#include "backend/server_game.h"
#include "outside/signin/CredentialStore.h"
#include "support/heard.h"

// Two devices that use the same backend, one after the other.
struct Accounts : testing::Test {
    TemporaryFolder a, b, cloud;
    LogRecorder log;

    std::string linkA() {
        ServerGame game(a, &cloud);
        const std::string player = game.start();
        EXPECT_EQ(game.link(), AccountLinkResult::Successful);
        EXPECT_TRUE(game.wait(game.service().IsLinked(LoginKinds::GooglePlay)));
        return player;
    }
    std::string playerOf(const TemporaryFolder& device) { return ServerGame(device, &cloud).start(); }
};

TEST_F(Accounts, AreUsedAtEveryStartUntilTheyAreUnlinked) {
    const std::string player = linkA();
    {
        ServerGame game(a, &cloud);
        const Heard<SocialUserLoggedInEvent> logins;
        EXPECT_EQ(game.start(), player);
        EXPECT_EQ(game.user().UserData.LoginKind, LoginKinds::GooglePlay);
        EXPECT_EQ(logins.all.size(), 1u);
        EXPECT_EQ(game.wait(game.service().UnlinkAccount(LoginKinds::GooglePlay)), AccountUnlinkResult::Successful);
        EXPECT_EQ(game.wait(game.service().UnlinkAccount(LoginKinds::GooglePlay)), AccountUnlinkResult::Failed);
        EXPECT_FALSE(game.wait(game.service().IsLinked(LoginKinds::GooglePlay)));
    }
    {
        ServerGame game(b, &cloud);
        game.start();
        EXPECT_EQ(game.link(), AccountLinkResult::Successful);
    }
    EXPECT_EQ(playerOf(a), player) << "it does not follow the account that it has left";
}

TEST_F(Accounts, LeaveAConflictToThePlayer) {
    const std::string first = linkA();
    std::string second;
    {
        ServerGame game(b, &cloud);
        second = game.start();
        EXPECT_EQ(game.link(), AccountLinkResult::LinkedAccountAlreadyClaimed);
        game.wait(game.service().ReloginUser());
        EXPECT_EQ(game.user().UserData.UserMasterId, second);
    }
    {
        ServerGame game(b, &cloud);
        EXPECT_EQ(game.start(), second) << "nothing was chosen";
        game.token();
        game.service().RememberAccount(LoginKinds::GooglePlay);
    }
    EXPECT_EQ(playerOf(b), first);

    // The device's own login now leads to that player too. It is the fallback if the account's login fails.
    ServerGame game(b, &cloud);
    const Heard<SocialUserLoggedInEvent> logins;
    game.backend().FailNext("Login", {});
    EXPECT_EQ(game.start(), first);
    EXPECT_EQ(game.user().UserData.LoginKind, LoginKinds::CustomID);
    EXPECT_TRUE(logins.all.empty());
}

TEST_F(Accounts, MoveOnlyWhenForced) {
    linkA();
    std::string second;
    {
        ServerGame game(b, &cloud);
        second = game.start();
        const std::string token = game.token();
        const auto link = [&](std::string with, bool force) {
            return game.wait(game.service().LinkAccount(LoginKinds::GooglePlay, with, force));
        };
        EXPECT_EQ(link("", true), AccountLinkResult::Failed);
        EXPECT_EQ(link("made up", true), AccountLinkResult::Failed);
        EXPECT_EQ(link(token, false), AccountLinkResult::LinkedAccountAlreadyClaimed);
        EXPECT_EQ(link(token, true), AccountLinkResult::Successful);
        game.signIn().Person.Id = "somebody else";
        EXPECT_EQ(game.link(), AccountLinkResult::AccountAlreadyHasLink);
    }
    EXPECT_EQ(playerOf(a), second);
}

TEST_F(Accounts, GiveNoTokenWhenTheSignInGoesWrong) {
    ServerGame game(a);
    game.start();
    using enum LocalSignIn::Outcomes;
    for (const LocalSignIn::Outcomes outcome : {Cancel, Fail, Throw, NoToken}) {
        game.signIn().Next = outcome;
        SocialAccountService& account = game.service().Account(LoginKinds::GooglePlay);
        EXPECT_EQ(game.wait(account.SignIn(LoginFlags::AllMethods)), "") << int(outcome);
        EXPECT_EQ(account.SignInWasCancelled(), outcome == Cancel);
    }
    EXPECT_TRUE(
        log.has("[Nolberg.AuthenticationServices.GooglePlayAuthService] Manual Google Play Sign-In login failed"));
}

TEST_F(Accounts, OfAppleAndFacebookLogInByThemselvesOnceLinked) {
    for (const LoginKinds provider : {LoginKinds::Apple, LoginKinds::Facebook}) {
        const TemporaryFolder device;
        std::string player;
        for (const bool isFirst : {true, false}) {
            ServerGame game(device);
            game.scope.get<DeviceInfo>().Platform = Platforms::IPhonePlayer;
            const std::string id =
                game.start({&game.scope.get<FacebookService>(), &game.scope.get<AppleAuthService>()});
            ServerService& service = game.service();
            EXPECT_FALSE(game.wait(service.HasForeignLink(provider)));
            if (isFirst) {
                player = id;
                EXPECT_EQ(game.link(provider), AccountLinkResult::Successful);
                continue;
            }
            EXPECT_EQ(id, player);
            EXPECT_EQ(game.user().UserData.LoginKind, provider);
            const AccountInfo account = game.wait(game.backend().GetAccountInfo()).Result;
            EXPECT_EQ(account.ContactEmail, "player@tollmark.example");
            EXPECT_EQ(account.DisplayName, provider == LoginKinds::Apple ? "" : "Local Player");

            const std::string another = game.wait(game.backend().IssueToken(provider, "another")).Result;
            game.wait(game.backend().Link({provider, another, true}));
            EXPECT_TRUE(game.wait(service.HasForeignLink(provider)));
            game.wait(service.ReloginUser());
            EXPECT_EQ(game.user().UserData.LoginKind, LoginKinds::IOS);
            EXPECT_EQ(game.preferences.getText("_loginPlatform"), "");
        }
    }
}

TEST_F(Accounts, KeepTokensWhereOnlyTheUserCanRead) {
    namespace fs = std::filesystem;
    ServerGame game(a, &cloud);
    game.preferences.setText("_appleIdentityToken", "an old token");
    game.scope.get<AppleAuthService>();
    EXPECT_EQ(game.scope.get<CredentialStore>().GetString("_appleIdentityToken"), "an old token");
    EXPECT_FALSE(game.preferences.has("_appleIdentityToken"));
    EXPECT_EQ(fs::status(a.path() + "/credentials/credentials.json").permissions(),
              fs::perms::owner_read | fs::perms::owner_write);

    std::string all;
    const LogListener listener([&](const LogEntry& entry) { all += entry.text; });
    game.start();
    EXPECT_EQ(fs::status(a.path() + "/backend").permissions(), fs::perms::owner_all) << "with the device's id";
    const std::string token = game.token();
    game.wait(game.service().LinkAccount(LoginKinds::GooglePlay, token, false));
    for (const TemporaryFolder* folder : {&a, &cloud}) {
        for (const auto& file : fs::recursive_directory_iterator(folder->path())) all += readFile(file.path()).value;
    }
    EXPECT_EQ(all.find(token), all.npos);
}

TEST_F(Accounts, OfDevicesGoByThePlatform) {
    const auto start = [&](Platforms platform) {
        ServerGame game(a);
        game.scope.get<DeviceInfo>().Platform = platform;
        const std::string player = game.start();
        EXPECT_EQ(game.wait(game.service().IsSourcePhoneLinked()), platform == Platforms::Android);
        return player;
    };
    const std::string android = start(Platforms::Android), iPhone = start(Platforms::IPhonePlayer);
    EXPECT_THROW(start(Platforms::OtherMobile), Error);
    std::filesystem::remove(a.path() + "/backend/device-id");
    EXPECT_NE(start(Platforms::Android), android);
    EXPECT_EQ(start(Platforms::IPhonePlayer), iPhone) << "the keychain outlives the device's id";

    ServerGame game(a);
    game.scope.get<DeviceInfo>().Platform = Platforms::IPhonePlayer;
    game.start();
    game.wait(game.service().DeletePlayerAccount());
    EXPECT_EQ(game.scope.get<CredentialStore>().GetString("LinkedDeviceID"), "") << "but not the account";
}

TEST_F(Accounts, StayDeleted) {
    const std::string player = linkA();
    {
        ServerGame game(a, &cloud);
        game.start();
        game.wait(game.server().UserData.SaveAsync("SaveData", 1));
        game.preferences.setInt("Volume", 1);
        game.backend().FailNext("ExecuteFunction", {});
        const Heard<CloudscriptErrorEvent> failures;
        EXPECT_THROW(game.wait(game.service().DeletePlayerAccount()), Error);
        EXPECT_EQ(failures.all.size(), 1u);
        EXPECT_TRUE(game.wait(game.backend().GetAccountInfo()).Result.Links.empty());
        EXPECT_TRUE(game.preferences.has("Volume"));

        game.wait(game.service().DeletePlayerAccount());  // must also work when the logins are already unlinked
        EXPECT_THROW(game.wait(game.server().UserData.SaveAsync("SaveData", 2)), Error);
        game.preferences.setInt("Volume", 2);
    }
    ServerGame game(a, &cloud);
    EXPECT_FALSE(game.preferences.has("Volume"));
    EXPECT_EQ(game.wait(game.signIn().Authenticate(LoginKinds::GooglePlay, true)), SignInStatus::Canceled);
    EXPECT_NE(game.start(), player);
    EXPECT_TRUE(game.user().DownloadedUserData.empty());
    EXPECT_TRUE(game.wait(game.backend().GetPlayerProfile(player)).Error);
}

TEST_F(Accounts, LoseEveryCopyOfAClearedSave) {
    ServerGame game(a);
    game.start();
    game.wait(game.backend().UpdateUserData({{"SaveData", "1"},
                                             {"BackupSaveData", "1"},
                                             {"SavePart_Other", "1"},
                                             {"UnreadableSaveData", "1"},
                                             {"Gift", "1"}}));
    game.wait(ServerService::ClearSaveData());
    EXPECT_EQ(game.wait(game.backend().GetUserData({})).Result, (TextMap{{"Gift", "1"}}));
    EXPECT_THROW(game.wait(game.server().ServerScript.ExecuteFunctionAsync("Unknown")), Error);
    EXPECT_TRUE(log.has("We hit a cloud script error: There is no function Unknown"));
}
