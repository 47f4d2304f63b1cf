#pragma once
#include "engine/data/fields.h"

ENUM(BatteryStatus, Unknown, Charging, Discharging, NotCharging, Full)

struct DeviceMetrics {
    float BatteryLevel = 0;  // from 0 to 1
    BatteryStatus Battery = BatteryStatus::Unknown;
    int ProcessorMegahertz = 0;
    int64_t SystemMemoryMegabytes = 0;
    int64_t UsedBytes = 0, ReservedBytes = 0;  // resident and virtual memory of this process
};

// Reads the device's CPU speed, memory and battery state. Values that the OS does not report stay 0.
class DeviceMeter {
public:
    const DeviceMetrics& Read();  // refreshes the values at most once a second

private:
    void ReadWhatStays();

    DeviceMetrics _metrics;
    std::string _batteryFolder;  // empty if there is no battery
    double _readAt = -1;
};
