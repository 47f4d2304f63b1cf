#pragma once
#include <optional>

#include "core/time/TimeSpan.h"
#include "core/types/GridVector.h"
#include "core/util/FunctionRef.h"
#include "engine/base/scope.h"
#include "level/derizurodorus/DerizurodoruSettings.h"

class Crew;
class IGridStateInfoProvider;
class IPathfinder;

struct BlossomSpawnData {
    GridVector Location;
    TimeSpan Duration;
    TimeSpan EstimatedDuration;  // the time that the strongest digger needs to get there
    std::string ToString() const;
};

// Chooses where a blossom grows and for how long: just behind an obstacle that the strongest digger can reach in about
// the time that the settings wish for.
class BlossomPlaceFinder {
public:
    std::optional<BlossomSpawnData> Choose(const DerizurodoruSettings& settings,
                                           const DerizurodoruSettings::LevelSettingsData& level, int distance,
                                           FunctionRef<bool(GridVector)> isAllowed);

    struct Digger {
        GridVector cell;
        double dps = 0;
    };
    Digger FindHighestDPSWorker() const;  // Returns a `dps` of 0 if nobody can dig.

private:
    Inject<IPathfinder> _pathfinder;
    Inject<IGridStateInfoProvider> _grid;
    Inject<Crew> _crew;
};
