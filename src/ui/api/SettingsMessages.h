#pragma once
#include <optional>
#include <string>

// The player has changed one setting. Only the field of this setting has a value. Volumes go from 0 to 1.
struct SettingsUpdatedEvent {
    std::optional<float> MusicVol, SFXVol;
    std::optional<bool> Haptic, Notifications, DataOptIn;
    std::string Language;
};
