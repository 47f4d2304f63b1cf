#pragma once
#include "engine/math/math.h"

struct GrantCurrencyEvent;

// A HUD widget that belongs to a feature. The HUD calls these functions. The widget's prefab is in
// content/widgets/<module>/hud/<place>/; see HudPlace.
class IHudWidget {
public:
    virtual void OnLevelLoaded() {}
    virtual void UpdateTimer() {}  // Called once a second while the HUD is shown.
    // Returns true if the widget handles the granted currency, which then does not fly to the currency bar.
    // `screenPoint` is where the currency comes from.
    virtual bool TakeCurrency(const GrantCurrencyEvent& /*grant*/, Vec2 /*screenPoint*/) { return false; }

protected:
    ~IHudWidget() = default;
};
