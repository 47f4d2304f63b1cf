#pragma once
#include <optional>
#include <vector>

#include "core/types/GridVector.h"
#include "core/util/FunctionRef.h"
#include "engine/base/scope.h"

class GateFactory;
class IGridStateInfoProvider;
class ObstacleFactory;
class ObstacleInstance;

// Says which obstacles an ability looks for. All results are targetable. The gates, open or not, cut the level into
// sections.
struct TargetQuery {
    enum class Sections {
        Own,           // the section of `From`
        FirstWithAny,  // the first section with a target, from that of `From` up to the last gate
        All,           // all sections of the level, one after the other, up to the last gate
    };
    enum class Reach { Any, FromWorkers, FromWorkersInPlayArea };
    enum class Order { AsListed, FrontThenWeakest, NearestThenWeakest };  // within a section

    GridVector From;
    Sections In = Sections::FirstWithAny;
    bool NeedsHealth = true;
    Reach Reached = Reach::FromWorkersInPlayArea;
    std::optional<GridVector> ExtraWorker;         // counts as the cell of one more worker
    std::optional<GridVector> FallbackWorkerCell;  // counts as a worker's cell when there are neither workers nor a pet
    Order Ordered = Order::FrontThenWeakest;
    FunctionRef<bool(const ObstacleInstance&)> Accept;  // a further condition that each target must meet
};

// Finds the targets of abilities.
//     _search->Find({.From = cell, .In = TargetQuery::Sections::Own})
class ObstacleSearch : public LivingObject {
public:
    std::vector<ObstacleInstance*> Find(const TargetQuery& query) const;
    std::vector<int> GateRows() const;  // the rows of the gates, ascending

private:
    std::vector<GridVector> WorkerCells(const TargetQuery& query) const;
    std::vector<ObstacleInstance*> FindInSection(int section, const std::vector<int>& gateRows,
                                                 const std::vector<GridVector>& workers,
                                                 const TargetQuery& query) const;

    Inject<Scope> _scope;
    Inject<GateFactory> _gateFactory;
    Inject<ObstacleFactory> _obstacleFactory;
    Inject<IGridStateInfoProvider> _gridState;
};
