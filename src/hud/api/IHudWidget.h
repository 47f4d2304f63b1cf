#pragma once
#include "engine/math/math.h"

struct GrantCurrencyEvent;

// A part of the HUD that belongs to a feature. The HUD calls these functions. A widget's prefab lies in
// content/widgets/<module>/hud/<place>/; see HudPlace.
class IHudWidget {
public:
    virtual void OnLevelLoaded() {}
    virtual void UpdateTimer() {}  // Called once a second while the HUD is shown.
    // Returns true if the widget takes the granted currency, which then does not fly to the currency bar. `screenPoint`
    // is the place from which the currency comes.
    virtual bool TakeCurrency(const GrantCurrencyEvent& /*grant*/, Vec2 /*screenPoint*/) { return false; }

protected:
    ~IHudWidget() = default;
};
