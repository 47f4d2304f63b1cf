#include "hud/places/ExpandableButtonTabController.h"

#include <algorithm>
#include <tuple>

#include "core/unlocks/SystemUnlockingService.h"
#include "engine/base/need.h"
#include "engine/canvas/group.h"
#include "engine/scene/prefab.h"
#include "hud/places/HudPlace.h"

CONTENT(ExpandableButtonListener, Order, SystemUnlockingType)
CONTENT(ExpandableButtonNotifListener)
CONTENT(ExpandableButtonTabController, buttons, groupArrow, buttonGroup, notifGroup, redImage, greenImage, openState,
        blockArrow, blockStateChanges, invertArrowButton, cycleCollapsedItems, cycleTimeSeconds,
        ACTION(ToggleController))

static constexpr double FoldSeconds = 0.2, DelayPerButton = 0.075;
static constexpr float FoldedHeight = -14;  // negative, to cancel the column's spacing

void ExpandableButtonListener::Awake() {
    _group = object().getAbove<ExpandableButtonTabController>();
    _startingHeight = object().rectangle()->size().y;
}

void ExpandableButtonListener::TellGroup() {
    if (_group) _group->UpdateActiveButtons();
}

void ExpandableButtonListener::Fold(bool isOpen, bool instant, double delay) {
    CanvasGroup& group = need(object().get<CanvasGroup>());
    group.setInteractable(isOpen);
    group.setBlocksTouches(isOpen);
    _folding.stop();
    _folding = tween(*this, {.seconds = FoldSeconds, .delay = delay}, _openness, isOpen ? 1.f : 0.f,
                     [this, &group](float openness) {
                         _openness = openness;
                         group.setAlpha(openness);
                         object().rectangle()->setHeight(lerp(FoldedHeight, _startingHeight, openness));
                     });
    if (instant) _folding.finish();
}

void ExpandableButtonNotifListener::Awake() { _group = object().getAbove<ExpandableButtonTabController>(); }

void ExpandableButtonNotifListener::TellGroup() {
    if (_group) _group->UpdateNotifications();
}

void ExpandableButtonTabController::Awake() {
    buttons->Fill();
    auto found = buttons->object().allBelow<ExpandableButtonListener>();
    std::ranges::sort(found, {}, [](const auto* button) { return std::tie(button->Order, button->object().name); });
    for (ExpandableButtonListener* button : found) {
        button->object().setSiblingIndex(int(_buttons.size()));
        _buttons.emplace_back(button);
    }
    for (auto* listener : object().allBelow<ExpandableButtonNotifListener>()) _allNotifListeners.emplace_back(listener);
    UpdateActiveButtons();
}

bool ExpandableButtonTabController::IsAvailable(size_t index) const {
    return _buttons[index] && _buttons[index]->object().active();
}

bool ExpandableButtonTabController::IsUnlocked(size_t index) const {
    const auto system = _buttons[index]->SystemUnlockingType;
    return !system || !_unlocks || _unlocks->CheckIsUnlocked(*system);
}

// Returns the index of the button that a collapsed group shows first: the last available one that is unlocked, or the
// last available one if all are locked.
size_t ExpandableButtonTabController::PrimaryButton() const {
    std::optional<size_t> last;
    for (size_t i = _buttons.size(); i-- > 0;) {
        if (!IsAvailable(i)) continue;
        if (IsUnlocked(i)) return i;
        if (!last) last = i;
    }
    return last.value_or(0);
}

void ExpandableButtonTabController::UpdateActiveButtons() {
    int available = 0;
    for (size_t i = 0; i < _buttons.size(); ++i) available += IsAvailable(i);
    if (!blockArrow) buttonGroup->setActive(available > 1);
    UpdateStateController(openState, true);
}

void ExpandableButtonTabController::UpdateStateController(bool isOpen, bool instant) {
    if (blockStateChanges) return;
    openState = isOpen;
    const size_t primary = PrimaryButton();
    int waiting = 0;
    for (size_t i = 0; i < _buttons.size(); ++i) {
        if (!IsAvailable(i)) continue;
        if (i == primary)
            _buttons[i]->Fold(true, true);
        else
            _buttons[i]->Fold(isOpen, instant, DelayPerButton * waiting++);
    }
    _cycle = !isOpen && cycleCollapsedItems ? Cycle(primary) : Task<>();
    redImage->setActive(isOpen);
    greenImage->setActive(!isOpen);
    TurnArrow();
    if (instant) _turning.finish();
    UpdateNotifications();
}

void ExpandableButtonTabController::TurnArrow() {
    _turning.stop();
    _turning =
        tween(*this, {FoldSeconds}, _arrowAngle, openState != invertArrowButton ? 180.f : 0.f, [this](float angle) {
            _arrowAngle = angle;
            groupArrow->setLocalRotation(Quat::fromEuler({0, 0, angle}));
        });
}

Task<> ExpandableButtonTabController::Cycle(size_t shown) {
    while (true) {
        co_await seconds(cycleTimeSeconds);
        for (size_t step = 1; _unlocks && step < _buttons.size(); ++step) {
            const size_t next = (shown + step) % _buttons.size();
            if (!IsAvailable(next) || !IsUnlocked(next)) continue;
            if (_buttons[shown]) _buttons[shown]->Fold(false, false);
            _buttons[shown = next]->Fold(true, false);
            break;
        }
    }
}

void ExpandableButtonTabController::UpdateNotifications() {
    const bool calls = std::ranges::any_of(_allNotifListeners,
                                           [](const auto& look) { return look && look->object().activeInHierarchy(); });
    notifGroup->setActive(calls && !openState);
}
