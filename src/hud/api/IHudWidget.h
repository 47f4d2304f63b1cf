#pragma once
#include "engine/math/math.h"

struct GrantCurrencyEvent;

// A feature's own piece of the HUD that wants to be told these. Its template lies in
// content/widgets/<room>/hud/<place>/; see HudPlace.
class IHudWidget {
public:
    virtual void OnLevelLoaded() {}
    virtual void UpdateTimer() {}  // once a second while the HUD is shown
    // True for a currency that flies here, and not to the currency bar. The point is where it comes from.
    virtual bool TakeCurrency(const GrantCurrencyEvent& /*grant*/, Vec2 /*screenPoint*/) { return false; }

protected:
    ~IHudWidget() = default;
};
