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

// The backend as the game sees it: who plays, the player's data, what the game's operators say, and the time.
class PlayFabServerAdapter : public Living {
public:
    explicit PlayFabServerAdapter(ServerService& serverService);
    ~PlayFabServerAdapter() override { end(); }

    const PlayFabVersionLookup& PlayFabVersion;
    PlayFabRateLimiter RateLimiter;
    MainThreadLock UpdatePlayFabDataLock;  // held by whoever changes something on the backend
    PlayFabAuthenticationAdapter Authentication;
    PlayFabUserDataAdapter UserData;
    PlayFabTitleDataAdapter TitleData;
    PlayFabInventoryAdapter Inventory{*this};
    PlayFabServerScriptAdapter ServerScript{*this};
    PlayFabDataCache DataCache{*this};

    // The server's time, which goes on by itself from the last download. Before the first one it is the device's.
    DateTime ServerTimeUTCNow() const;
    bool ServerTimeDownloaded() const { return _serverTimeUTC.Ticks() != 0; }
    bool DownloadingServerTime() const { return _downloads > 0; }
    Task<bool> UpdateServerUTCTime();

    // Testers can put the clock forward by this preference.
    int FakeTimeHours() const;

private:
    ServerService& _serverService;
    Inject<IBackendClient> _client;
    Inject<DeviceClock> _clock;
    Inject<Preferences> _preferences;
    DateTime _serverTimeUTC;        // when the last download was answered …
    double _serverTimeSeconds = 0;  // … and what the device's clock said then
    int _downloads = 0;             // under way
};
