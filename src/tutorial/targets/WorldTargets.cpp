#include "tutorial/targets/WorldTargets.h"

#include <tuple>

#include "engine/canvas/screen.h"
#include "engine/world/world_view.h"
#include "level/boxes/BoxFactory.h"
#include "level/boxes/BoxModel.h"
#include "level/darediris/DareDiriInstance.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/derizurodorus/DerizurodoruObstacleFactory.h"
#include "level/derizurodorus/DerizurodoruObstacleModel.h"
#include "level/derizurodorus/DerizurodoruService.h"
#include "level/markers/MovableMarkerModelBase.h"
#include "level/markers/MovableMarkersResolutionHandler.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleModel.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/pet/PetWumbleInstance.h"
#include "level/pet/PetWumbleRival.h"
#include "level/pickups/LevelCurrencyFactory.h"
#include "level/pickups/LevelTreatBoxFactory.h"
#include "level/workers/WorkerFactory.h"
#include "tutorial/targets/LevelChoices.h"

namespace {
using Marker = MovableMarkerInstanceBase;

SceneObject* ObjectOfModel(const Component* model) { return model ? &model->object() : nullptr; }

// Returns the marker (a worker, the pet or a bomb) with the highest score, or null if `count` is 0. The first one wins
// a tie. `score` receives a marker and its index.
template <class Factory, class Score>
Marker* BestMarker(const Factory& markers, int count, Score score) {
    int best = 0;
    for (int i = 1; i < count; ++i) {
        if (score(markers[i], i) > score(markers[best], best)) best = i;
    }
    return count > 0 ? &markers[best] : nullptr;
}
template <class Factory>
Marker* HighestMarker(const Factory& markers, int count) {
    return BestMarker(markers, count, [](const Marker& marker, int) { return marker.LevelIndex(); });
}
template <class Factory>
Marker* LowestMarker(const Factory& markers, int count) {
    return BestMarker(markers, count,
                      [](const Marker& marker, int index) { return std::pair(-marker.LevelIndex(), index); });
}

class FTUETarget_HighestLevelDareDiri : public FTUEDraggableTarget {
    Marker* GetMarker() const override { return HighestMarker(*_bombs, _bombs->TotalActiveBombs()); }
    InjectFromLevel<DareDirisFactory> _bombs;
};

class FTUETarget_WorkerClosestToExit : public FTUEDraggableTarget {
    Marker* GetMarker() const override {
        return BestMarker(*_workers, _workers->TotalActiveWorkers(),
                          [](const Marker& worker, int) { return worker.Pos().z; });
    }
    InjectFromLevel<WorkerFactory> _workers;
};

Marker* IdleWorker(const WorkerFactory& workers) {
    return BestMarker(workers, workers.TotalActiveWorkers(), [](const Marker& worker, int) {
        return std::pair(!static_cast<const WorkerInstanceBase&>(worker).TargetPos(), worker.LevelIndex());
    });
}
class FTUETarget_IdleWorker : public FTUEDraggableTarget {
    Marker* GetMarker() const override { return IdleWorker(*_workers); }
    InjectFromLevel<WorkerFactory> _workers;
};

// WorkerToMerge and WorkerToMergeWith are two workers of the same level, the lowest level that has a pair. The hand
// swipes from the newer worker to the older one.
class FTUETarget_WorkerToMerge : public FTUEDraggableTarget {
    Marker* GetMarker() const override {
        return BestMarker(*_workers, _workers->TotalActiveWorkers(), [this](const Marker& worker, int index) {
            return std::tuple(HasPartner(*_workers, worker), -worker.LevelIndex(), index);
        });
    }
    InjectFromLevel<WorkerFactory> _workers;
};
class FTUETarget_WorkerToMergeWith : public FTUEDraggableTarget {
    Marker* GetMarker() const override {
        return BestMarker(*_workers, _workers->TotalActiveWorkers(), [this](const Marker& worker, int) {
            return std::pair(HasPartner(*_workers, worker), -worker.LevelIndex());
        });
    }
    InjectFromLevel<WorkerFactory> _workers;
};

class FTUETarget_BoxInView : public FTUETarget {
    SceneObject* GetTargetObject() override {
        const BoxInstance* box = FindBoxInView(*_boxes);
        return box ? ObjectOfModel(box->Model.get()) : nullptr;
    }
    InjectFromLevel<BoxFactory> _boxes;
};

class FTUETarget_ChestInView : public FTUETarget {
    SceneObject* GetTargetObject() override { return ObjectOfModel(FindChestInView(*_chests, *_treatBoxes)); }
    InjectFromLevel<LevelChestFactory> _chests;
    InjectFromLevel<LevelTreatBoxFactory> _treatBoxes;
};

// The obstacle to which the player should drag a worker. Prefers obstacles with a free cell in front, then beside, then
// behind, and among those the furthest one in reach. If all these cells are occupied, the target is a worker on one of
// them instead. He steps aside when another worker is dropped on him.
class FTUETarget_ClosestApplicableObstacleToExit : public FTUETarget {
    struct Place {
        const ObstacleInstance* obstacle = nullptr;
        const Marker* inTheWay = nullptr;
        int row = -1;
    };

protected:
    SceneObject* GetTargetObject() override {
        for (const bool mustBeFree : {true, false}) {
            for (const GridVector side : {GridVector{0, -1}, {-1, 0}, {1, 0}, {0, 1}}) {
                const Place place = FurthestWithRoomAt(side, mustBeFree);
                if (place.inTheWay) return ObjectOfModel(place.inTheWay->Model());
                if (place.obstacle) return ObjectOfModel(place.obstacle->Model());
            }
        }
        return nullptr;
    }

private:
    Place FurthestWithRoomAt(GridVector side, bool mustBeFree) const {
        Place best;
        const Marker* led = Led();
        if (!led) return best;
        for (const ObstacleInstance* obstacle : _obstacles->RemainingObstaclesByList()) {
            for (const GridVector cell : obstacle->OccupyingGridPositions()) {
                if (cell.z <= best.row || !obstacle->IsTargetable()) continue;
                if (!led->IsClearPathToGridPosition(cell + side)) continue;
                const Marker* there = _workers->TryGetWorkerAtPosition(cell + side);
                const Marker* inTheWay = there == led ? nullptr : there;
                if (!mustBeFree || !inTheWay) best = {obstacle, inTheWay, cell.z};
            }
        }
        return best;
    }
    const Marker* Led() const {  // returns the active pet, else the lowest-level worker, else null
        if (_pets->IsPetWumbleActive()) return _pets->MainPetWumbleInstance();
        return LowestMarker(*_workers, _workers->TotalActiveWorkers());
    }

    InjectFromLevel<WorkerFactory> _workers;
    InjectFromLevel<PetWumbleFactory> _pets;
    InjectFromLevel<ObstacleFactory> _obstacles;
};

// The obstacle to which the player should drag an idle worker. If a tap is enough to send the worker to work, the
// target is the worker himself.
class FTUETarget_WorkOfIdleWorker : public FTUETarget_ClosestApplicableObstacleToExit {
    SceneObject* GetTargetObject() override {
        const Marker* idle = IdleWorker(*_workers);
        if (idle && _drops->FindsWorkAfterTap(*idle)) return ObjectOfModel(idle->Model());
        return FTUETarget_ClosestApplicableObstacleToExit::GetTargetObject();
    }
    InjectFromLevel<WorkerFactory> _workers;
    InjectFromLevel<MovableMarkersResolutionHandler> _drops;
};

// The toughest obstacle in reach that the bomb can destroy or, if there is none, the weakest obstacle in reach.
class FTUETarget_ObstacleToBlowUp : public FTUETarget {
    SceneObject* GetTargetObject() override {
        const int count = _bombs->TotalActiveBombs();
        const auto* bomb = count ? static_cast<const DareDiriInstance*>(LowestMarker(*_bombs, count)) : nullptr;
        if (!bomb) return nullptr;
        const double damage = bomb->ExplosiveDamage();
        const ObstacleInstance* best = nullptr;
        const auto merit = [damage](const ObstacleInstance& each) {
            const double health = each.HealthLeft();
            return std::pair(health <= damage, health <= damage ? health : -health);
        };
        for (const ObstacleInstance* obstacle : _obstacles->RemainingObstaclesByList()) {
            if (obstacle->IsAStructure() || (best && merit(*obstacle) <= merit(*best))) continue;
            if (_bombs->TryGetTargetAt(bomb->Pos(), obstacle->IdPos()) == obstacle) best = obstacle;
        }
        return best ? ObjectOfModel(best->Model()) : nullptr;
    }

    InjectFromLevel<DareDirisFactory> _bombs;
    InjectFromLevel<ObstacleFactory> _obstacles;
};

class FTUETarget_WorkedOnObstacleWithXTimeRemaining : public FTUETarget {
protected:
    SceneObject* GetTargetObject() override {
        const ObstacleInstance* obstacle = FindSlowObstacle(*_obstacles, _minMinutesRemaining);
        return obstacle ? ObjectOfModel(obstacle->Model()) : nullptr;
    }

    float _minMinutesRemaining = 5;
    InjectFromLevel<ObstacleFactory> _obstacles;
};

class FTUETarget_LevelObstacleReward : public FTUETarget {
    SceneObject* GetTargetObject() override {
        return _pickups->Instances().empty() ? nullptr : ObjectOfModel(_pickups->Instances()[0]->Model.get());
    }
    InjectFromLevel<LevelCurrencyFactory> _pickups;
};

class FTUETarget_LevelMagicChestReward : public FTUETarget {
    SceneObject* GetTargetObject() override {
        const LevelChestInstance* chest = FindMagicChest(*_chests);
        return chest ? ObjectOfModel(chest->Model.get()) : nullptr;
    }
    InjectFromLevel<LevelChestFactory> _chests;
};

class FTUETarget_Derizurodoru : public FTUETarget {
    SceneObject* GetTargetObject() override {
        if (_blossoms->Count() == 0) return nullptr;
        const auto shown = _models->SugarObstacles().find((*_blossoms)[0]);
        if (shown == _models->SugarObstacles().end() || !shown->second.Model) return nullptr;
        return ObjectOfModel(shown->second.Model->VisualModel());
    }
    InjectFromLevel<DerizurodoruService> _blossoms;
    InjectFromLevel<DerizurodoruObstacleFactory> _models;
};
}  // namespace

SceneObject* FTUEDraggableTarget::GetTargetObject() {
    const Marker* marker = GetMarker();
    return marker ? ObjectOfModel(marker->Model()) : nullptr;
}

Marker* FTUETarget_HighestLevelWorker::GetMarker() const {
    return HighestMarker(*_workers, _workers->TotalActiveWorkers());
}
Marker* FTUETarget_LowestLevelWorker::GetMarker() const {
    return LowestMarker(*_workers, _workers->TotalActiveWorkers());
}
Marker* FTUETarget_LowestLevelDareDiri::GetMarker() const { return LowestMarker(*_bombs, _bombs->TotalActiveBombs()); }
Marker* FTUETarget_PetWumble::GetMarker() const { return _pets->MainPetWumbleInstance(); }

Marker* FTUETarget_HighestLevelDareDiriOnScreen::GetMarker() const {
    return BestMarker(*_bombs, _bombs->TotalActiveBombs(), [](const Marker& bomb, int) {
        const Vec3 place = bomb.ModelWorldPosition();
        if (IsInViewOfCamera(place)) return std::pair(true, -float(bomb.LevelIndex()));
        const float middle = Screen::current().size().y / 2;
        return std::pair(false, WorldCamera() ? -std::abs(WorldCamera()->toScreen(place).y - middle) : 0.f);
    });
}

SceneObject* FTUETarget_EvilWumble::GetTargetObject() {
    for (const SceneObject* root : sceneRoots()) {
        if (const auto* rival = root->getBelow<PetWumbleEnemyModel>(false)) return &rival->object();
    }
    return nullptr;
}

const BoxInstance* FTUETarget_Box::GetBox() const { return FindBox(*_boxes, _boxType, _boxRewardType); }

SceneObject* FTUETarget_Box::GetTargetObject() {
    const BoxInstance* box = GetBox();
    return box ? ObjectOfModel(box->Model.get()) : nullptr;
}

CONTENT(FTUETarget_Box, _boxType, _boxRewardType)
CONTENT(FTUETarget_BoxInView)
CONTENT(FTUETarget_ChestInView)
CONTENT(FTUETarget_ClosestApplicableObstacleToExit)
CONTENT(FTUETarget_Derizurodoru)
CONTENT(FTUETarget_EvilWumble)
CONTENT(FTUETarget_HighestLevelDareDiri)
CONTENT(FTUETarget_HighestLevelDareDiriOnScreen)
CONTENT(FTUETarget_HighestLevelWorker)
CONTENT(FTUETarget_IdleWorker)
CONTENT(FTUETarget_LevelMagicChestReward)
CONTENT(FTUETarget_LevelObstacleReward)
CONTENT(FTUETarget_LowestLevelDareDiri)
CONTENT(FTUETarget_LowestLevelWorker)
CONTENT(FTUETarget_ObstacleToBlowUp)
CONTENT(FTUETarget_PetWumble)
CONTENT(FTUETarget_WorkOfIdleWorker)
CONTENT(FTUETarget_WorkedOnObstacleWithXTimeRemaining, _minMinutesRemaining)
CONTENT(FTUETarget_WorkerClosestToExit)
CONTENT(FTUETarget_WorkerToMerge)
CONTENT(FTUETarget_WorkerToMergeWith)
