#pragma once
#include "core/application/InjectFromLevel.h"
#include "core/types/GameStateTypes.h"
#include "engine/scene/scene.h"
#include "ui/api/PanelID.h"

class SystemUnlockingService;
class UILocLabelTextMesh;
class UIPanelService;

// A button that opens a panel. It can be locked until a game system is unlocked.
class UIPanelOpenButton : public Component {
public:
    UIPanelOpenButton();
    virtual void UI_ButtonClicked();
    virtual void Refresh(bool forceShow = false);

protected:
    PanelID _panelToOpen;
    bool _requiresSystemUnlock = false;
    SystemUnlockingTypes _requiredUnlockType{};
    Ref<SceneObject> _unlockedHierarchy, _lockedHierarchy;
    Ref<UILocLabelTextMesh> _lockedLabel;  // shows the level that unlocks the button

    bool IsSystemUnlocked() const;
    InjectFromLevel<SystemUnlockingService> _unlocks;

private:
    Inject<UIPanelService> _panelService;
};
