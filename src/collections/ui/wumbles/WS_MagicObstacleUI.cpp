#include "collections/wumbles/MetaWumbleService.h"
#include "core/application/InjectFromLevel.h"
#include "engine/canvas/image.h"
#include "engine/scene/prefab.h"
#include "level/obstacles/MetaObstacleFactory.h"
#include "level/obstacles/MetaObstacleModel.h"
#include "level/ui/views/FloatingView.h"

// The button above a reachable magic obstacle. It shows the obstacle's Wumble with one of three signs: ready, not ready
// yet, or locked. A Wumble also counts as ready if the player can afford the upgrades that it needs.
class WS_MagicObstacleUI : public FloatingView<IMetaObstacleView> {
public:
    void SetIsVisible(bool) override {}  // no-op, because fog never covers a reachable obstacle
    void SetUIVisuals(Callback<> onTriggerButton) override { _onTriggerButton = onTriggerButton; }
    void UI_ButtonTriggered() { _onTriggerButton(); }

    void UpdateVisuals(const MetaObstacleInstance& obstacle) override {
        const MetaWumbleInstance* wumble =
            _wumbles->GetWumbleInstanceAt(obstacle.MetaObstacleGridData.MetaObstacleIndex);
        const bool isShown = wumble && _metaObstacles->CanAccessMetaObstacle(obstacle.IdPos());
        const bool isReady = isShown && wumble->CanBeUpgradedTo(obstacle.RequiredWumbleLevel());
        willActivate->setActive(isReady);
        notReadyToActivate->setActive(isShown && !isReady && wumble->IsLocked());
        hasEnoughToActivate->setActive(isShown && !isReady && !wumble->IsLocked());
        if (!isShown) return;
        for (const Ref<Image>& portrait : portraits) portrait->setSprite(wumble->Data.IconAddress);
    }

protected:
    Ref<SceneObject> notReadyToActivate, hasEnoughToActivate, willActivate;
    std::vector<Ref<Image>> portraits;

private:
    InjectFromLevel<MetaWumbleService> _wumbles;
    InjectFromLevel<MetaObstacleFactory> _metaObstacles;
    Callback<> _onTriggerButton;
};
CONTENT(WS_MagicObstacleUI, notReadyToActivate, hasEnoughToActivate, willActivate, portraits,
        ACTION(UI_ButtonTriggered))
