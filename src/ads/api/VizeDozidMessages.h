#pragma once

struct OnVizeDozidStartedEvent {};
struct OnVizeDozidUpdatedEvent {};         // the king (Vize Dozid) comes, goes, stays longer or offers a free visit
struct RefreshAllObstacleDamageEvent {};   // the damage of all workers has changed
struct OnVizeDozidVisualsUpdatedEvent {};  // workers change their looks, as the king has come or gone

struct GrantVizeDozidEvent {  // lets the king (Vize Dozid) come, or stay longer
    int MinsToGrant = 0;
    bool ForceMainGame = false;  // for the main campaign; during an event, the king waits there for the player
};

struct UIShowVizeDozidPopupEvent {
    bool ShowRefreshOptions = false;  // the king has gone, and the popup offers to bring him back
};

// The preference in which testers say how many seconds a replay or a time skip takes.
inline constexpr const char* DebugPlayerPrefDurationKey = "OverrideOfflineSimulationDuration";
