#pragma once
#include "engine/data/fields.h"

ENUM(Platforms, Linux, Android, IPhonePlayer, OtherMobile)

// Describes the device that the game runs on. Tests change the values to simulate other devices.
struct DeviceInfo {
    DeviceInfo();

    Platforms Platform = Platforms::Linux;
    std::string Model;            // such as "x86_64"
    std::string OperatingSystem;  // such as "Linux 6.1.0"
    bool DevelopmentBuild = false;

    bool IsMobilePlatform() const { return Platform != Platforms::Linux; }
};
