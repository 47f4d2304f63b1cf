#pragma once
#include "engine/data/fields.h"

ENUM(BatteryStatus, Unknown, Charging, Discharging, NotCharging, Full)

struct DeviceMetrics {
    float BatteryLevel = 0;  // from 0 to 1
    BatteryStatus Battery = BatteryStatus::Unknown;
    int ProcessorMegahertz = 0;
    int64_t SystemMemoryMegabytes = 0;
    int64_t UsedBytes = 0, ReservedBytes = 0;  // the memory of this program
};

// Reads how strong the device is, and the state of its battery and memory. Values that the system does not tell stay 0.
class DeviceMeter {
public:
    const DeviceMetrics& Read();  // asks the system once a second at most

private:
    void ReadWhatStays();

    DeviceMetrics _metrics;
    std::string _batteryFolder;  // empty without a battery
    double _readAt = -1;
};
