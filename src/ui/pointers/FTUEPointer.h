#pragma once
#include "engine/base/task.h"
#include "engine/scene/scene.h"
#include "ui/pointers/FTUEPlace.h"

class CanvasGroup;

// Base class of the tutorial's hand and arrow. It follows a screen position, plays one gesture at a time, and is hidden
// while the position is empty.
class FTUEPointer : public Component {
public:
    virtual void Hide();
    std::optional<Vec2> PointsAt() const { return _pointsAt; }  // in pixels; empty while the pointer is hidden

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
