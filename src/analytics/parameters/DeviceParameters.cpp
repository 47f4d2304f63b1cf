#include "analytics/parameters/DeviceParameters.h"

#include "analytics/parameters/AnalyticText.h"
#include "analytics/parameters/FPSTracker.h"
#include "backend/remoteconfig/RemoteConfigService.h"
#include "localisation/LocManager.h"
#include "outside/DeviceInfo.h"
#include "outside/DeviceMeter.h"

Json DeviceParameters::GetDeviceSpecParameters() const {
    return JsonObject("cpuClockSpeed", ToGeneralString(_meter->Read().ProcessorMegahertz / 1000.),  //
                      "hardwareString", _device->Model,                                             //
                      "battery", GetBatteryAnalytics(),                                             //
                      "RemoteConfigVersion", ToGeneralString(_remoteConfigService->RemoteConfigVersion), "language",
                      enumName(LocManager::CurrentLanguage()));
}

Json DeviceParameters::GetBatteryAnalytics() const {
    const DeviceMetrics& reading = _meter->Read();
    return JsonObject("currentCharge", FourDecimals(reading.BatteryLevel), "status", enumName(reading.Battery));
}

Json DeviceParameters::GetMemoryFootprintParameters() const {
    const DeviceMetrics& reading = _meter->Read();
    return JsonObject("sysMemAvailable", reading.SystemMemoryMegabytes << 20, "sysMemReserved", reading.ReservedBytes,
                      "sysMemUsed", reading.UsedBytes, "gcMemUsed", 0, "audioMemUsed", 0, "videoMemUsed", 0);
}

// The event format also includes the CPU time per frame. The game does not measure it, and reports 0.
Json DeviceParameters::GetFPSAnalytics(const FPSTracker& frames) {
    Json rates = JsonObject("cur", frames.CurrentFPS(), "avg", frames.AverageFPS(), "min", frames.LowestFPSSeen, "max",
                            frames.HighestFPSSeen);
    Json times = JsonObject("avg", "0.0000", "min", "0.0000", "max", "0.0000", "hits", 0);
    return JsonObject("frameRate", std::move(rates), "frameTime", std::move(times));
}
