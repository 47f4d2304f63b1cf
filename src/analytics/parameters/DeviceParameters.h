#pragma once
#include "engine/base/scope.h"
#include "engine/data/json.h"

class DeviceMeter;
class FPSTracker;
class RemoteConfigService;
struct DeviceInfo;

// Makes the parameters that describe the device in events.
class DeviceParameters {
public:
    Json GetDeviceSpecParameters() const;
    Json GetBatteryAnalytics() const;
    Json GetMemoryFootprintParameters() const;
    static Json GetFPSAnalytics(const FPSTracker& frames);

private:
    Inject<DeviceInfo> _device;
    Inject<DeviceMeter> _meter;
    Inject<RemoteConfigService> _remoteConfigService;
};
