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

// Changes the game's assets at the start as its operators want. ScriptableObjectChangeTracker.h shows a document of
// changes. Later changes replace earlier ones, and this is their order: the remote values "RemoteConfigData_…" and, for
// testers, "RemoteConfigDebugData_…"; the player's variant of each split test; what a tester has changed on this
// device.
class RemoteConfigService : public LivingObject, public Startable {
public:
    // The names of testers' preferences. ForceUpdateKey makes the next start fetch new values, even if the last ones
    // are fresh. BlockABTestsKey keeps the player out of all split tests.
    static constexpr const char *ForceUpdateKey = "RemoteConfigForceUpdate",
                                *BlockABTestsKey = "RemoteConfigBlockABTests";

    RemoteConfigService();
    void Start() override { run(InitialiseClient()); }  // runs beside the login, so that the start need not wait

    // Applies the operators' changes. Returns false when there are no usable values. Values that are older than the
    // forced version are fetched once more.
    virtual Task<bool> LoadRemoteConfigData(IPlayerDataService* playerDataService, double currentForcedVersion);
    bool RemoteConfigInitalized = false;
    double RemoteConfigVersion = 0;
    static inline PerGame<std::vector<std::string>> AllSplitTestsActive;  // the keys and variants that were applied

private:
    Task<bool> InitialiseClient();
    Task<> FetchRemoteConfig(bool force);
    bool HasForceDebugUpdate();  // returns whether a tester has ordered an update, and forgets the order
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
