#include "engine/canvas/raised_element.h"

#include "engine/canvas/canvas.h"

RaisedElement::RaisedElement(SceneObject& element, const Canvas& host, int order) {
    Canvas* own = element.get<Canvas>();
    _wasCanvas = own && !own->_isMerged;
    _canvas = own ? own : &element.add<Canvas>();
    _tookPresses = _canvas->takesPresses();
    _order = _canvas->order();
    _canvas->_host = &host;
    _canvas->setOrder(order);
    _canvas->setMerged(false);
}

RaisedElement::~RaisedElement() {
    if (!_canvas) return;
    _canvas->_host = nullptr;
    _canvas->setOrder(_order);
    _canvas->setTakesPresses(_tookPresses);
    _canvas->setMerged(!_wasCanvas);
}

void RaisedElement::setTakesPresses(bool takes) {
    if (_canvas) _canvas->setTakesPresses(takes);
}
