#pragma once
#include <optional>

#include "core/application/InjectFromLevel.h"
#include "core/types/GameStateTypes.h"
#include "engine/animation/tween.h"
#include "engine/base/task.h"
#include "engine/scene/scene.h"

class ExpandableButtonTabController;
class HudPlace;
class SystemUnlockingService;

// Makes a side button a member of the group around it (widget hud/GroupButton). The button counts as available while
// its object is switched on, which its feature decides.
class ExpandableButtonListener : public Component {
public:
    int Order = 0;  // buttons with a lower number stand nearer to the top
    // The system that the button needs, if any. While it is locked, a folded group shows another button if it can.
    std::optional<SystemUnlockingTypes> SystemUnlockingType;

    void Fold(bool isOpen, bool instant, double delay = 0);

protected:
    void Awake() override;
    void OnEnable() override { TellGroup(); }
    void OnDisable() override { TellGroup(); }

private:
    void TellGroup();

    Ref<ExpandableButtonTabController> _group;
    float _startingHeight = 0, _openness = 1;
    Motion _folding;
};

// Stands on a badge of a side button. While that badge is shown, the folded group shows a badge of its own.
class ExpandableButtonNotifListener : public Component {
protected:
    void Awake() override;
    void OnEnable() override { TellGroup(); }
    void OnDisable() override { TellGroup(); }

private:
    void TellGroup();
    Ref<ExpandableButtonTabController> _group;
};

// A column of side buttons that an arrow folds down to one (widget hud/ButtonGroup).
class ExpandableButtonTabController : public Component {
public:
    void Show(bool instant) { UpdateStateController(true, instant); }
    void Hide(bool instant) { UpdateStateController(false, instant); }
    void ToggleController() { UpdateStateController(!openState, false); }
    void UpdateActiveButtons();
    void UpdateNotifications();

protected:
    void Awake() override;

    Ref<HudPlace> buttons;
    Ref<SceneObject> groupArrow, buttonGroup, notifGroup;
    // The images behind the arrow: `redImage` is shown while the group is open, `greenImage` while it is folded.
    Ref<SceneObject> redImage, greenImage;
    bool openState = true;
    bool blockArrow = false, blockStateChanges = false, invertArrowButton = false;
    bool cycleCollapsedItems = false;  // whether a folded group shows its buttons in turn
    float cycleTimeSeconds = 30;

private:
    void UpdateStateController(bool isOpen, bool instant);
    void TurnArrow();
    bool IsAvailable(size_t index) const;
    bool IsUnlocked(size_t index) const;
    size_t PrimaryButton() const;
    Task<> Cycle(size_t shown);

    std::vector<Ref<ExpandableButtonListener>> _buttons;
    std::vector<Ref<ExpandableButtonNotifListener>> _allNotifListeners;
    float _arrowAngle = 0;
    Motion _turning;
    Task<> _cycle;
    InjectFromLevel<SystemUnlockingService> _unlocks;
};
