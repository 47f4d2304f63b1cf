#pragma once

// The assets now have the operators' changes. A root service that has copied a setting before must read it again.
struct RemoteConfigLoadedEvent {
    double Version = 0;
    double Demanded = 0;  // the lowest version that the start asked for; Version may still be lower
};

// A preference that is set when another build ran before this one. While it is set, the remote configuration is fetched
// whatever its age; the first success removes it.
inline constexpr const char* GameVersionWasUpdatedKey = "GameVersionWasUpdated";
