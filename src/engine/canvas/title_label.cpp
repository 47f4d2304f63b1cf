#include "engine/canvas/title_label.h"

#include "engine/canvas/screen.h"
#include "engine/scene/prefab.h"
#include "engine/text/fonts.h"

void TitleLabel::Awake() {
    _usual = _style;
    _usual.wraps = false;
    _usual.smallestSize = _smallest;
    if (_wrapper) _usualWidth = _wrapper->size().x;
    Label::Awake();
}

void TitleLabel::textChanged() {
    if (!_wrapper) return;
    _usual.material = _style.material;
    _style = _usual;
    const float edges = _wrapper->size().x - rectangle().size().x, wanted = preferredSize().x;
    _wrapper->setWidth(clamp(wanted + edges, _usualWidth, _widest));
    if (wanted * _smallest <= (_widest - edges) * _usual.size) return;
    _style.wraps = true;
    _style.size = _lineSize;
    _style.smallestSize = _smallestWord;
    _style.lineSpacing = 100 * (_lineDistance / _lineSize - Screen::current().fonts().lineHeight());
}

CONTENT(TitleLabel, BASE(Label), "wrapper", _wrapper, "widest", _widest, "smallest", _smallest, "lineSize", _lineSize,
        "lineDistance", _lineDistance, "smallestWord", _smallestWord)
