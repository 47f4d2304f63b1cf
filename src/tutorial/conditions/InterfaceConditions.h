#pragma once
#include <vector>

#include "hud/api/HudPanelIds.h"
#include "tutorial/api/TutorialPanelIds.h"
#include "tutorial/conditions/FTUECondition.h"

class TollmarkUIPanelService;

// Nothing is shown but the allowed panels, and the others have gone entirely. Nor does a film or a sheet of the
// platform lie over the game.
class FTUECondition_PlayerIsNotNavigatingUI : public CheckedPerTick<> {
public:
    FTUECondition_PlayerIsNotNavigatingUI() { _obstructivePanelIDs.reserve(10); }
    bool HaveConditionsBeenMet() override;

protected:
    std::string Failure() override;

    std::vector<PanelID> _allowedPanelIds{TollmarkPanelIds::HUD, TollmarkPanelIds::FTUE_DARKENATOR,
                                          TollmarkPanelIds::FTUE_DIALOGUE};

private:
    FromLevel<TollmarkUIPanelService> _panelService;
    std::vector<PanelID> _obstructivePanelIDs;
};
