#include "backend/client/ServerService.h"

#include "backend/client/BackendEvents.h"
#include "backend/client/PackageLog.h"
#include "backend/client/PlayFabAPIException.h"
#include "core/GameVersion.h"
#include "engine/platform/events.h"
#include "outside/BackendClient.h"
#include "outside/DeviceClock.h"
#include "outside/SocialSignIn.h"

ServerService::ServerService() : _server(*this) {}

ServerService& ServerService::ServerInterpreter() {
    const Ref<ServerService>& instance = *_instance;
    if (instance && instance->_initialised) return *instance;
    throw Error("[ServerService] ServerInterpreter cannot be called before initialisation has been performed.");
}

ServerService& ServerService::Loaded() {
    const Ref<ServerService>& instance = *_instance;
    if (instance && instance->_serverDataLoaded) return *instance;
    throw Error("[ServerService] Server manager instance has not been initialised");
}

bool ServerService::UserLoggedIn() {
    const Ref<ServerService>& instance = *_instance;
    return instance && instance->_user;
}

User& ServerService::User() {
    if (!UserLoggedIn()) throw Error("[ServerService] No user is currently logged in");
    return *(*_instance)->_user;
}

Task<> ServerService::Initialise(BackendApiSettings apiSettings, std::string projectNamespace,
                                 PlayerInfoRequest playerInfo) {
    if (*_instance && (*_instance)->_initialised) {
        LogWarning(*this, "Initialisation has already been performed.");
        co_return;
    }
    Log(*this, "Initialising.");
    *_instance = this;
    _projectNamespace = std::move(projectNamespace);
    const double start = _clock->Seconds();
    publish(ServerInitStartEvent());

    if (apiSettings.TitleId.empty()) throw Error("[PlayFabServerAdapter] TitleId cannot be empty.");
    _client->Configure(std::move(apiSettings));
    _server.Authentication.ExtraRequestData = std::move(playerInfo);
    co_await PerformAutomaticLogin();
    if (!_user) throw Error("[ServerService] No user logged in");
    co_await LoadServerData();
    run(_server.UpdateServerUTCTime());

    _initialised = true;
    Log(*this, "Initialisation complete.");
    publish(ServerInitCompleteEvent{_clock->Seconds() - start});
}

Task<> ServerService::PerformAutomaticLogin() {
    Log(*this, "Performing automatic login.");
    std::optional<PlayFabUser> user = co_await LogInWithGooglePlayAccount();
    if (!user) {
        LogWarning(*this, "Automatic social login was not successful; logging in using anonymous account.");
        user = co_await _server.Authentication.LoginAnonymous();
    }
    if (!user) {
        LogError(*this, "Failed to automatically login to anonymous account.");
        co_return;
    }
    _user = std::make_unique<::User>(*user, _server, *_client);
    Log(*this, "User automatically logged-in. User Title ID: {}, User Master ID: {}", user->UserTitleId,
        user->UserMasterId);
    _user->Load(*_server.Authentication.LoginResultInfo(), LoginDataFetchSettings);
    Log(*this, "Finished fetching all user data; Firing UserDataUpdatedEvent event.");
    publish(UserDataUpdatedEvent());
}

Task<std::optional<PlayFabUser>> ServerService::LogInWithGooglePlayAccount() {
    Log(*this, "Logging into Google Play Services.");
    const std::string token = co_await _signIn->SignIn(true);
    if (token.empty()) {
        _client->ForgetAllCredentials();
        Log(*this, "Cannot log in with Google Play silently.");
        co_return std::nullopt;
    }
    std::optional<PlayFabUser> user;
    try {
        user = co_await _server.Authentication.LoginGooglePlay(token);
    } catch (const std::exception& error) {
        LogError(*this, "PlayFab login with Google failed: {}", error.what());
    }
    if (user) publish(SocialUserLoggedInEvent{"GooglePlay", user->NewUser});
    co_return user;
}

std::string ServerService::GetGooglePlayGamesPlayerID() const { return _signIn->PlayerId(); }

Task<> ServerService::ReloginUserAfterTokenExpiry() {
    Log(*this, "Re-logging in user after token expiry.");
    co_await PerformAutomaticLogin();
    if (_server.Authentication.IsLoggedIn()) {
        Log(*this, "Relogin succeeded.");
        co_return;
    }
    LogError(*this, "Relogin failed. Quitting app, so that the player can restart the app to resolve the login issue.");
    publish(QuitProgram());
}

Task<> ServerService::LoadServerData() {
    Log(*this, "Loading server data.");
    if (LoginDataFetchSettings.TitleData) _server.TitleData.LoadAllFromLoginResult();
    Answer<std::vector<CatalogItem>> catalog = co_await _client->GetCatalogItems();
    VerifyPlayFabError(catalog.Error);
    _catalogItems = std::move(catalog.Result);
    _serverDataLoaded = true;
    Log(*this, "Finished loading server data.");
}

Task<> ServerService::WriteTelemetryEvent(Json eventData, std::string eventName, std::string customNamespace) {
    Log(*this, "Writing telemetry event for {}.", eventName);
    eventData.set("GameVersion", GameVersion::Number());
    const std::string eventNamespace = "custom." + (customNamespace.empty() ? _projectNamespace : customNamespace);
    const Answer<> answer =
        co_await _client->WriteTelemetryEvent({eventNamespace, std::move(eventName), std::move(eventData)});
    if (answer.Error) LogError(*this, "{}", answer.Error->Report());
}
