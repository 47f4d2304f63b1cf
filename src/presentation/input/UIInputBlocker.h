#pragma once
#include "core/types/LevelObjectTypes.h"
#include "engine/scene/scene.h"

// On an element of the interface: a finger on it does not touch the world behind.
class UIInputBlocker : public Component {
public:
    // What it touches there all the same, together with the element.
    WorldSpaceTouchableTypes Leaves() const;
    bool LeavesWhatIsNearer() const { return _leavesNearer; }

protected:
    bool _leavesNearer = false;   // for what is only felt over a thing of the level: what is before that is touched
    bool _leavesPickups = false;  // for what stands in the world, and would hide them for ever
};
