#pragma once
#include <optional>

#include "core/application/InjectFromLevel.h"
#include "core/types/GridVector.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/scene/scene.h"

// UI components that are shared by several of the level's popups.

class AddressableImage;
class ConfigService;
class GateController;
class IActiveCatalogProvider;
class IJubbleBoneRaceService;
class ItemDisplayService;
class Label;
class ObstacleFactory;
class ObstacleInstance;
class SystemUnlockingService;
struct MilestoneReward;

// A button that opens the inventory, so that the player can use time skips on an obstacle. The button disappears when
// the obstacle breaks.
class TimeSkipShortcut : public Component {
public:
    void UpdateTargetInventoryDisplay(std::optional<GridVector> idPos);  // `idPos` is the cell of the obstacle.
    bool OpenInventoryUse();                                             // Returns false if the obstacle is gone.

protected:
    Ref<AddressableImage> _timeSkipInventoryIconDisplay;

private:
    void Awake() override;
    const ObstacleInstance* GetTargetObstacle() const;
    bool IsTargetInventoryAccessible() const;

    InjectFromLevel<SystemUnlockingService> _unlocks;
    InjectFromLevel<ObstacleFactory> _obstacles;
    InjectFromLevel<IActiveCatalogProvider> _catalogProvider;
    std::optional<GridVector> _idPos;
};

// Shows the items that the player gets for opening a gate.
class GateItemsRow : public Component {
public:
    std::optional<MilestoneReward> RewardOf(bool isFinalGate) const;
    void Show(bool isFinalGate);

protected:
    Ref<AddressableImage> consumableExtraIcon;
    Ref<Label> consumableExtraDescription;

private:
    Inject<ConfigService> _configService;
    InjectFromLevel<SystemUnlockingService> _unlocks;
    InjectFromLevel<ItemDisplayService> _itemDisplay;
};

// Shows the button that opens a gate, or the reason why the gate cannot be opened yet. Updates when the obstacle on the
// gate breaks.
class GateLock : public Component {
public:
    void Show(GridVector gate, bool canOpen);

protected:
    void Awake() override;
    Ref<SceneObject> _button, _blocked;

private:
    Task<> RefreshOnceItIsFree();

    InjectFromLevel<GateController> _gates;
    GridVector _gate;
};

// Shows how many hours of digging the pet gets in the bone race when this gate opens. Updates whenever the race
// changes, as long as the row is visible.
class BoneRaceRow : public Component {
public:
    void ShowCheckpoint(int number);  // `number` starts at 1.
    void ShowFinalGate();
    void StopFollowing() { _isFollowing = false; }

protected:
    void Awake() override;
    Ref<Label> petBoneRaceTimer;

private:
    void CheckToShowPetRaceUI();

    InjectFromLevel<IJubbleBoneRaceService> _raceService;
    std::optional<int> _checkpoint;
    bool _isFollowing = false;
};
