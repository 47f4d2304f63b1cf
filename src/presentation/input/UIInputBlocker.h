#pragma once
#include "core/types/LevelObjectTypes.h"
#include "engine/scene/scene.h"

// Stops touches on its UI element from reaching the world behind.
class UIInputBlocker : public Component {
public:
    // Returns the types of objects that can still be touched through the element, apart from what `_leavesNearer`
    // allows.
    WorldSpaceTouchableTypes Leaves() const;
    bool LeavesWhatIsNearer() const { return _leavesNearer; }

protected:
    // Whether a draggable object or a pickup can be touched through the element, unless another level object covers it.
    bool _leavesNearer = false;
    bool _leavesPickups = false;  // whether pickups can be touched through the element, even behind other objects
};
