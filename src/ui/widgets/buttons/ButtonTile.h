#pragma once
#include "engine/canvas/button.h"

// A tile that sells one thing: a finger anywhere on it uses the button in it. What else can be pressed there answers
// for itself.
class ButtonTile : public Component, public Pressable, public Hoverable, public Clickable {
public:
    void OnPointerDown(const Touch& touch) override { Pass(&Button::OnPointerDown, touch); }
    void OnPointerUp(const Touch& touch) override { Pass(&Button::OnPointerUp, touch); }
    void OnPointerEnter(const Touch& touch) override { Pass(&Button::OnPointerEnter, touch); }
    void OnPointerExit(const Touch& touch) override { Pass(&Button::OnPointerExit, touch); }
    void OnPointerClick(const Touch& touch) override { Pass(&Button::OnPointerClick, touch); }

protected:
    Ref<SceneObject> _buttons;  // of which one is shown

private:
    void Pass(void (Button::*touched)(const Touch&), const Touch& touch);
};
