#pragma once
#include "core/application/FromLevel.h"
#include "core/types/GridVector.h"
#include "ui/panels/UIPanel.h"

class AddressableImage;
class ConfigService;
class MagicObstacleActivation;
class MetaObstacleFactory;
class MetaWumbleInstance;
class MetaWumbleService;
class MetaWumbleUI;
class MetaWumbleUpgradeButtonUI;
class SystemUnlockingService;
class UILocLabelTextMesh;
struct MetaObstacleInstance;
struct UIShowMagicObstaclePopupEvent;

// Answers the button of a magic obstacle. A Wumble that can clear it does so at once; else this says what is missing,
// and offers the upgrade.
class MagicObstaclePopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowMagicObstaclePopupEvent& request);
    void Btn_Activate();

protected:
    void OnInit() override;
    void OnHideCalled() override;

    Ref<SceneObject> unlockedTick, levelRequirementsMetTick, activateButton, notReachableGroup, lockedGroup;
    Ref<MetaWumbleUI> metaWumbleUI;
    Ref<MetaWumbleUpgradeButtonUI> metaWumbleUpgradeButtonUI;
    Ref<AddressableImage> obstacleImage;
    Ref<UILocLabelTextMesh> obstacleLevelText, levelRequirementText, descriptionText, unlockText;

private:
    const MetaObstacleInstance* Obstacle() const;  // null once its level has ended
    void SetLockText();
    void RefreshUI();

    Inject<ConfigService> _configService;
    FromLevel<SystemUnlockingService> _unlocks;
    FromLevel<MetaObstacleFactory> _metaObstacles;
    FromLevel<MetaWumbleService> _wumbles;
    FromLevel<MagicObstacleActivation> _activation;
    Ref<MetaWumbleInstance> _wumble;  // while it is open
    GridVector _idPos;
};
