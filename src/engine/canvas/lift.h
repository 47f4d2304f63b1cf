#pragma once
#include "engine/base/ref.h"

class Canvas;
class SceneObject;

// While it exists, an element is drawn and pressed as a canvas inside another one, far from its own: above a shade,
// say. It stays where it is in the tree and on the screen, and no mask around it cuts it.
class Lift {
public:
    Lift(SceneObject& element, const Canvas& host, int order);
    ~Lift();
    Lift(const Lift&) = delete;

    void setTakesPresses(bool takes);

private:
    Ref<Canvas> _canvas;
    // As it was before.
    bool _wasCanvas, _tookPresses;
    int _order;
};
