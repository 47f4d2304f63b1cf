#include "backend/client/PlayFabServerAdapter.h"

#include "backend/client/PackageLog.h"
#include "backend/client/ServerService.h"
#include "engine/base/scoped_flag.h"
#include "engine/storage/preferences.h"
#include "outside/BackendClient.h"
#include "outside/DeviceClock.h"

PlayFabServerAdapter::PlayFabServerAdapter(ServerService& serverService)
    : PlayFabVersion(serverService.PlayFabVersion),
      Authentication(serverService, *this),
      UserData(serverService, *this),
      TitleData(*this),
      _serverService(serverService) {}

Task<bool> PlayFabServerAdapter::UpdateServerUTCTime() {
    const ScopedFlag downloading(_downloads);
    Log(*this, "Updating server UTC time.");
    try {
        const Answer<int64_t> time = co_await _client->GetTime();
        if (time.Error) co_return false;
        _serverTimeUTC = DateTime(time.Result, DateTimeKind::Utc);
        _serverTimeSeconds = _clock->Seconds();
        Log(*this, "Finished updating server UTC time.");
        co_return true;
    } catch (const std::exception& error) {
        LogError(*this, "Failed to update server UTC time: {}", error.what());
    }
    co_return false;
}

DateTime PlayFabServerAdapter::ServerTimeUTCNow() const {
    if (!ServerTimeDownloaded()) return DateTime(_clock->UtcTicks(), DateTimeKind::Utc);
    const double passed = _clock->Seconds() - _serverTimeSeconds;
    return _serverTimeUTC + TimeSpan::FromSeconds(passed) + TimeSpan::FromHours(FakeTimeHours());
}

int PlayFabServerAdapter::FakeTimeHours() const {
    return _serverService.AllowsDebugTools() ? _preferences->getInt("FakeDebugTimeHours") : 0;
}
