#include "outside/DeviceMeter.h"

#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/platform/frame_pace.h"

static std::string firstLineOf(const std::string& path) {
    std::string line;
    std::ifstream file(path);
    std::getline(file, line);
    return line;
}

static int processorMegahertz() {
    const int kilohertz = std::atoi(firstLineOf("/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq").c_str());
    if (kilohertz) return kilohertz / 1000;
    std::ifstream processors("/proc/cpuinfo");
    for (std::string line; std::getline(processors, line);) {
        if (line.starts_with("cpu MHz")) return std::atoi(line.c_str() + line.find(':') + 1);
    }
    return 0;
}

void DeviceMeter::ReadWhatStays() {
    static const int megahertz = processorMegahertz();
    _metrics.ProcessorMegahertz = megahertz;
    _metrics.SystemMemoryMegabytes = sysconf(_SC_PHYS_PAGES) * sysconf(_SC_PAGESIZE) >> 20;
    std::error_code missing;
    for (const auto& supply : std::filesystem::directory_iterator("/sys/class/power_supply", missing)) {
        const std::string folder = supply.path().string();
        // Skip the batteries of peripherals such as mice, whose scope is "Device".
        if (firstLineOf(folder + "/type") == "Battery" && firstLineOf(folder + "/scope") != "Device")
            _batteryFolder = folder;
    }
}

const DeviceMetrics& DeviceMeter::Read() {
    const double now = secondsSinceBoot();
    if (_readAt >= 0 && now - _readAt < 1) return _metrics;
    if (_readAt < 0) ReadWhatStays();
    _readAt = now;

    int64_t reservedPages = 0, usedPages = 0;
    std::ifstream("/proc/self/statm") >> reservedPages >> usedPages;
    _metrics.ReservedBytes = reservedPages * sysconf(_SC_PAGESIZE);
    _metrics.UsedBytes = usedPages * sysconf(_SC_PAGESIZE);
    if (_batteryFolder.empty()) return _metrics;
    _metrics.BatteryLevel = float(std::atoi(firstLineOf(_batteryFolder + "/capacity").c_str())) / 100;
    const std::string status = firstLineOf(_batteryFolder + "/status");
    if (!enumFrom(status == "Not charging" ? "NotCharging" : status, _metrics.Battery))
        _metrics.Battery = BatteryStatus::Unknown;
    return _metrics;
}
