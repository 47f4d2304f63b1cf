#pragma once
#include <optional>

#include "core/config/ElementId.h"
#include "presentation/assets/DynamicMonoManager.h"
#include "presentation/input/ITouchable.h"

// What the finger meets of a Wumble that stands in the level. A tap opens its info popup; a drag does not.
class PresenceWumbleModel : public DynamicMonoManager, public IDraggable {
public:
    void Init(ElementId wumble);
    ElementId WumbleID() const { return _wumble; }

    WorldSpaceTouchableTypes TouchableType() const override { return WorldSpaceTouchableTypes::PresenceWumble; }
    bool CanBeTouchedByPlayer() const override { return true; }
    void OnTouchDown(const Ray& ray) override { _touchedAt = PointOn(ray); }
    void OnDragUpdate(const Ray& ray) override;
    void OnTouchUp(const Ray& ray) override;

private:
    std::optional<Vec3> PointOn(const Ray& ray) const;  // at the height of its feet

    ElementId _wumble;
    std::optional<Vec3> _touchedAt;
};
