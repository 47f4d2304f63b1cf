#pragma once
#include "engine/math/math.h"

// A feature's own piece of the HUD that wants to be told these. Its template lies in
// content/widgets/<room>/hud/<place>/; see HudPlace.
class IHudWidget {
public:
    virtual void OnLevelLoaded() {}
    virtual void UpdateTimer() {}                                               // once a second while the HUD is shown
    virtual void OnTrophiesGranted(double /*amount*/, Vec2 /*screenPoint*/) {}  // in a level of an event

protected:
    ~IHudWidget() = default;
};
