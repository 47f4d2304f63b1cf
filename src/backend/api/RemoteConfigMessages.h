#pragma once

// Published when the remote config has been applied to the assets. Services in the root scope must reload any settings
// that they copied earlier.
struct RemoteConfigLoadedEvent {
    double Version = 0;
    double Demanded = 0;  // the minimum version required at startup; Version may still be lower
};

// Preference that is set when the player's previous run used a different build. It forces a refetch of the remote
// config, until one succeeds.
inline constexpr const char* GameVersionWasUpdatedKey = "GameVersionWasUpdated";
