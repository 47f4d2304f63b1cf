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
// document. Later ones win: first the remote values "RemoteConfigData_…" and, for testers, "RemoteConfigDebugData_…";
// then for each variant that a "SplitTestName_…" names, its "RemoteConfigData_ABTest_…"; last those of this device.
class RemoteConfigService : public Living, public Startable {
public:
    // Preferences of testers: fetch once more whatever the age of the values; take part in no split test.
    static constexpr const char *ForceUpdateKey = "RemoteConfigForceUpdate",
                                *BlockABTestsKey = "RemoteConfigBlockABTests";

    RemoteConfigService();
    void Start() override { run(InitialiseClient()); }  // beside the login, so that the start need not wait for it

    // False when there are no values. Those older than the forced version are fetched once more.
    virtual Task<bool> LoadRemoteConfigData(IPlayerDataService* playerDataService, double currentForcedVersion);
    bool RemoteConfigInitalized = false;
    double RemoteConfigVersion = 0;
    static inline PerGame<std::vector<std::string>> AllSplitTestsActive;  // the keys and variants that were applied

private:
    Task<bool> InitialiseClient();
    Task<> FetchRemoteConfig(bool force);
    bool HasForceDebugUpdate();  // a tester's order, which asking for it uses up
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
