#pragma once
#include "backend/api/IRemoteFeatureLocks.h"
#include "backend/api/RemoteConfigMessages.h"
#include "backend/game/RemoteUpdateSettings.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

class IRemoteConfigClient;
class Preferences;

// Follows what the game's operators ask of a running build: that it is new enough, has their latest configuration and
// keeps some of its parts locked. Writes to the settings and locks that the constructor gets.
class RemoteUpdateChecker : public LivingObject {
public:
    // Under this key, the player's data on the backend says which build ran last.
    static constexpr const char* LocalDeviceDataKey = "LocalDeviceData";

    RemoteUpdateChecker(RemoteUpdateSettings& settings, IRemoteFeatureLocks& locks);
    ~RemoteUpdateChecker() override { end(); }

    // Returns false when this build is older than the operators demand, or older than the last one that this player
    // ran. Returns true when the versions cannot be read.
    Task<bool> CheckIfClientIsUpToDate(bool showPopupIfNotUpToDate, bool forceRemoteCheck);
    void UpdateRemoteLockedFeatures();  // called when the backend has been reached, and whenever the timer refreshes
    Task<> RunRemoteUpdateSettingsTimer();

    // Raised when the timer has found news for the player. The listener calls ActOnNews when the player is free.
    Event<> OnNews;
    bool HasNews() const {
        return _showForceUpdatePopupWhenSafe || _showForceReopenPopupWhenSafe || _reloadLevelWhenSafe;
    }
    void ActOnNews();  // shows a popup or, when the locks have changed, loads the level again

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
    bool _hasNotedUpdate = false;  // whether it was noted that another build ran before this one
    bool _showForceUpdatePopupWhenSafe = false, _showForceReopenPopupWhenSafe = false;
    bool _reloadLevelWhenSafe = false;
};
