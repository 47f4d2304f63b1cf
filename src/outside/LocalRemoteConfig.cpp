#include "outside/LocalRemoteConfig.h"

#include <cstdlib>

#include "engine/base/log.h"
#include "engine/storage/ciphers.h"
#include "engine/storage/preferences.h"
#include "outside/DeviceClock.h"
#include "outside/DeviceId.h"
#include "outside/LocalBackend.h"

Task<RemoteConfigFetchStatus> LocalRemoteConfig::EnsureInitializedAsync() {
    if (_initialized) co_return _status;
    if (_preferences->has(ValuesKey)) {
        if (!fromJson(_values, _preferences->getText(ValuesKey), {ValuesKey})) {
            _values.clear();
            throw Error("The values that were kept are damaged");
        }
        _status.LastFetchStatus = LastFetchStatuses::Success;
    }
    if (const auto error = co_await _backend->SimulateRequest("InitializeRemoteConfig")) throw Error(error->Report());
    _initialized = true;
    co_return _status;
}

Task<bool> LocalRemoteConfig::FetchAndActivateAsync(uint64_t minimumFetchIntervalInMilliseconds) {
    const bool isFresh = IsFresh(minimumFetchIntervalInMilliseconds);
    const Answer<std::map<std::string, Json>> served = co_await _backend->GetRemoteConfig();
    if (served.Error) {
        _status = {LastFetchStatuses::Failure, served.Error->Report()};
        co_return false;
    }
    _status = {LastFetchStatuses::Success, ""};
    Values values = ValuesForThisDevice(served.Result);
    // The password is never saved to disk. So take it from every response, even while the cached values are fresh.
    Values::node_type password = values.extract(PasswordKey);
    _values.erase(PasswordKey);
    const bool changed = !isFresh && values != _values;
    if (!isFresh) Keep(std::move(values));
    if (password) _values.insert(std::move(password));
    co_return changed;
}

bool LocalRemoteConfig::IsFresh(uint64_t intervalInMilliseconds) const {
    if (_values.empty()) return false;
    const int64_t age = _clock->UtcTicks() - std::strtoll(_preferences->getText(LastFetchTimeKey).c_str(), nullptr, 10);
    return age >= 0 && uint64_t(age) / 10'000 < intervalInMilliseconds;
}

void LocalRemoteConfig::Keep(Values values) {
    _values = std::move(values);
    _preferences->setText(ValuesKey, toJson(_values).write());
    _preferences->setText(LastFetchTimeKey, std::to_string(_clock->UtcTicks()));
    if (const Result<> saved = _preferences->save(); !saved) logError("{}", saved.error);
}

// Returns the served values, with this device's variant of each A/B test. A test has two lists, one with the variants'
// names and one with their changes. The device uses the same index in both.
LocalRemoteConfig::Values LocalRemoteConfig::ValuesForThisDevice(const std::map<std::string, Json>& served) const {
    Values values;
    for (const auto& [key, all] : served) {
        const Json* value = &all;
        for (const std::string_view marker : {"SplitTestName_", "RemoteConfigData_ABTest_"}) {
            const size_t place = key.find(marker);
            if (place == key.npos || all.items().empty()) continue;
            const std::string digest = sha256(_deviceId->Text() + std::string(key).erase(place, marker.size()));
            value = &all[(size_t(uint8_t(digest[0])) << 8 | uint8_t(digest[1])) % all.size()];
        }
        if (!value->isNull()) values[key] = value->isText() ? value->asText() : value->write();
    }
    return values;
}
