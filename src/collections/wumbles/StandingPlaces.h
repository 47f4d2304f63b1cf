#pragma once
#include <optional>
#include <vector>

#include "core/config/ElementId.h"
#include "core/types/GridVector.h"
#include "core/util/OrderedMap.h"
#include "engine/math/math.h"

struct LevelLayout;

// Where Wumbles may stand in the section that is being dug. A place is named by its index in the list of all places.
struct StandingPlaces {
    struct Place {
        Vec3 Position;               // on a cell
        bool IsOutOfTheWay = false;  // whether it is high up or walled in; such places are preferred
    };
    struct Bell {  // a magic obstacle that still stands
        ElementId Wumble;
        GridVector Cell;
    };
    struct Rules {
        int FirstRow = 0, LastRow = 0;
        bool IsLastSection = false;  // if set, places in the next two rows count too
        int Spacing = 2, MostWumbles = 5;
    };

    std::vector<int> Available;
    OrderedMap<ElementId, std::optional<int>> Reserved;  // for each Wumble with a bell here, the nearest free place

    static StandingPlaces Of(const std::vector<Place>& places, const std::vector<Bell>& bells, const Rules& rules);
};

// Tells whether a Wumble on this cell would be in the way of a building or gate, or hidden by a building's buttons.
bool IsMarkerOccupied(const LevelLayout& layout, GridVector cell);
