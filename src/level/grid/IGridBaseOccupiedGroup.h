#pragma once
#include "core/types/GridVector.h"
#include "core/util/Flags.h"

class LivingObject;
class MovableMarkerInstanceBase;

ENUM(GroupType, NonMarkers = -113, All = -1, None = 0, Boxes = 1, LevelCurrency = 2, LevelChests = 4,
     LevelTreatBoxes = 8, Workers = 16, DareDiris = 32, PetWumbles = 64, Markers = 112, EventCurrency = 128)
FLAGS(GroupType)

// Things of one kind that come and go on the grid, such as workers or boxes. Nothing new appears on their cells, and
// some kinds count towards the limit of workers.
class IGridBaseOccupiedGroup {
public:
    virtual GroupType GetGroupType() const = 0;
    // Tells whether one of these things stands on the cell. Without `checkAll`, the answer also depends on `id`, and
    // each kind uses `id` in its own way.
    virtual bool IsPositionOccupied(GridVector pos, int id, bool checkAll) const = 0;
    virtual int TotalOccupiedBaseSlots() const = 0;
    // Returns the marker on the cell, if these things are markers; see IGridStateInfoProvider.
    virtual MovableMarkerInstanceBase* TryGetMarkerAt(GridVector, const LivingObject* /*except*/) const {
        return nullptr;
    }

protected:
    ~IGridBaseOccupiedGroup() = default;
};
