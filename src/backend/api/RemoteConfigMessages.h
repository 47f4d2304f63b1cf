#pragma once

// The operators' changes hold in the assets now. A root service that has copied a setting before takes it anew.
struct RemoteConfigLoadedEvent {
    double Version = 0;
    double Demanded = 0;  // the lowest version that the operators wanted. The start has asked for it, perhaps in vain
};

// A preference that is there after another build has run last: the remote configuration is fetched whatever its age,
// until that has succeeded once.
inline constexpr const char* GameVersionWasUpdatedKey = "GameVersionWasUpdated";
