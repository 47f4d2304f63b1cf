#pragma once
#include "ui/api/PanelID.h"

// The tabs at the bottom of the HUD.
class IHudTabs {
public:
    virtual PanelID ActiveHudPanelID() const = 0;  // Returns the ID of the open tab's screen.

protected:
    ~IHudTabs() = default;
};
