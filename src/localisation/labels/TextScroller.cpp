#include "localisation/labels/TextScroller.h"

#include "engine/canvas/group.h"
#include "engine/canvas/label.h"

static void Copy(const Rectangle& from, Rectangle& to) {
    to.setAnchors(from.anchorMin(), from.anchorMax());
    to.setPivot(from.pivot());
    to.setSizeDelta(from.sizeDelta());
    to.setAnchoredPosition(from.anchoredPosition());
}

TextScroller& TextScroller::StartScrolling(Label& label) {
    SceneObject& text = label.object();
    SceneObject& window = text.parent()->addChild("Text - Scroll Mask");
    Copy(label.rectangle(), *window.rectangle());
    window.setSiblingIndex(text.siblingIndex());
    window.add<Mask>();
    text.setParent(&window);

    TextScroller& scroller = window.add<TextScroller>();
    scroller._label = &label;
    TextStyle style = scroller._style = label.style();
    style.wraps = false;
    style.smallestSize = 0;
    style.overflow = TextOverflow::Overflow;
    label.setStyle(style);
    return scroller;
}

void TextScroller::StopScrolling() {
    if (_label) {
        SceneObject& text = _label->object();
        text.setParent(object().parent());
        text.setSiblingIndex(object().siblingIndex());
        Copy(*object().rectangle(), _label->rectangle());
        _label->setStyle(_style);
    }
    object().destroy();
}

void TextScroller::LateUpdate() {
    if (!_label) return object().destroy();
    Rectangle& text = _label->rectangle();
    const float distance = _label->preferredSize().x * settings.ScrollBoundsSizeMultiplier;
    Vec2 place = text.anchoredPosition();
    place.x = place.x < -distance ? distance : place.x - settings.ScrollSpeed * float(Game::current().frameTime());
    text.setAnchoredPosition(place);
}
