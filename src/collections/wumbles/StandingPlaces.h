#pragma once
#include <optional>
#include <vector>

#include "core/config/ElementId.h"
#include "core/types/GridVector.h"
#include "core/util/OrderedMap.h"
#include "engine/math/math.h"

struct LevelLayout;

// The positions where Wumbles may stand in the section that is being dug. `Available` and `Reserved` hold indices into
// the list of places that was passed to Of().
struct StandingPlaces {
    struct Place {
        Vec3 Position;               // aligned to the grid in x and z
        bool IsOutOfTheWay = false;  // whether it is high up or walled in; such places are preferred
    };
    struct Bell {  // a magic obstacle that has not been cleared yet
        ElementId Wumble;
        GridVector Cell;
    };
    struct Rules {
        int FirstRow = 0, LastRow = 0;
        bool IsLastSection = false;  // if true, places up to two rows beyond LastRow also count
        int Spacing = 2, MostWumbles = 5;
    };

    std::vector<int> Available;
    OrderedMap<ElementId, std::optional<int>> Reserved;  // the free place nearest to each Wumble's bell, if any

    static StandingPlaces Of(const std::vector<Place>& places, const std::vector<Bell>& bells, const Rules& rules);
};

// Returns whether a Wumble on this cell would be in the way of a building or gate, or hidden by a building's buttons.
bool IsMarkerOccupied(const LevelLayout& layout, GridVector cell);
