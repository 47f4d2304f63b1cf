#pragma once
#include <vector>

#include "hud/api/HudPanelIds.h"
#include "tutorial/api/TutorialPanelIds.h"
#include "tutorial/conditions/FTUECondition.h"

class CameraController;
class FTUEService;
class TollmarkUIPanelService;

// The level is in sight, not a tab's screen, nor the clouds from which a new one begins.
class FTUECondition_HUDPanelIsActive : public CheckedPerTick<> {
public:
    bool HaveConditionsBeenMet() override;

protected:
    std::string Failure() override { return "Failed"; }

    PanelID _expectedHudStatePanel = TollmarkPanelIds::HUD;

private:
    FromLevel<CameraController> _camera;
    FromLevel<TollmarkUIPanelService> _panelService;
};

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

// Counts from when it was armed, and anew with every touch.
class FTUECondition_PlayerIdleForXSeconds : public CheckedPerTick<> {
public:
    explicit FTUECondition_PlayerIdleForXSeconds(float seconds = 10) : _secondsUntilTriggered(seconds) {}
    bool HaveConditionsBeenMet() override { return IdleSeconds() > _secondsUntilTriggered; }

protected:
    void Initialise() override { _armedAt = Game::current().time(); }
    std::string Failure() override;

    float _secondsUntilTriggered;

private:
    double IdleSeconds() const;

    FromLevel<FTUEService> _ftueService;
    double _armedAt = 0;
};
