#include "outside/DeviceInfo.h"

#include <sys/utsname.h>

DeviceInfo::DeviceInfo() {
    utsname system{};
    uname(&system);
    Model = system.machine;
    OperatingSystem = format("{} {}", system.sysname, system.release);
}
