#pragma once
#include "engine/canvas/touch.h"
#include "ui/tweening/TweenPlayer.h"

class Control;

ENUM(TweenState, Idle = 1, Hover = 2, Selected = 4)

// Animates the control beside it as it is idle, under the mouse or selected. Of those in a group one is selected.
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
    bool _continueIdleAfterClicked = true;  // it does not stay selected
    std::string _selectableGroup;
    bool _shouldClearTransition = true;  // the control itself shows nothing of it
    bool _supportHover = false;

private:
    void SwitchTo(TweenState state);
    bool Interactable() const;
    std::optional<TweenState> _state;  // none until it is switched on
    Ref<Control> _selectable;
};
