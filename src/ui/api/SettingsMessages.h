#pragma once
#include <optional>
#include <string>

// Sent when the player changes a volume, haptics or notifications. Only the changed field has a value, except in a
// SettingsModificationAnalyticEvent. Volumes range from 0 to 1.
struct SettingsUpdatedEvent {
    std::optional<float> MusicVol, SFXVol;
    std::optional<bool> Haptic, Notifications, DataOptIn;
    std::string Language;
};
