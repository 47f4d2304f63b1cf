#include "backend/client/ServerService.h"

#include "backend/backend_game.h"
#include "backend/client/BackendEvents.h"
#include "backend/client/PlayFabAPIException.h"
#include "outside/DeviceClock.h"

struct ServerServices : testing::Test {
    TemporaryFolder data;
    BackendGame game{data};
    LocalBackend& backend = game.backend();
    ServerService& service = (game.scope.service<ServerService>(), game.scope.get<ServerService>());
    LogRecorder log;

    void start(PlayerInfoOptions info = {.GetPlayerProfile = true, .GetUserData = true}) {
        game.wait(service.Initialise({.TitleId = "title"}, "com.test", info));
    }
    // Counts the messages of one type, and keeps the latest.
    template <class Message>
    struct Count {
        int count = 0;
        Message last;
        void operator()(const Message& message) { ++count, last = message; }
        MessageListener<Message, Count> listening{*this};
    };
};

TEST_F(ServerServices, AnswerOnlyOnceTheyHaveStarted) {
    EXPECT_THROW(ServerService::Server(), Error);
    EXPECT_THROW(ServerService::User(), Error);
    EXPECT_FALSE(ServerService::HasUser());
    EXPECT_THROW(game.wait(service.Initialise({}, "", {})), Error) << "without a title";
    start();
    EXPECT_TRUE(ServerService::User().IsNewUser());
    EXPECT_EQ(ServerService::User().UserData.UserMasterId, service.Server().Authentication.ActiveUser().UserMasterId);
    EXPECT_EQ(ServerService::GetCatalogItemForce(" GenericXsollaPurchase ", {.Trim = true}).ItemClass, "webshop");
    EXPECT_THROW(ServerService::GetCatalogItemForce("Generic"), Error);
    start();
    EXPECT_TRUE(log.has("[Nolberg.PlayFab.ServerService] Initialisation has already been performed."));

    PlayFabAuthenticationAdapter& authentication = ServerService::Server().Authentication;
    authentication.ForgetLogin();
    EXPECT_FALSE(authentication.IsLoggedIn() || authentication.LoginResultInfo());
    EXPECT_THROW(authentication.ActiveUser(), Error);
    EXPECT_THROW(game.wait(ServerService::Server().UserData.SaveAsync("A", 1)), PlayFabAPIException);
}

TEST_F(ServerServices, TellTheTimeFromTheServersAnswerOn) {
    backend.SecondsAhead = 3600;
    backend.DropNext("GetTime");
    game.game.run(12.5);
    start();
    PlayFabServerAdapter& server = ServerService::Server();
    DeviceClock& clock = game.scope.get<DeviceClock>();
    const auto ahead = [&] { return (server.ServerTimeUTCNow().Ticks() - clock.UtcTicks()) / 1e7; };
    game.game.run(1);
    EXPECT_TRUE(log.has("Failed to update server UTC time"));
    EXPECT_FALSE(server.ServerTimeDownloaded());
    EXPECT_EQ(ahead(), 0) << "until it is known, the device's time stands in";

    EXPECT_TRUE(game.wait(server.UpdateServerUTCTime()));
    game.game.run(100);
    EXPECT_NEAR(ahead(), 3600, 0.2);
    backend.SecondsAhead = 0;
    backend.FailNext("GetTime", {});
    EXPECT_FALSE(game.wait(server.UpdateServerUTCTime()));
    EXPECT_NEAR(ahead(), 3600, 0.2) << "a failed download changes nothing";
    game.preferences.setInt("FakeDebugTimeHours", 3);
    EXPECT_NEAR(ahead(), 4 * 3600, 0.2);
}

TEST_F(ServerServices, LogInAgainBeforeTheLoginRunsOut) {
    start();
    const std::string player = ServerService::User().UserData.UserMasterId;
    Count<UserDataUpdatedEvent> logins;
    game.game.frame(3600.0 * 23);
    game.game.run(1);
    EXPECT_EQ(logins.count, 0);
    game.game.frame(3600.0 * 2);
    game.game.run(1);
    EXPECT_EQ(logins.count, 1);
    EXPECT_EQ(ServerService::User().UserData.UserMasterId, player);
    EXPECT_FALSE(ServerService::User().IsNewUser());

    int losses = 0;
    service.OnLoginLost.add({Life::always(), [&] { ++losses; }});
    backend.FailNext("Login", {BackendErrorCodes::ServiceUnavailable, "closed"});
    game.game.frame(3600.0 * 25);
    game.game.run(1);
    EXPECT_EQ(losses, 1);
}

TEST_F(ServerServices, SaveAndReportWhileTheLoginIsRenewed) {
    start();
    game.game.run(1);
    game.game.frame(3600.0 * 25);
    Task<> first = ServerService::Server().UserData.SaveAsync("A", 1);
    Task<> second = ServerService::Server().UserData.SaveAsync("B", 2);
    backend.ForgetAllCredentials();  // simulates a games account that has to sign in again
    Task<> report = service.WriteTelemetryEvent(Json::object(), "Seen");
    game.wait(std::move(first));
    game.wait(std::move(second));
    game.wait(std::move(report));
    EXPECT_FALSE(log.has("nobody is logged in"));
}

TEST_F(ServerServices, RememberThatTheServiceWasNotAvailable) {
    Count<LoginFailedEvent> reports;
    for (int i = 0; i < 3; ++i) {
        backend.FailNext("Login", {BackendErrorCodes::ServiceUnavailable, "closed"});
        EXPECT_THROW(start(), Error);
        game.game.run(10);
    }
    backend.FailNext("Login", {BackendErrorCodes::InvalidParams, "no"});
    EXPECT_THROW(start(), Error);
    EXPECT_EQ(game.preferences.getInt("ConnectionFailedPrefCounter"), 3);
    EXPECT_TRUE(log.has("Anonymous login failed: ServiceUnavailable\nHttp Code: 503"));
    start();
    EXPECT_EQ(reports.count, 1);
    EXPECT_EQ(reports.last.AttemptCount, 3);
    EXPECT_GE(reports.last.SecondsSinceFirstAttempt, 30);
    EXPECT_FALSE(game.preferences.has("ConnectionFailedPrefCounter"));
}

TEST_F(ServerServices, GoOnWithoutAProfile) {
    for (int i = 0; i < 5; ++i) backend.FailNext("GetPlayerProfile", {});
    start({.GetPlayerProfile = false});
    EXPECT_TRUE(log.has("Error getting player profile"));
    EXPECT_TRUE(ServerService::HasUser());
    EXPECT_FALSE(game.wait(backend.GetPlayerProfile(ServerService::User().UserData.UserMasterId)).Error)
        << "it was asked for five times";
}

// The backend rejects players who send too many requests.
TEST_F(ServerServices, SpreadTheirQuestionsOut) {
    start();
    PlayFabRateLimiter& limiter = ServerService::Server().RateLimiter;
    const auto waited = [&] {
        const double before = game.game.time();
        game.wait(limiter.WaitPlayFabReadyAsync(ApiCallType::CharacterDataUpdate));
        return game.game.time() - before;
    };
    for (int i = 0; i < 4; ++i) EXPECT_EQ(waited(), 0);
    EXPECT_NEAR(waited(), 8, 0.2) << "no longer, though 16 s are due";
    game.game.run(3);
    EXPECT_NEAR(waited(), 5, 0.2);
    for (int i = 6; i < 55; ++i) {
        game.game.frame(65);
        EXPECT_EQ(waited(), 0) << i;
    }
    game.game.frame(65);
    EXPECT_NEAR(waited(), 8, 0.2) << "55 in an hour are enough";
}

TEST_F(ServerServices, SaveAgainWhenTheConnectionBreaks) {
    start();
    struct Case {
        const char* what;
        int drops;
        bool refused, stored;
    };
    for (const Case& each : {Case{"all well", 0, false, true},
                             {"broken off once", 1, false, true},
                             {"broken off twice", 2, false, false},
                             {"refused", 0, true, false}}) {
        for (int i = 0; i < each.drops; ++i) backend.DropNext("UpdateUserData");
        if (each.refused) backend.FailNext("UpdateUserData", {});
        bool stored = true;
        try {
            game.wait(ServerService::Server().UserData.SaveAsync("A", each.what));
        } catch (const Error& error) {
            stored = false;
            EXPECT_EQ(std::string(error.what()).find("code: 400") != std::string::npos, each.refused) << error.what();
        }
        EXPECT_EQ(stored, each.stored) << each.what;
        EXPECT_FALSE(ServerService::Server().UpdatePlayFabDataLock.LockActive()) << each.what;
    }
}
