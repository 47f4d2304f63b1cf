#pragma once
#include "engine/base/scope.h"
#include "engine/data/json.h"

class DeviceMeter;
class FPSTracker;
class RemoteConfigService;
struct DeviceInfo;

// Builds the analytics parameters that describe the device.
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
