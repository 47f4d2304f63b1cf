#pragma once

struct OnVizeDozidStartedEvent {};
struct OnVizeDozidUpdatedEvent {};         // he has come, gone, or stays longer
struct RefreshAllObstacleDamageEvent {};   // the damage of all workers has changed
struct OnVizeDozidVisualsUpdatedEvent {};  // workers look different while he is there

struct GrantVizeDozidEvent {  // he comes, or stays longer
    int MinsToGrant = 0;
    bool ForceMainGame = false;  // also while an event is played
};

struct UIShowVizeDozidPopupEvent {
    bool ShowRefreshOptions = false;  // he has just gone
};

// The preference in which testers say how many seconds a replay or a time skip takes.
inline constexpr const char* DebugPlayerPrefDurationKey = "OverrideOfflineSimulationDuration";
