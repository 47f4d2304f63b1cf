#pragma once

struct OnVizeDozidStartedEvent {};
struct RefreshAllObstacleDamageEvent {};  // the damage of all workers has changed
