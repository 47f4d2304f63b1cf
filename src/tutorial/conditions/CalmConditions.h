#pragma once
#include <vector>

#include "hud/api/HudPanelIds.h"
#include "tutorial/api/TutorialPanelIds.h"
#include "tutorial/conditions/FTUECondition.h"

class CameraController;
class FTUEService;
class TollmarkUIPanelService;

// Met while the HUD shows the expected screen, by default the level. Not met during automatic camera moves, such as the
// one at the start of a level.
class FTUECondition_HUDPanelIsActive : public CheckedPerTick<> {
public:
    bool HaveConditionsBeenMet() override;

protected:
    std::string Failure() override { return "Failed"; }

    PanelID _expectedHudStatePanel = TollmarkPanelIds::HUD;

private:
    InjectFromLevel<CameraController> _camera;
    InjectFromLevel<TollmarkUIPanelService> _panelService;
};

// Met while only the allowed panels are open, and no video ad or system dialog covers the game. Panels that are still
// closing count as open.
class FTUECondition_PlayerIsNotNavigatingUI : public CheckedPerTick<> {
public:
    FTUECondition_PlayerIsNotNavigatingUI() { _obstructivePanelIDs.reserve(10); }
    bool HaveConditionsBeenMet() override;

protected:
    std::string Failure() override;

    std::vector<PanelID> _allowedPanelIds{TollmarkPanelIds::HUD, TollmarkPanelIds::FTUE_DARKENATOR,
                                          TollmarkPanelIds::FTUE_DIALOGUE};

private:
    InjectFromLevel<TollmarkUIPanelService> _panelService;
    std::vector<PanelID> _obstructivePanelIDs;
};

// Met after some seconds without a touch. Time before the condition was armed does not count.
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

    InjectFromLevel<FTUEService> _ftueService;
    double _armedAt = 0;
};
