#pragma once
#include "backend/api/IRemoteFeatureLocks.h"
#include "backend/api/RemoteConfigMessages.h"
#include "backend/game/RemoteUpdateSettings.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

class IRemoteConfigClient;
class Preferences;

// Follows what the game's operators ask of a running build: that it is new enough, has their latest configuration and
// keeps some of its parts locked. It writes to the settings and locks of its owner.
class RemoteUpdates : public Living {
public:
    static constexpr const char* LocalDeviceDataKey = "LocalDeviceData";  // of the player: the build that ran last

    RemoteUpdates(RemoteUpdateSettings& settings, IRemoteFeatureLocks& locks);
    ~RemoteUpdates() override { end(); }

    // Also false for a build that is older than the last one that this player ran. What cannot be read lets it run.
    Task<bool> CheckIfClientIsUpToDate(bool showPopupIfNotUpToDate, bool forceRemoteCheck);
    void UpdateRemoteLockedFeatures();  // also by a late login
    Task<> RunRemoteUpdateSettingsTimer();

    // What the timer has found out waits until somebody says that the player is idle.
    Event<> OnNews;
    bool HasNews() const {
        return _showForceUpdatePopupWhenSafe || _showForceReopenPopupWhenSafe || _reloadLevelWhenSafe;
    }
    void TellPlayer();  // by a popup; changed locks build the level anew

private:
    Task<> FetchRemoteUpdateSettings(bool forceRemoteCheck);
    bool IsClientUpToDate();
    Task<> Refresh();
    Task<bool> UpdateRemoteConfigUpdate();

    RemoteUpdateSettings& _settings;
    IRemoteFeatureLocks& _locks;
    Inject<Preferences> _preferences;
    Inject<IRemoteConfigClient> _remoteConfig;
    std::optional<RemoteConfigLoadedEvent> _loadedConfig;
    bool _hasNotedUpdate = false;  // that another build has run last
    bool _showForceUpdatePopupWhenSafe = false, _showForceReopenPopupWhenSafe = false;
    bool _reloadLevelWhenSafe = false;
};
