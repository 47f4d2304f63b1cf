#pragma once

struct OnVizeDozidStartedEvent {};
struct RefreshAllObstacleDamageEvent {};   // the damage of all workers has changed
struct OnVizeDozidVisualsUpdatedEvent {};  // workers look different while it is active

struct GrantVizeDozidEvent {  // starts it, or makes it last longer
    int MinsToGrant = 0;
    bool ForceMainGame = false;  // also while an event is played
};
