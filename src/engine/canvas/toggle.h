#pragma once
#include "engine/canvas/control.h"
#include "engine/canvas/image.h"
#include "engine/scene/template.h"

// A switch or checkbox: each click turns it over and tells it.
class Toggle : public Control, public Clickable {
public:
    bool isOn() const { return _isOn; }
    void set(bool isOn);
    void setSilently(bool isOn);  // tells nobody
    Event<bool> onChanged;

    void OnPointerClick(const Touch& touch) override;

protected:
    void Awake() override;

    bool _isOn = false;
    Ref<Image> _face;  // without one, the image beside it
    std::string _onSprite, _offSprite;
    Ref<SceneObject> _mark;  // active while it is on
    Action _onChanged;
};
