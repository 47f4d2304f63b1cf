#include "ui/maker/SelectableTweenAnimator.h"

#include <utility>

#include "engine/canvas/button.h"

CONTENT(SelectableTweenAnimator, "onSelected", _onSelected, "idle", _idle, "hover", _hover, "hoverToSelected",
        _hoverToSelected, "hoverToIdle", _hoverToIdle, "selectedToIdle", _selectedToIdle, "continueIdleAfterClicked",
        _continueIdleAfterClicked, "selectableGroup", _selectableGroup, "shouldClearTransition", _shouldClearTransition,
        "supportHover", _supportHover)

namespace {
struct SelectedInGroup {
    const std::string& group;
    const SelectableTweenAnimator* selected;
};
}  // namespace

void SelectableTweenAnimator::Awake() {
    _selectable = object().get<Control>();
    if (auto* button = object().get<Button>(); button && _shouldClearTransition) button->setChangesLook(false);
    on(_onSelected.OnComplete, [this] {
        if (_continueIdleAfterClicked) SwitchTo(TweenState::Idle);
    });
    on([this](const SelectedInGroup& message) {
        if (running() && message.selected != this && message.group == _selectableGroup) Deselect();
    });
}

void SelectableTweenAnimator::OnEnable() {
    _state.reset();
    SwitchTo(TweenState::Idle);
}

void SelectableTweenAnimator::Select() {
    SwitchTo(TweenState::Selected);
    if (!_selectableGroup.empty()) publish(SelectedInGroup{_selectableGroup, this});
}

bool SelectableTweenAnimator::Interactable() const { return _selectable && _selectable->interactable(); }

void SelectableTweenAnimator::OnPointerClick(const Touch&) {
    if (Interactable()) Select();
}
void SelectableTweenAnimator::OnPointerEnter(const Touch&) {
    if (Interactable() && _supportHover) SwitchTo(TweenState::Hover);
}
void SelectableTweenAnimator::OnPointerExit(const Touch&) {
    if (Interactable() && _supportHover) SwitchTo(TweenState::Idle);
}

bool SelectableTweenAnimator::IsAnimating() const {
    return _onSelected.IsAnimating() || _idle.IsAnimating() || _hover.IsAnimating() || _hoverToSelected.IsAnimating() ||
           _hoverToIdle.IsAnimating() || _selectedToIdle.IsAnimating();
}

void SelectableTweenAnimator::SwitchTo(TweenState state) {
    if (_state == state) return;
    const auto before = std::exchange(_state, state);
    TweenPlayer* next = &_hover;
    if (state == TweenState::Selected) {
        next = before == TweenState::Hover ? &_hoverToSelected : &_onSelected;
    } else if (state == TweenState::Idle) {
        next = !before ? &_idle : before == TweenState::Hover ? &_hoverToIdle : &_selectedToIdle;
    }
    for (TweenPlayer* each : {&_onSelected, &_idle, &_hover, &_hoverToSelected, &_hoverToIdle, &_selectedToIdle}) {
        if (each != next) each->Stop();
    }
    next->Play();
}
