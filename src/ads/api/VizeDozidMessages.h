#pragma once

struct OnVizeDozidStartedEvent {};
struct RefreshAllObstacleDamageEvent {};   // the damage of all workers has changed
struct OnVizeDozidVisualsUpdatedEvent {};  // workers look different while it is active
