#pragma once

struct OnVizeDozidStartedEvent {};
struct OnVizeDozidUpdatedEvent {};         // Vize Dozid has come, has gone, stays longer, or has a free visit to offer
struct RefreshAllObstacleDamageEvent {};   // the damage of all workers has changed
struct OnVizeDozidVisualsUpdatedEvent {};  // workers look different while he is there

struct GrantVizeDozidEvent {  // lets Vize Dozid come, or stay longer
    int MinsToGrant = 0;
    bool ForceMainGame = false;  // he comes in the main campaign, even while an event is played
};

struct UIShowVizeDozidPopupEvent {
    bool ShowRefreshOptions = false;  // offers to bring Vize Dozid back, as he has gone
};

// The preference in which testers say how many seconds a replay or a time skip takes.
inline constexpr const char* DebugPlayerPrefDurationKey = "OverrideOfflineSimulationDuration";
