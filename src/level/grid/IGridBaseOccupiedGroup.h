#pragma once
#include "core/types/GridVector.h"
#include "core/util/Flags.h"

class LivingObject;
class MovableMarkerInstanceBase;

ENUM(GroupType, NonMarkers = -113, All = -1, None = 0, Boxes = 1, LevelCurrency = 2, LevelChests = 4,
     LevelTreatBoxes = 8, Workers = 16, DareDiris = 32, PetWumbles = 64, Markers = 112, EventCurrency = 128)
FLAGS(GroupType)

// A group of objects that come and go on the grid, such as workers or boxes. New workers and boxes do not spawn on
// cells that a group occupies. Some groups count towards the worker limit.
class IGridBaseOccupiedGroup {
public:
    virtual GroupType GetGroupType() const = 0;
    // Returns whether the group occupies the cell. Without `checkAll`, the result may also depend on `id`, which each
    // group interprets in its own way.
    virtual bool IsPositionOccupied(GridVector pos, int id, bool checkAll) const = 0;
    virtual int TotalOccupiedBaseSlots() const = 0;
    // Returns the group's marker (worker, pet or bomb) on this cell, or null if there is none.
    virtual MovableMarkerInstanceBase* TryGetMarkerAt(GridVector, const LivingObject* /*except*/) const {
        return nullptr;
    }

protected:
    ~IGridBaseOccupiedGroup() = default;
};
