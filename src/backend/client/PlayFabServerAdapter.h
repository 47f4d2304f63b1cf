#pragma once
#include "backend/client/ClientSettings.h"
#include "backend/client/MainThreadLock.h"
#include "backend/client/PlayFabAuthenticationAdapter.h"
#include "backend/client/PlayFabServerScriptAdapter.h"
#include "backend/client/PlayFabTitleDataAdapter.h"
#include "backend/client/PlayFabUserDataAdapter.h"
#include "backend/client/util/PlayFabRateLimiter.h"
#include "backend/inventory/PlayFabDataCache.h"
#include "backend/inventory/PlayFabInventoryAdapter.h"
#include "core/time/DateTime.h"

class Preferences;

// Gives the game access to the backend: who plays, the player's data, the operators' data for all players, and the
// time.
class PlayFabServerAdapter : public LivingObject {
public:
    explicit PlayFabServerAdapter(ServerService& serverService);
    ~PlayFabServerAdapter() override { end(); }

    const PlayFabVersionLookup& PlayFabVersion;
    PlayFabRateLimiter RateLimiter;
    MainThreadLock UpdatePlayFabDataLock;  // held while data is saved or a function runs on the backend
    PlayFabAuthenticationAdapter Authentication;
    PlayFabUserDataAdapter UserData;
    PlayFabTitleDataAdapter TitleData;
    PlayFabInventoryAdapter Inventory{*this};
    PlayFabServerScriptAdapter ServerScript{*this};
    PlayFabDataCache DataCache{*this};

    // Returns the server's time, which goes on by itself after a download. Before the first download it is the device's
    // time.
    DateTime ServerTimeUTCNow() const;
    bool ServerTimeDownloaded() const { return _serverTimeUTC.Ticks() != 0; }
    bool DownloadingServerTime() const { return _downloads > 0; }
    Task<bool> UpdateServerUTCTime();

    // Returns by how many hours a tester has put the clock forward. A preference holds the number.
    int FakeTimeHours() const;

private:
    ServerService& _serverService;
    Inject<IBackendClient> _client;
    Inject<DeviceClock> _clock;
    Inject<Preferences> _preferences;
    DateTime _serverTimeUTC;        // the server's time at the last download
    double _serverTimeSeconds = 0;  // the device's clock at the last download
    int _downloads = 0;             // the number of downloads under way
};
