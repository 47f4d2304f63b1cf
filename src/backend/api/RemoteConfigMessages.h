#pragma once

// The assets now have the operators' changes. A root service that has copied a setting before must read it again.
struct RemoteConfigLoadedEvent {
    double Version = 0;
    double Demanded = 0;  // the lowest version that the start asked for; Version may still be lower
};

// The name of a preference that is set when the player last ran another build than this one. While it is set, the
// remote configuration is fetched anew, whatever its age. The first success removes the preference.
inline constexpr const char* GameVersionWasUpdatedKey = "GameVersionWasUpdated";
