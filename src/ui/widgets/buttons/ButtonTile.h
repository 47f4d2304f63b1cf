#pragma once
#include "engine/canvas/touch.h"
#include "engine/scene/scene.h"

// A tile that sells one thing: a finger anywhere on it uses the button in it. What else can be pressed there answers
// for itself.
class ButtonTile : public Component, public Tile {
public:
    SceneObject* aim() const override;

protected:
    Ref<SceneObject> _buttons;  // of which one is shown
};
