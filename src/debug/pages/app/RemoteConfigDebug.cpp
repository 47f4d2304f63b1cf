#include "backend/remoteconfig/RemoteConfigService.h"
#include "backend/remoteconfig/RemoteConfigSettings.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/util/EnumValues.h"
#include "debug/DebugService.h"
#include "debug/console/BaseDebugOptions.h"

// Debug page that overrides the remote config on this device. Changes take effect at the next start.
class RemoteConfigDebug : public BaseDebugOptions {
public:
    RemoteConfigDebug();

private:
    using Overrides = std::vector<LocalRemoteConfigData>;
    static constexpr const char* Key = LocalRemoteConfigData::LocalRemoteConfigKey;
    void Store() { _debugService->Store(Key, _overrides); }

    Inject<DebugService> _debugService;
    Overrides _overrides = _debugService->Stored<Overrides>(Key).value_or(Overrides());
    ListCursor<LocalRemoteConfigData> _cursor{[this] { return _overrides; }, [](const auto& each) { return each.Key; }};
    std::string _keyToAdd, _valueToAdd;
};
DEBUG_PAGE(RemoteConfigDebug, Level)

RemoteConfigDebug::RemoteConfigDebug() {
    category("Remote Config");
    field(
        "BlockAllRemoteABTests", [this] { return _debugService->Has(RemoteConfigService::BlockABTestsKey); },
        [this](bool blocks) { _debugService->SetHas(RemoteConfigService::BlockABTestsKey, blocks, 0); });
    field("KeyToAdd", _keyToAdd);
    field("ValueToAdd", _valueToAdd);
    button("AddNewKey", [this] {
        _overrides.push_back({.Active = true, .Key = _keyToAdd, .Value = _valueToAdd});
        Store();
    });
    value("RemoteConfigKey", [this] { return _cursor.SelectedName(""); });
    value("IsActive", [this] { return _cursor.Selected().value_or(LocalRemoteConfigData()).Active; });
    button("ToggleActiveConfigKey", [this] {
        if (_overrides.empty()) return;
        _overrides[size_t(_cursor.Index())].Active ^= true;
        Store();
    });
    button("RemoveConfigKey", [this] {
        if (_overrides.empty()) return;
        _overrides.erase(_overrides.begin() + _cursor.Index());
        _cursor.Select(0);
        Store();
    });
    button("RemoveAllData", [this] {
        _overrides.clear();
        _debugService->Remove(Key);
    });
    button("PreviousConfigKey", [this] { _cursor.Step(-1); });
    button("NextConfigKey", [this] { _cursor.Step(1); });
    button("RemoveAnySavedLocalFallbackABTestData", [this] {
        _playerDataService->Section<AccountData>()->AllRecordedABTests.clear();
        publish(SaveGameEvent());
    });
}

// Debug page with a toggle for each feature that can be unlocked.
class SystemUnlockDebugs : public BaseDebugOptions {
public:
    SystemUnlockDebugs();

private:
    static constexpr const char* BlockKey = "BlockRemoteSystemLocking";
    void BlockRemoteLocking(bool blocks);

    Inject<DebugService> _debugService;
    Inject<SystemUnlockingService> _unlocking;
};
DEBUG_PAGE(SystemUnlockDebugs, Level)

SystemUnlockDebugs::SystemUnlockDebugs() {
    // Restore the setting, because each level creates a new SystemUnlockingService.
    _unlocking->BlockRemoteLockingFeatures = _debugService->Has(BlockKey);

    category("System Unlocks");
    button("UnlockAllSystems", [] {
        for (SystemUnlockingTypes system : enumValues<SystemUnlockingTypes>()) publish(UnlockSystemEvent{system});
    });
    field(
        "BlockRemoteSystemLockingOfFeatures", [this] { return _debugService->Has(BlockKey); },
        &SystemUnlockDebugs::BlockRemoteLocking);
    for (SystemUnlockingTypes system : enumValues<SystemUnlockingTypes>())
        field(
            enumName(system), [this, system] { return _unlocking->CheckIsUnlocked(system); },
            [this, system](bool) { _unlocking->ToggleSystemUnlocks(system); });
}

void SystemUnlockDebugs::BlockRemoteLocking(bool blocks) {
    _debugService->SetHas(BlockKey, blocks);
    _unlocking->BlockRemoteLockingFeatures = blocks;
    publish(SystemsUpdatedEvent());
}
