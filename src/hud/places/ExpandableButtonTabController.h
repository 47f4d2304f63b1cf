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

// Adds a side button to the button group that contains it (widget hud/GroupButton). The button's feature shows or hides
// the button by activating or deactivating its object.
class ExpandableButtonListener : public Component {
public:
    int Order = 0;  // sort order; lower numbers are nearer to the top
    // The system that the button requires, if any. While the system is locked, a collapsed group shows another button
    // if possible.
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

// Attached to a side button's badge. While that badge is visible, the collapsed group also shows a badge.
class ExpandableButtonNotifListener : public Component {
protected:
    void Awake() override;
    void OnEnable() override { TellGroup(); }
    void OnDisable() override { TellGroup(); }

private:
    void TellGroup();
    Ref<ExpandableButtonTabController> _group;
};

// A column of side buttons, with an arrow that collapses it to a single button (widget hud/ButtonGroup).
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
    // The arrow's backgrounds: `redImage` is shown while the group is expanded, `greenImage` while it is collapsed.
    Ref<SceneObject> redImage, greenImage;
    bool openState = true;
    bool blockArrow = false, blockStateChanges = false, invertArrowButton = false;
    bool cycleCollapsedItems = false;  // whether a collapsed group cycles through its buttons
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
