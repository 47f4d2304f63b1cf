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

// Brings the operators' changes into the assets, once at the start; ScriptableObjectChangeTracker.h shows such a
// document. The changes are applied in this order, and later ones win: the remote values "RemoteConfigData_…" and, for
// testers, "RemoteConfigDebugData_…"; then for each split test, "SplitTestName_…", those of the player's variant; last
// the changes that a tester has made on this device.
class RemoteConfigService : public Living, public Startable {
public:
    // Preferences of testers. The first one has new values fetched once, whatever the age of the old ones; the second
    // one keeps the player out of all split tests.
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
    bool HasForceDebugUpdate();  // whether a tester has ordered an update; the order is then used up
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
