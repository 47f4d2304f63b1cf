#pragma once
#include "engine/canvas/touch.h"
#include "ui/tweening/TweenPlayer.h"

class Control;

ENUM(TweenState, Idle = 1, Hover = 2, Selected = 4)

// Animates the control on the same object when it becomes idle or selected and, with `_supportHover`, when the mouse
// hovers over it. Selecting one control in a group deselects the others.
class SelectableTweenAnimator : public Component, public Clickable, public Hoverable {
public:
    void Select();
    void Deselect() { SwitchTo(TweenState::Idle); }
    bool IsAnimating() const;

    void OnPointerClick(const Touch& touch) override;
    void OnPointerEnter(const Touch& touch) override;
    void OnPointerExit(const Touch& touch) override;

protected:
    void Awake() override;
    void OnEnable() override;

    TweenPlayer _onSelected{*this}, _idle{*this}, _hover{*this};
    TweenPlayer _hoverToSelected{*this}, _hoverToIdle{*this}, _selectedToIdle{*this};
    bool _continueIdleAfterClicked = true;  // whether the control returns to idle after the _onSelected animation
    std::string _selectableGroup;
    bool _shouldClearTransition = true;  // turns off a button's own visual feedback
    bool _supportHover = false;

private:
    void SwitchTo(TweenState state);
    bool Interactable() const;
    std::optional<TweenState> _state;  // empty until the object is enabled
    Ref<Control> _selectable;
};
