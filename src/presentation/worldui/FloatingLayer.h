#pragma once
#include "engine/math/math.h"
#include "engine/scene/scene.h"

class Canvas;
struct TrackedUI;

// Holds some kinds of the views that float over a level. Layers stand in views/WorldUI from back to front, and a view
// in front covers the views further back. In a layer with `_givesWayTo`, covered views are hidden instead, so that no
// half of a number is left to be seen.
class FloatingLayer : public Component {
public:
    bool Holds(const std::string& view) const;
    void GiveWay(const std::vector<TrackedUI>& elements, float unit);  // `unit`: the pixels of a canvas unit

protected:
    std::vector<std::string> _views;              // addresses of templates; the front-most layer also takes all others
    std::vector<Ref<FloatingLayer>> _givesWayTo;  // a view vanishes even if one of these covers only its corner

private:
    std::vector<Rect> _taken;  // the room of views that are seen; a member, so that each frame uses the same memory
};
