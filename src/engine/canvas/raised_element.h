#pragma once
#include "engine/base/ref.h"

class Canvas;
class SceneObject;

// Draws an element as a canvas inside `host` for as long as the RaisedElement exists, and lets it be pressed there. So
// the element can lie in front of a shade that covers everything around it. It keeps its place in the tree and on the
// screen, and no mask around it cuts it off.
class RaisedElement {
public:
    RaisedElement(SceneObject& element, const Canvas& host, int order);
    ~RaisedElement();
    RaisedElement(const RaisedElement&) = delete;

    void setTakesPresses(bool takes);

private:
    Ref<Canvas> _canvas;
    // The state of the element before it was raised.
    bool _wasCanvas, _tookPresses;
    int _order;
};
