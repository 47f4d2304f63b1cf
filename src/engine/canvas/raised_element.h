#pragma once
#include "engine/base/ref.h"

class Canvas;
class SceneObject;

// Brings an element to the front, for example above a dark overlay, while the RaisedElement exists. The element is
// drawn and hit-tested as a canvas inside `host`. It keeps its place in the tree and on the screen, and masks around it
// do not clip it.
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
