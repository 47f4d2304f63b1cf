#include "engine/animation/moved_object.h"

#include "engine/animation/object_curves.h"
#include "engine/canvas/graphic.h"
#include "engine/canvas/group.h"

MovedObject::MovedObject(SceneObject* object) : _object(object) {
    if (!object) return;
    _group = object->get<CanvasGroup>();
    if (!_group) _graphic = object->get<Graphic>();
    _rest = _shown = look();
}

MovedObject::Look MovedObject::look() const {
    const Rectangle* rectangle = _object->rectangle();
    const Vec2 anchored = rectangle ? rectangle->anchoredPosition() : Vec2();
    const Color color = _group ? Color().withAlpha(_group->alpha()) : _graphic ? _graphic->color() : Color();
    return {rectangle ? Vec3{anchored.x, anchored.y, 0} : _object->localPosition(), _object->localRotation(),
            _object->localScale(), color};
}

void MovedObject::show(const ObjectPoseOffset& pose) {
    if (!_object) return;
    const Look now = look();
    if (now.at != _shown.at) _rest.at = now.at;
    if (now.rotation != _shown.rotation) _rest.rotation = now.rotation;
    if (now.scale != _shown.scale) _rest.scale = now.scale;
    if (now.color != _shown.color) _rest.color = now.color;

    const Vec3 at = _rest.at + pose.at;
    if (Rectangle* rectangle = _object->rectangle()) {
        rectangle->setAnchoredPosition({at.x, at.y});
    } else {
        _object->setLocalPosition(at);
    }
    _object->setLocalRotation(_rest.rotation * Quat::fromEuler(pose.rotation));
    _object->setLocalScale(_rest.scale * pose.scale);
    const Color color = _rest.color * pose.color;
    if (_group) _group->setAlpha(color.a);
    if (_graphic) _graphic->setColor(color);
    _shown = look();  // read back, because not every value is applied: a group only has an alpha
}
