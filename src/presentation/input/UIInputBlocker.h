#pragma once
#include "core/types/LevelObjectTypes.h"
#include "engine/scene/scene.h"

// Stands on an element of the interface, and keeps a finger there from touching the world behind.
class UIInputBlocker : public Component {
public:
    // Returns what a finger on the element can still touch in the world behind it.
    WorldSpaceTouchableTypes Leaves() const;
    bool LeavesWhatIsNearer() const { return _leavesNearer; }

protected:
    bool _leavesNearer = false;   // whether a draggable thing or a pickup under the finger is touched all the same
    bool _leavesPickups = false;  // whether pickups behind the element can still be touched
};
