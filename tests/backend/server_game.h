#pragma once
#include "backend/backend_game.h"
#include "backend/signin/AppleAuthService.h"
#include "backend/signin/FacebookService.h"
#include "backend/signin/GooglePlayAuthService.h"
#include "outside/DeviceInfo.h"
#include "outside/signin/LocalSignIn.h"

// The program with the backend client, on one device. The backend is stored in the device's own data folder, or in a
// shared one.
struct ServerGame : BackendGame {
    explicit ServerGame(const TemporaryFolder& data, const TemporaryFolder* shared = nullptr) : BackendGame(data) {
        if (shared) options.backend = shared->path();
        scope.service<GooglePlayAuthService>();
        scope.service<AppleAuthService>();
        scope.service<FacebookService>();
        scope.service<ServerService>();
    }
    ServerService& service() { return scope.get<ServerService>(); }
    PlayFabServerAdapter& server() { return ServerService::Server(); }
    User& user() { return ServerService::User(); }
    LocalSignIn& signIn() { return scope.get<LocalSignIn>(); }

    // Logs in, and returns the player's ID.
    std::string start() { return start({&scope.get<GooglePlayAuthService>()}); }
    std::string start(std::vector<SocialAccountService*> accounts) {
        service().LoginDataFetchSettings.Inventory = true;
        wait(service().Initialise({.TitleId = "title"}, "com.test", {{}, true, true, true, true, true}, accounts));
        game.run(0.2);
        return user().UserData.UserMasterId;
    }
    std::string token(LoginKinds provider = LoginKinds::GooglePlay) {
        signIn().Next = LocalSignIn::Outcomes::Succeed;
        return wait(service().Account(provider).SignIn(LoginFlags::AllMethods));
    }
    AccountLinkResult link(LoginKinds provider = LoginKinds::GooglePlay) {
        return wait(service().LinkAccount(provider, token(provider)));
    }

    std::vector<TelemetryEvent> events(std::string_view name) {
        game.run(0.2);
        std::vector<TelemetryEvent> all = wait(backend().GetTelemetryEvents()).Result;
        std::erase_if(all, [&](const TelemetryEvent& event) { return event.Name != name; });
        return all;
    }
};
