#pragma once
#include "engine/base/scope.h"
#include "outside/RemoteConfigClient.h"

class DeviceClock;
class DeviceId;
class LocalBackend;
class Preferences;

// Serves the local backend's remote config. In an A/B test, the device ID determines the variant. The operation names
// for LocalBackend::FailNext and DropNext are "InitializeRemoteConfig" and "GetRemoteConfig".
class LocalRemoteConfig final : public LivingObject, public IRemoteConfigClient {
public:
    Task<RemoteConfigFetchStatus> EnsureInitializedAsync() override;
    Task<bool> FetchAndActivateAsync(uint64_t minimumFetchIntervalInMilliseconds) override;
    const std::map<std::string, std::string>& AllValues() const override { return _values; }

private:
    using Values = std::map<std::string, std::string>;
    Values ValuesForThisDevice(const std::map<std::string, Json>& served) const;
    bool IsFresh(uint64_t intervalInMilliseconds) const;
    void Keep(Values values);

    Inject<DeviceClock> _clock;
    Inject<DeviceId> _deviceId;
    Inject<LocalBackend> _backend;
    Inject<Preferences> _preferences;
    Values _values;
    RemoteConfigFetchStatus _status;
    bool _initialized = false;
};
