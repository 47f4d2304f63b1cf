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

// The game's access to the backend: authentication, player data, title data, inventory, cloud functions and server
// time.
class PlayFabServerAdapter : public LivingObject {
public:
    explicit PlayFabServerAdapter(ServerService& serverService);
    ~PlayFabServerAdapter() override { end(); }

    const PlayFabVersionLookup& PlayFabVersion;
    PlayFabRateLimiter RateLimiter;
    MainThreadLock UpdatePlayFabDataLock;  // held while player data is saved or a cloud function runs
    PlayFabAuthenticationAdapter Authentication;
    PlayFabUserDataAdapter UserData;
    PlayFabTitleDataAdapter TitleData;
    PlayFabInventoryAdapter Inventory{*this};
    PlayFabServerScriptAdapter ServerScript{*this};
    PlayFabDataCache DataCache{*this};

    // Returns the current server time, extrapolated from the last download. Before the first download, returns the
    // device's time.
    DateTime ServerTimeUTCNow() const;
    bool ServerTimeDownloaded() const { return _serverTimeUTC.Ticks() != 0; }
    bool DownloadingServerTime() const { return _downloads > 0; }
    Task<bool> UpdateServerUTCTime();

    // Returns the clock offset that a tester has set in the preferences, in hours. Returns 0 if debug tools are not
    // allowed.
    int FakeTimeHours() const;

private:
    ServerService& _serverService;
    Inject<IBackendClient> _client;
    Inject<DeviceClock> _clock;
    Inject<Preferences> _preferences;
    DateTime _serverTimeUTC;        // the server's time at the last download
    double _serverTimeSeconds = 0;  // the device's clock at the last download
    int _downloads = 0;             // the number of downloads in progress
};
