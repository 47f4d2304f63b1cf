#pragma once
#include "engine/base/task.h"
#include "engine/scene/scene.h"
#include "ui/pointers/FTUEPlace.h"

class CanvasGroup;

// The base of the hand and the arrow. Each keeps its object on a place, plays one gesture at a time, and is seen only
// while its place exists.
class FTUEPointer : public Component {
public:
    virtual void Hide();
    std::optional<Vec2> PointsAt() const { return _pointsAt; }  // in pixels; none while the pointer is not seen

protected:
    void Awake() override;
    void LateUpdate() override;
    void OnDisable() override { Hide(); }

    void Follow(FTUEPlace place, Vec2 offset = {});
    Task<> Slide(FTUESwipePath swipe);  // slides once from the start of the swipe to its end

    Task<> _gesture;

private:
    std::optional<Vec2> PointOf(const FTUEPlace& place, Vec2 offset) const;

    Ref<CanvasGroup> _group;
    FTUEPlace _place;
    Vec2 _offset;
    std::optional<Vec2> _pointsAt;
};
