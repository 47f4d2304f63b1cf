#pragma once
#include "engine/canvas/touch.h"
#include "ui/tweening/TweenPlayer.h"

class Control;

ENUM(TweenState, Idle = 1, Hover = 2, Selected = 4)

// Animates the control beside it when the control becomes idle or is selected, and with `_supportHover` also when it
// comes under the mouse. Selecting one control of a group deselects the others.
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
    bool _continueIdleAfterClicked = true;  // whether the control becomes idle again when _onSelected has ended
    std::string _selectableGroup;
    bool _shouldClearTransition = true;  // if set, a button does not change its look by itself
    bool _supportHover = false;

private:
    void SwitchTo(TweenState state);
    bool Interactable() const;
    std::optional<TweenState> _state;  // empty until the object is switched on
    Ref<Control> _selectable;
};
