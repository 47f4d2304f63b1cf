#include "level/derizurodorus/BlossomPlaceFinder.h"

#include <algorithm>
#include <cmath>

#include "core/text/DurationText.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/paths/IPathfinder.h"
#include "level/workers/Crew.h"
#include "level/workers/WorkerFactoryBase.h"

std::string BlossomSpawnData::ToString() const {
    return format("{} ({})", Location.ToString(), GetFormattedTimeFromTicks(Duration.Ticks));
}

// Returns the active worker with the highest damage. Ties go to the first worker.
BlossomPlaceFinder::Digger BlossomPlaceFinder::FindHighestDPSWorker() const {
    Digger best;
    for (const WorkerInstanceBase* worker : _crew->Members()) {
        if (!worker->IsActive()) continue;
        const double dps = worker->WorkerFactory().GetTotalDirectDPSWithAllBonusesAdded(worker->BaseDirectDPS());
        if (dps > best.dps) best = {worker->Pos(), dps};
    }
    return best;
}

// Caps the estimate, because the digging time of a weak worker could exceed the range of a TimeSpan.
static TimeSpan AtMostAYear(double seconds) { return TimeSpan::FromSeconds(std::min(seconds, 365 * 86400.0)); }

std::optional<BlossomSpawnData> BlossomPlaceFinder::Choose(const DerizurodoruSettings& settings,
                                                           const DerizurodoruSettings::LevelSettingsData& level,
                                                           int distance, FunctionRef<bool(GridVector)> isAllowed) {
    const Digger digger = FindHighestDPSWorker();
    if (digger.dps <= 0) return {};

    struct Candidate {
        GridVector cell;
        double seconds, score;
    };
    std::vector<Candidate> candidates;  // best first; ties keep the order in which they were found
    const int mostCandidates = settings.SpawnConsiderationPoints;
    const IPathfinder::CostQuery query{
        digger.cell, double(distance), mostCandidates, 1, _grid->CurrentBasePositionZ(), _grid->MaxOccupiedZ()};
    for (const GridVector cell : _pathfinder->TryGetClosestToCost(query, [](const ObstacleInstance&) { return 1.0; })) {
        const auto way = _pathfinder->GetPathBetweenPoints(digger.cell, cell);
        if (!way) continue;
        const double seconds = way->totalHealth / digger.dps;
        const double score = std::abs(level.TargetDurationToReach * 60.0 - seconds);
        candidates.insert(std::ranges::upper_bound(candidates, score, {}, &Candidate::score), {cell, seconds, score});
    }

    for (const Candidate& candidate : candidates) {
        for (const GridVector side : {GridVector{0, 1}, {-1, 0}, {1, 0}, {0, -1}}) {
            const GridVector cell = candidate.cell + side;
            if (!isAllowed(cell)) continue;
            const auto way = _pathfinder->GetPathBetweenPoints(digger.cell, cell);
            if (!way || !std::ranges::count(way->path, candidate.cell)) continue;
            if (way->totalHealth / digger.dps < candidate.seconds) continue;
            return BlossomSpawnData{cell, settings.TimeOfBloom(candidate.seconds * level.DurationMultiplier),
                                    AtMostAYear(candidate.seconds)};
        }
    }
    return {};
}
