#pragma once
#include <vector>

#include "hud/api/HudPanelIds.h"
#include "tutorial/api/TutorialPanelIds.h"
#include "tutorial/conditions/FTUECondition.h"

class CameraController;
class FTUEService;
class TollmarkUIPanelService;

// Met while the HUD shows the expected screen: the level, unless the file names another screen. Not met while the
// camera moves by itself, as at the beginning of a new level.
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

// Met when only the allowed panels are on the screen, and no video or sheet of the platform lies over the game. Panels
// that are still closing count as shown.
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

// Met after some seconds without a touch, which count from when the condition was armed.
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
