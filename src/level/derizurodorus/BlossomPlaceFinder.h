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
    TimeSpan EstimatedDuration;  // how long the strongest worker needs to dig his way there
    std::string ToString() const;
};

// Chooses where a blossom spawns and how long it blooms. Among the obstacles at roughly the given distance from the
// strongest worker, prefers one that this worker can reach in about the target time.
class BlossomPlaceFinder {
public:
    std::optional<BlossomSpawnData> Choose(const DerizurodoruSettings& settings,
                                           const DerizurodoruSettings::LevelSettingsData& level, int distance,
                                           FunctionRef<bool(GridVector)> isAllowed);

    struct Digger {
        GridVector cell;
        double dps = 0;
    };
    Digger FindHighestDPSWorker() const;  // `dps` is 0 if no worker can dig.

private:
    Inject<IPathfinder> _pathfinder;
    Inject<IGridStateInfoProvider> _grid;
    Inject<Crew> _crew;
};
