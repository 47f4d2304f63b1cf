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

// Specifies which obstacles an ability can target. Obstacles that are not targetable are never found. The gates,
// whether open or closed, divide the level into sections.
struct TargetQuery {
    enum class Sections {
        Own,           // the section that contains `From`
        FirstWithAny,  // the first section with a target, from the section of `From` to the last gate
        All,           // all sections up to the last gate, in order
    };
    enum class Reach { Any, FromWorkers, FromWorkersInPlayArea };
    enum class Order { AsListed, FrontThenWeakest, NearestThenWeakest };  // sort order within a section

    GridVector From;
    Sections In = Sections::FirstWithAny;
    bool NeedsHealth = true;
    Reach Reached = Reach::FromWorkersInPlayArea;
    std::optional<GridVector> ExtraWorker;         // a cell to treat as if a worker stood there
    std::optional<GridVector> FallbackWorkerCell;  // used if the level has neither a pet nor workers outside boxes
    Order Ordered = Order::FrontThenWeakest;
    FunctionRef<bool(const ObstacleInstance&)> Accept;  // an optional extra condition for targets
};

// Finds obstacles for abilities to target.
//     _search->Find({.From = cell, .In = TargetQuery::Sections::Own})
class ObstacleSearch : public LivingObject {
public:
    std::vector<ObstacleInstance*> Find(const TargetQuery& query) const;
    std::vector<int> GateRows() const;  // rows of all gates, in ascending order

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
