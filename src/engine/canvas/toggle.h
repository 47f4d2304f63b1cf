#pragma once
#include "engine/canvas/control.h"
#include "engine/canvas/image.h"
#include "engine/scene/prefab.h"

// A switch or checkbox that a click turns on or off.
class Toggle : public Control, public Clickable {
public:
    bool isOn() const { return _isOn; }
    void set(bool isOn);
    void setSilently(bool isOn);  // does not call `onChanged`
    Event<bool> onChanged;

    void OnPointerClick(const Touch& touch) override;

protected:
    void Awake() override;

    bool _isOn = false;
    Ref<Image> _face;  // the image that shows the sprites; defaults to the Image on this object
    std::string _onSprite, _offSprite;
    Ref<SceneObject> _mark;  // an object that is active while the toggle is on
    Action _onChanged;
};
