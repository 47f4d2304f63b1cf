#pragma once
#include "engine/math/math.h"
#include "engine/scene/scene.h"

class Canvas;
struct TrackedUI;

// Holds some kinds of the views that float over a level. Layers stand in views/WorldUI from back to front, and a view
// in front covers the views further back. In a layer with `_givesWayTo`, covered views are hidden instead, so that
// nobody sees half of a number.
class FloatingLayer : public Component {
public:
    bool Holds(const std::string& view) const;
    void GiveWay(const std::vector<TrackedUI>& elements, float unit);  // `unit`: the pixels of a canvas unit

protected:
    // The addresses of prefabs. The front-most layer also takes the views that no layer lists.
    std::vector<std::string> _views;
    // A view in one of these layers hides a view in this layer even if it covers only a corner.
    std::vector<Ref<FloatingLayer>> _givesWayTo;

private:
    std::vector<Rect> _taken;  // the room of views that are seen; a member, so that each frame uses the same memory
};
