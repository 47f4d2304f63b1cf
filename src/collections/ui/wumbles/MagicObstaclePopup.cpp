#include "collections/api/CollectionsPanelIds.h"
#include "collections/api/MetaWumbleMessages.h"
#include "collections/ui/wumbles/MetaWumbleUI.h"
#include "collections/ui/wumbles/MetaWumbleUpgradeButtonUI.h"
#include "collections/ui/wumbles/WumbleLooks.h"
#include "collections/wumbles/MagicObstacleActivation.h"
#include "collections/wumbles/MetaWumbleService.h"
#include "core/application/InjectFromLevel.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/base/log.h"
#include "events/api/LTESettings.h"
#include "level/obstacles/MetaObstacleFactory.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"
#include "ui/widgets/AddressableImage.h"

namespace {
// Shows what a Wumble still needs to clear its magic obstacle, and may offer the upgrade. The button above the obstacle
// opens this popup. If the Wumble can already clear the obstacle, the button makes it do so instead.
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
    const MetaObstacleInstance* Obstacle() const;  // the obstacle at _idPos in the current level, or null
    void SetLockText();
    void RefreshUI();

    Inject<ConfigService> _configService;
    InjectFromLevel<SystemUnlockingService> _unlocks;
    InjectFromLevel<MetaObstacleFactory> _metaObstacles;
    InjectFromLevel<MetaWumbleService> _wumbles;
    InjectFromLevel<MagicObstacleActivation> _activation;
    Ref<MetaWumbleInstance> _wumble;  // empty while the popup is closed
    GridVector _idPos;
};
}  // namespace

CONTENT(MagicObstaclePopup, BASE(UIPanel_Popup), unlockedTick, levelRequirementsMetTick, activateButton,
        notReachableGroup, lockedGroup, metaWumbleUI, metaWumbleUpgradeButtonUI, obstacleImage, obstacleLevelText,
        levelRequirementText, descriptionText, unlockText, ACTION(Btn_Activate))
OPENED_BY(MagicObstaclePopup, MAGICWUMBLES_MAGICOBSTACLE, UIShowMagicObstaclePopupEvent)

void MagicObstaclePopup::OnInit() {
    on([this](const MetaWumblesUpdatedEvent&) { RefreshUI(); });
}

const MetaObstacleInstance* MagicObstaclePopup::Obstacle() const {
    return _metaObstacles ? _metaObstacles->TryGetMetaObstacle(_idPos) : nullptr;
}

void MagicObstaclePopup::OnShowPopup(const UIShowMagicObstaclePopupEvent& request) {
    if (!_activation || _activation->IsRunning() || !_unlocks->CheckIsUnlocked(SystemUnlockingTypes::MetaWumbles))
        return;
    _idPos = request.IdPos;
    const MetaObstacleInstance* obstacle = Obstacle();
    if (!obstacle) return logError("Could Not Find Matching Meta Obstacle at position {}", _idPos.ToString());
    MetaWumbleInstance* wumble = _wumbles->GetWumbleInstanceAt(obstacle->MetaObstacleGridData.MetaObstacleIndex);
    if (!wumble) return;
    if (_activation->CanActivateObstacle(*obstacle, *wumble)) return _activation->Activate(*obstacle, *wumble);

    _wumble = wumble;
    metaWumbleUI->SetMetaWumbleData(*wumble);
    metaWumbleUI->AllowCardTap(
        callback([](ElementId id) { publish(UIShowMetaWumbleInfoPopupEvent{.MetaWumbleID = id}); }), true);
    descriptionText->Set({LocID("Wumble_Obstacle_yaeicao"), {wumble->Data.DisplayName}});
    levelRequirementText->Set(LevelText(obstacle->RequiredWumbleLevel()));
    obstacleImage->SetSprite(wumble->Data.ObstacleImageAddress);
    obstacleLevelText->SetTextDirectly(std::to_string(obstacle->RequiredWumbleLevel()));
    metaWumbleUpgradeButtonUI->Init(*wumble, "MagicObstaclePopup");
    SetLockText();
    RefreshUI();
    ShowPopup();
}

void MagicObstaclePopup::SetLockText() {
    if (!_wumble->Data.FoundInEvents)
        unlockText->Set(UnlockHintOf(_wumble->Data));
    else if (const LTESettings* event = EventOf(_wumble->Data, *_configService))
        unlockText->Set({LocID("Event_OnlyIn"), {event->DisplayName}});
}

void MagicObstaclePopup::RefreshUI() {
    const MetaObstacleInstance* obstacle = _wumble ? Obstacle() : nullptr;
    if (!obstacle) return;
    metaWumbleUpgradeButtonUI->SetupUpgradeCosts();
    metaWumbleUI->RefreshData();
    const bool isOwned = _wumble->IsOwned(), hasLevel = _wumble->WumbleLevel() >= obstacle->RequiredWumbleLevel();
    activateButton->setActive(_activation->CanActivateObstacle(*obstacle, *_wumble));
    unlockedTick->setActive(isOwned);
    levelRequirementsMetTick->setActive(hasLevel);
    metaWumbleUpgradeButtonUI->object().setActive(isOwned && !hasLevel);
    notReachableGroup->setActive(isOwned && !_metaObstacles->CanAccessMetaObstacle(_idPos));
    lockedGroup->setActive(_wumble->IsLocked());
}

void MagicObstaclePopup::Btn_Activate() {
    const Ref<MetaWumbleInstance> wumble = _wumble;  // closing the popup resets `_wumble`
    const MetaObstacleInstance* obstacle = wumble ? Obstacle() : nullptr;
    if (!obstacle || !_activation->CanActivateObstacle(*obstacle, *wumble)) return;
    UI_ClosePopup_Cancel();
    _activation->Activate(*obstacle, *wumble);
}

void MagicObstaclePopup::OnHideCalled() {
    _wumble = nullptr;
    metaWumbleUpgradeButtonUI->Reset();
}
