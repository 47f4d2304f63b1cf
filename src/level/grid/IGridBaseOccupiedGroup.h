#pragma once
#include "core/types/GridVector.h"
#include "core/util/Flags.h"

class Living;
class MovableMarkerInstanceBase;

ENUM(GroupType, NonMarkers = -113, All = -1, None = 0, Boxes = 1, LevelCurrency = 2, LevelChests = 4,
     LevelTreatBoxes = 8, Workers = 16, DareDiris = 32, PetWumbles = 64, Markers = 112, EventCurrency = 128)
FLAGS(GroupType)

// Things of one kind that come and go on the grid, such as workers or boxes. Nothing new appears where one stands, and
// some take up the places that the base has for workers.
class IGridBaseOccupiedGroup {
public:
    virtual GroupType GetGroupType() const = 0;
    // Whether one of them stands there; the one with this id does not count.
    virtual bool IsPositionOccupied(GridVector pos, int id, bool checkAll) const = 0;
    virtual int TotalOccupiedBaseSlots() const = 0;
    // If these are markers, the one that stands there; see IGridStateInfoProvider.
    virtual MovableMarkerInstanceBase* TryGetMarkerAt(GridVector, const Living* /*except*/) const { return nullptr; }

protected:
    ~IGridBaseOccupiedGroup() = default;
};
