#include "collections/wumbles/PresenceWumbleModel.h"

#include "collections/api/MetaWumbleMessages.h"
#include "engine/scene/template.h"
#include "presentation/haptics/HapticsService.h"
#include "ui/api/PanelMessages.h"

CONTENT(PresenceWumbleModel)

static constexpr float LongestWayOfATap = 0.5f;

void PresenceWumbleModel::Init(ElementId wumble) {
    _wumble = wumble;
    _touchedAt.reset();
}

std::optional<Vec3> PresenceWumbleModel::PointOn(const Ray& ray) const {
    Vec3 point;
    if (!ray.meets(object().position(), {0, 1, 0}, point)) return {};
    return point;
}

void PresenceWumbleModel::OnDragUpdate(const Ray& ray) {
    const std::optional<Vec3> point = PointOn(ray);
    if (_touchedAt && point && length(*point - *_touchedAt) > LongestWayOfATap) _touchedAt.reset();
}

void PresenceWumbleModel::OnTouchUp(const Ray&) {
    if (!_touchedAt) return;
    _touchedAt.reset();
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
    publish(UIAudioTapEvent());
    publish(UIShowMetaWumbleInfoPopupEvent{.MetaWumbleID = _wumble});
}
