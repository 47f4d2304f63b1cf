#pragma once
#include <optional>
#include <vector>

#include "core/config/ElementId.h"
#include "core/types/GridVector.h"
#include "core/util/OrderedMap.h"
#include "engine/math/math.h"

struct LevelLayout;

// Where Wumbles may stand in the section that is being dug. Places are named by their index in the list of all.
struct PresenceZone {
    struct Place {
        Vec3 Position;               // on a cell
        bool IsOutOfTheWay = false;  // high up, or walled in: these are taken first
    };
    struct Bell {  // a magic obstacle that still stands
        ElementId Wumble;
        GridVector Cell;
    };
    struct Rules {
        int FirstRow = 0, LastRow = 0;
        bool IsLastSection = false;  // then two more rows count for places
        int Spacing = 2, MostWumbles = 5;
    };

    std::vector<int> Available;
    OrderedMap<ElementId, std::optional<int>> Reserved;  // for each Wumble with a bell here, the place nearest to it

    static PresenceZone Of(const std::vector<Place>& places, const std::vector<Bell>& bells, const Rules& rules);
};

// Whether a Wumble on this cell would be in the way of a building or gate, or hidden by a building's buttons.
bool IsMarkerOccupied(const LevelLayout& layout, GridVector cell);
