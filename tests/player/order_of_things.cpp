#include "player/order_of_things.h"

#include <set>

#include "level/boxes/BoxFactory.h"
#include "level/boxes/BoxModel.h"
#include "level/darediris/DareDiriInstance.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/markers/MovableMarkerModelBase.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/pickups/LevelChestFactory.h"
#include "level/pickups/LevelCurrencyFactory.h"
#include "level/workers/Crew.h"
#include "level/workers/WorkerInstanceBase.h"

namespace {
class Inspection {
public:
    explicit Inspection(const Driver& game) : _game(game) {
        for (const WorkerInstanceBase* worker : game.service<Crew>().Members()) {
            if (worker->IsActive()) lookAtWorker(*worker);
        }
        const auto& bombs = game.service<DareDirisFactory>();
        for (int i = 0; i < bombs.TotalActiveBombs(); ++i) lookAtMarker(bombs[i], "a bomb");
        for (const BoxInstance& box : game.service<BoxFactory>().Boxes()) lookAt("a box", box.Pos(), box.Model.get());
        for (const auto& pile : game.service<LevelCurrencyFactory>().Instances())
            lookAt("a pile", pile->Pos(), pile->Model.get());
        for (const auto& chest : game.service<LevelChestFactory>().Instances())
            lookAt("a chest", chest->Pos(), chest->Model.get());
        for (const ObstacleInstance* obstacle : _obstacles.RemainingObstaclesByList()) {
            if (_dugAt.contains(obstacle->IdPos()) && obstacle->CurrentTotalDPSApplied() <= 0)
                note("an obstacle that takes no damage", obstacle->IdPos());
        }
    }

    std::vector<std::string> disorder;

private:
    void note(const std::string& what, GridVector cell) { disorder.push_back(what + " at " + cell.ToString()); }

    void lookAt(const std::string& what, GridVector cell, const Component* model) {
        if (const auto [other, isAlone] = _taken.emplace(cell, what); !isAlone)
            note(other->second + " and " + what, cell);
        if (!_game.service<IGridStateInfoProvider>().IsGridPositionEmpty(cell)) note(what + " inside something", cell);
        if (!model || !model->object().activeInHierarchy()) return note(what + " that nobody sees", cell);
        const Vec3 way = model->object().position() - cell.ToVec3XZ();
        if (std::abs(way.x) + std::abs(way.z) > 0.5f) note(what + " that is seen elsewhere", cell);
    }

    void lookAtMarker(const MovableMarkerInstanceBase& marker, const std::string& who) {
        lookAt(who, marker.Pos(), marker.Model());
        if (marker.Model() && !marker.Model()->CanBeTouchedByPlayer())
            note(who + " that cannot be touched", marker.Pos());
    }

    void lookAtWorker(const WorkerInstanceBase& worker) {
        const std::string who = format("{} {}", enumName(worker.WorkerType()), worker.Id());
        lookAtMarker(worker, who);
        if (const auto target = worker.TargetPos()) {
            const ObstacleInstance* obstacle = _obstacles.TryGetAtPosition(*target);
            if (!obstacle || !obstacle->IsTargetable()) return note(who + " who digs at nothing", worker.Pos());
            _dugAt.insert(obstacle->IdPos());
        } else if (_obstacles.TryGetAdjacentTargetForPosition(worker.Pos(), worker.TargetDirection)) {
            note(who + " who is idle beside work", worker.Pos());
        }
    }

    const Driver& _game;
    const ObstacleFactory& _obstacles = _game.service<ObstacleFactory>();
    std::map<GridVector, std::string> _taken;
    std::set<GridVector> _dugAt;
};
}  // namespace

std::vector<std::string> disorderIn(const Driver& game) { return Inspection(game).disorder; }
