#pragma once
#include "ads/ui/TimeLeftCaption.h"
#include "core/application/FromLevel.h"
#include "engine/scene/scene.h"
#include "hud/api/IHudWidget.h"

class SystemUnlockingService;
class VizeDozidService;

// The side button of Vize Dozid: he sleeps on it, or is awake above the time that he stays. A free visit calls from it.
class UIVizeDozidPanelBtn : public Component, public IHudWidget {
public:
    UIVizeDozidPanelBtn();
    void UI_ButtonClicked();
    void UpdateTimer() override;

protected:
    void OnEnable() override { Refresh(); }
    void Update() override;

    Ref<SideButton> _button;
    Ref<SceneObject> activePFX;
    std::string _asleepIcon, _awakeIcon;

private:
    void Refresh();
    bool HasSomethingToShow() const;

    FromLevel<VizeDozidService> _vizeDozid;
    FromLevel<SystemUnlockingService> _unlocks;
    TimeLeftCaption _timeLeft;
};
