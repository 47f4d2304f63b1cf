#pragma once
#include "backend/api/IRemoteFeatureLocks.h"
#include "backend/api/RemoteConfigMessages.h"
#include "backend/game/RemoteUpdateSettings.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

class IRemoteConfigClient;
class Preferences;

// Regularly checks the backend for the required versions of the game and its remote config, and for remotely locked
// features. Writes them to the settings and locks that are passed to the constructor.
class RemoteUpdateChecker : public LivingObject {
public:
    // The user data key that stores which build the player last ran.
    static constexpr const char* LocalDeviceDataKey = "LocalDeviceData";

    RemoteUpdateChecker(RemoteUpdateSettings& settings, IRemoteFeatureLocks& locks);
    ~RemoteUpdateChecker() override { end(); }

    // Returns false if this build is older than the required version, or than the build that the player last ran.
    // Returns true if the versions cannot be read.
    Task<bool> CheckIfClientIsUpToDate(bool showPopupIfNotUpToDate, bool forceRemoteCheck);
    void UpdateRemoteLockedFeatures();  // called after connecting to the backend, and on every timer refresh
    Task<> RunRemoteUpdateSettingsTimer();

    // Raised when the timer has found an update that affects the player. The listener calls ActOnNews when the player
    // can be interrupted.
    Event<> OnNews;
    bool HasNews() const {
        return _showForceUpdatePopupWhenSafe || _showForceReopenPopupWhenSafe || _reloadLevelWhenSafe;
    }
    void ActOnNews();  // reloads the level if the locks have changed, otherwise shows a popup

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
    bool _hasNotedUpdate = false;  // whether a change of build has already been recorded
    bool _showForceUpdatePopupWhenSafe = false, _showForceReopenPopupWhenSafe = false;
    bool _reloadLevelWhenSafe = false;
};
