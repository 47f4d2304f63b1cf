#pragma once

struct OnVizeDozidStartedEvent {};
struct OnVizeDozidUpdatedEvent {};         // the king's visit (Vize Dozid) or the offer of a free one has changed
struct RefreshAllObstacleDamageEvent {};   // the damage of all workers has changed
struct OnVizeDozidVisualsUpdatedEvent {};  // workers update their appearance because the king has arrived or left

struct GrantVizeDozidEvent {  // starts or extends the king's visit (Vize Dozid)
    int MinsToGrant = 0;
    bool ForceMainGame = false;  // the visit is for the main campaign; during an event, it is saved for later
};

struct UIShowVizeDozidPopupEvent {
    bool ShowRefreshOptions = false;  // the king has left, and the popup offers to bring him back
};

// Debug preference that overrides how long an offline replay or a time skip takes to play, in seconds.
inline constexpr const char* DebugPlayerPrefDurationKey = "OverrideOfflineSimulationDuration";
