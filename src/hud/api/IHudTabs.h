#pragma once
#include "ui/api/PanelID.h"

// The tabs at the foot of the HUD.
class IHudTabs {
public:
    virtual PanelID ActiveHudPanelID() const = 0;  // Returns the screen whose tab is open.

protected:
    ~IHudTabs() = default;
};
