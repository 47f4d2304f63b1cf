#pragma once
#include "core/config/ElementId.h"
#include "presentation/assets/DynamicMonoManager.h"
#include "presentation/input/ITouchable.h"

// A Wumble that stands in the level. Tapping it opens its info popup.
class PresenceWumbleModel : public DynamicMonoManager, public ITouchable {
public:
    void Init(ElementId wumble) { _wumble = wumble; }
    ElementId WumbleID() const { return _wumble; }

    WorldSpaceTouchableTypes TouchableType() const override { return WorldSpaceTouchableTypes::PresenceWumble; }
    bool CanBeTouchedByPlayer() const override { return true; }
    void OnTouchDown(const Ray&) override {}
    void OnTouchUp(const Ray&) override;

private:
    ElementId _wumble;
};
