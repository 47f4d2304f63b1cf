#pragma once
#include "engine/math/math.h"
#include "engine/scene/scene.h"

class Canvas;
struct TrackedUI;

// A layer of the views that float above a level. The layers in views/WorldUI are ordered from back to front, and views
// in front cover those further back. In a layer with `_givesWayTo`, covered views are hidden instead, so that no number
// is partly covered.
class FloatingLayer : public Component {
public:
    bool Holds(const std::string& view) const;
    // Hides covered views. `unit` is the size of a canvas unit in pixels.
    void GiveWay(const std::vector<TrackedUI>& elements, float unit);

protected:
    // Prefab addresses of the views in this layer. The front-most layer also takes the views that no layer lists.
    std::vector<std::string> _views;
    // Views in these layers hide the views of this layer that they overlap, even if only at a corner.
    std::vector<Ref<FloatingLayer>> _givesWayTo;

private:
    std::vector<Rect> _taken;  // areas of the visible views; a member, to reuse its memory in each frame
};
