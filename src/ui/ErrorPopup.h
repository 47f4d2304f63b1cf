#pragma once
#include "engine/scene.h"
#include "engine/scope.h"

class TollmarkUIPanelService;

// Says why the game cannot go on. All that the player can do then is to end it.
class ErrorPopup : public Component {
public:
    void UI_QuitGame();

protected:
    void Awake() override;

    Ref<SceneObject> errorPopup, noInternetPopup;  // one of them is seen

private:
    void ShowOnly(const Ref<SceneObject>& look);
    Inject<TollmarkUIPanelService> _panelService;
};
