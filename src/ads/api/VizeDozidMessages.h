#pragma once

struct OnVizeDozidStartedEvent {};
struct OnVizeDozidUpdatedEvent {};         // the king (Vize Dozid) comes, goes, stays longer or offers a free visit
struct RefreshAllObstacleDamageEvent {};   // the damage of all workers has changed
struct OnVizeDozidVisualsUpdatedEvent {};  // workers change their looks, as the king has come or gone

struct GrantVizeDozidEvent {  // lets the king (Vize Dozid) come, or stay longer
    int MinsToGrant = 0;
    bool ForceMainGame = false;  // the king comes in the main campaign, even while an event is played
};

struct UIShowVizeDozidPopupEvent {
    bool ShowRefreshOptions = false;  // the king has gone, and the popup offers to bring him back
};

// The preference in which testers say how many seconds a replay or a time skip takes.
inline constexpr const char* DebugPlayerPrefDurationKey = "OverrideOfflineSimulationDuration";
