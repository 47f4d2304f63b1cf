#pragma once
#include <memory>

#include "backend/client/PlayFabServerAdapter.h"
#include "backend/client/User.h"

class ISocialSignIn;

// The game's way to its backend. Starting it logs the player in and loads what the game needs from there; when that
// fails, its owner makes a new one and tries again.
class ServerService : public Living {
public:
    ServerService();
    ~ServerService() override { end(); }

    // The one that was started last. Whatever is asked for too early throws.
    static ServerService& ServerInterpreter();
    static PlayFabServerAdapter& Server() { return ServerInterpreter()._server; }
    static bool UserLoggedIn();
    static ::User& User();
    static const Json& TitleData() { return Loaded()._server.TitleData.Data(); }
    static const std::vector<CatalogItem>& CatalogItems() { return Loaded()._catalogItems; }

    ::LoginDataFetchSettings LoginDataFetchSettings;

    // Throws what kept it from starting. The server's time may still be under way at the end.
    Task<> Initialise(BackendApiSettings apiSettings, std::string projectNamespace, PlayerInfoRequest playerInfo);
    bool Initialised() const { return _initialised; }

    // Without a namespace of its own, an event belongs to the project's.
    Task<> WriteTelemetryEvent(Json eventData, std::string eventName, std::string customNamespace = "");
    std::string GetGooglePlayGamesPlayerID() const;  // empty while nobody is signed in there
    Task<> ReloginUserAfterTokenExpiry();

private:
    static ServerService& Loaded();
    Task<> PerformAutomaticLogin();
    Task<std::optional<PlayFabUser>> LogInWithGooglePlayAccount();
    Task<> LoadServerData();

    static inline PerGame<Ref<ServerService>> _instance;
    Inject<IBackendClient> _client;
    Inject<DeviceClock> _clock;
    Inject<ISocialSignIn> _signIn;
    PlayFabServerAdapter _server;
    std::unique_ptr<::User> _user;
    std::vector<CatalogItem> _catalogItems;
    std::string _projectNamespace;
    bool _serverDataLoaded = false, _initialised = false;
};
