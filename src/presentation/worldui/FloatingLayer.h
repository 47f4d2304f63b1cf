#pragma once
#include "engine/math/math.h"
#include "engine/scene/scene.h"

class Canvas;
struct TrackedUI;

// Some kinds of views that float over a level. Layers stand in views/WorldUI from back to front: where two views meet,
// the one further back gives way. It is covered or, where that would leave half a number, not seen at all.
class FloatingLayer : public Component {
public:
    bool Holds(const std::string& view) const;
    void GiveWay(const std::vector<TrackedUI>& elements, float unit);  // `unit`: the pixels of a canvas unit

protected:
    std::vector<std::string> _views;              // by their templates; the front-most layer also takes all others
    std::vector<Ref<FloatingLayer>> _givesWayTo;  // whole, also where only a corner is covered

private:
    std::vector<Rect> _taken;  // by those that are seen; it keeps its room from frame to frame
};
