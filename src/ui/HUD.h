#pragma once
#include "engine/scope.h"
#include "ui/panels/UIPanel.h"

class IPlayerDataService;
class Label;

// What lies over the level. So far it shows the gold.
class HUD : public UIPanel {
public:
    void Btn_ShowLTE();
    PanelID ActiveHudPanelID() const { return PanelId(); }  // the tab that is open; there is only one yet

protected:
    void Awake() override;
    void OnEnable() override { ShowGold(); }

    Ref<Label> _gold;

private:
    void ShowGold();
    Inject<IPlayerDataService> _playerDataService;
};
