#include "abilities/framework/AbilityEffects.h"

#include <algorithm>

#include "core/save/CurrencyMessages.h"
#include "engine/base/log.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/buildings/IncomeGeneratorModel.h"
#include "level/buildings/IncomeResourceCollectorVisual.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/workers/Crew.h"
#include "level/workers/WorkerFactory.h"
#include "presentation/assets/DynamicMonoManager.h"

ObstacleHit::ObstacleHit(const ObstacleInstance& obstacle, double damage)
    : IdPos(obstacle.IdPos()),
      Damage(damage),
      WorldPosition(obstacle.ModelWorldPosition()),
      Breaks(obstacle.HealthLeft() <= damage) {}

Json DamageTargetsResult::TargetsData() const {
    Json all = Json::list();
    for (const ObstacleHit& hit : Targets) {
        Json data = Json::object();
        data.set("IdPos", toJson(hit.IdPos));
        data.set("Damage", hit.Damage);
        all.add(data);
    }
    return all;
}

void AbilityEffects::Grant(CurrencyTypes currency, double amount, Vec3 from) {
    publish(GrantCurrencyEvent{.Type = currency,
                               .Amount = amount,
                               .ShowFlyout = true,
                               .Pos = from,
                               .CollectionMethod = CollectionMethodTypes::FromAbility});
}

void AbilityEffects::ApplyDamage(const std::vector<ObstacleHit>& hits, std::string_view who) const {
    for (const ObstacleHit& hit : hits) {
        if (ObstacleInstance* obstacle = _obstacleFactory->TryGetAtPosition(hit.IdPos)) {
            obstacle->ForceApplyDamage(hit.Damage);
        } else {
            logInfo("[{}] Received a target for position {} but was unable to find the corresponding obstacle instance",
                    who, hit.IdPos.ToString());
        }
    }
}

Vec3 AbilityEffects::HousePositionOf(const IncomeGeneratorInstance& generator) {
    DynamicMonoManager* look = generator.Model() ? generator.Model()->VisualModel() : nullptr;
    const auto* conveyor = look ? look->GetReference<IncomeResourceCollectorVisual>() : nullptr;
    if (conveyor && conveyor->FactoryHouseBaseTransform) return conveyor->FactoryHouseBaseTransform->position();
    return generator.ModelWorldPosition();
}

double AbilityEffects::DpsAtLevel(int workerLevelIndex) const {
    return _workerFactory->GetTotalDirectDPSWithAllBonusesAdded(
        _workerFactory->GetWorkerDirectDPSAtLevel(workerLevelIndex));
}

double AbilityEffects::DpsOfNewWorker() const { return DpsAtLevel(_workerFactory->GetSpawnLevel()); }

double AbilityEffects::DpsOfStrongestWorker() const {
    double highest = 0;
    for (const WorkerInstanceBase* worker : _crew->Members()) {
        if (!worker->Locked()) highest = std::max(highest, DpsAtLevel(worker->LevelIndex()));
    }
    return highest;
}

double AbilityEffects::GetHighestDpsValue() const {
    const double highest = DpsOfStrongestWorker();
    return highest > 0 ? highest : DpsOfNewWorker();
}
