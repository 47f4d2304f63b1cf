#pragma once
#include "engine/scene.h"
#include "engine/scope.h"

class IPlayerDataService;
class Label;
class TollmarkUIPanelService;

// What lies over the level. So far it shows the gold.
class HUD : public Component {
public:
    void Btn_ShowLTE();

protected:
    void Awake() override;
    void OnEnable() override { ShowGold(); }

    Ref<Label> _gold;

private:
    void ShowGold();
    Inject<IPlayerDataService> _playerDataService;
    Inject<TollmarkUIPanelService> _panelService;
};
