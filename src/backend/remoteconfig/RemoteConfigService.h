#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"

class ConfigService;
class IPlayerDataService;
class IRemoteConfigClient;
class Preferences;
struct AccountData;
struct DeviceInfo;
struct GlobalABTestFallbackRemoteConfigSettings;

// Applies the remote config to the game's assets at startup. ScriptableObjectChangeTracker.h describes the format of
// the changes. Later changes override earlier ones, in this order: the remote values "RemoteConfigData_…" and, for
// testers, "RemoteConfigDebugData_…"; the player's variant of each A/B test; the changes that a tester has made on this
// device.
class RemoteConfigService : public LivingObject, public Startable {
public:
    // Preferences for testers. ForceUpdateKey makes the next start fetch new values, even if the cached ones are
    // recent. BlockABTestsKey excludes the player from all A/B tests.
    static constexpr const char *ForceUpdateKey = "RemoteConfigForceUpdate",
                                *BlockABTestsKey = "RemoteConfigBlockABTests";

    RemoteConfigService();
    void Start() override { run(InitialiseClient()); }  // runs in parallel with the login, to save time

    // Fetches the remote config if necessary, and applies it. Returns false if there are no usable values. If their
    // version is lower than `currentForcedVersion`, fetches them once more.
    virtual Task<bool> LoadRemoteConfigData(IPlayerDataService* playerDataService, double currentForcedVersion);
    bool RemoteConfigInitalized = false;
    double RemoteConfigVersion = 0;
    // The config keys and A/B test variants that were applied.
    static inline PerGame<std::vector<std::string>> AllSplitTestsActive;

private:
    Task<bool> InitialiseClient();
    Task<> FetchRemoteConfig(bool force);
    bool HasForceDebugUpdate();  // returns whether a tester has requested an update, and clears the request
    bool ReadVersion();
    void ApplyPlainChanges(bool debugEnabled);
    void CleanUpOldABTests(AccountData& account) const;
    void ApplySplitTest(const std::string& key, const std::string& variant, AccountData& account);
    void ApplyAnyLocalDebugChanges();

    Inject<ConfigService> _configService;
    Inject<DeviceInfo> _device;
    Inject<IRemoteConfigClient> _client;
    Inject<Preferences> _preferences;
    const GlobalABTestFallbackRemoteConfigSettings& _fallbackSettings;
};
