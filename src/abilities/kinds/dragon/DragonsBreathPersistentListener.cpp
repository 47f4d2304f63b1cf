#include <algorithm>

#include "abilities/api/AbilityMessages.h"
#include "abilities/api/IAbilityService.h"
#include "abilities/framework/AbilityPersistentListener.h"
#include "abilities/kinds/dragon/FlyingDragons.h"
#include "core/config/ConfigService.h"
#include "core/util/RandomPicks.h"
#include "level/api/LevelMessages.h"
#include "level/api/ObstacleMessages.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleModel.h"
#include "presentation/effects/particles/AddressablePFXFactory.h"

namespace {
// Manages the burning areas in the save. An area burns until its last target breaks. Burning obstacles look glazed and
// take more damage.
class DragonsBreathPersistentListener
    : public TypedAbilityPersistentListener<DragonsBreathAbility, DragonsBreathLevelData> {
public:
    DragonsBreathPersistentListener();
    void end() override {
        _dragons.end();
        LivingObject::end();
    }

private:
    void OnAbilitySaveDataUpdate() override;
    Task<> SetAlight(DragonsBreathTargetArea area);
    void RefreshAll() const;
    void Refresh(ObstacleInstance& obstacle) const;
    void OnObstacleDestroyed(const ObstacleDestroyedEvent& broken);
    void AnswerBonusDamage(const RequestObstacleBonusDamageEvent& request);
    void UpdateVisualiserElements() {
        _dragons.UpdateVisualiserElements(_abilitySaveData, _abilityData->TargetAreaSize);
    }

    ObstacleInstance* TryGetTargetObstacle(GridVector cell) const;
    std::vector<GridVector> TargetsIn(const DragonsBreathTargetArea& area) const;
    static int AreasAt(GridVector cell, const DragonsBreathLevelData& record);
    bool IsPositionInTargetArea(GridVector cell) const;

    Inject<Scope> _scope;
    Inject<IAbilityService> _abilityService;
    Inject<ObstacleFactory> _obstacleFactory;
    const DragonsBreathSequenceSettings& _settings =
        Inject<ConfigService>()->GetDynamicConfigOrEmpty<DragonsBreathSequenceSettings>();
    FlyingDragons _dragons{_settings};
};

DragonsBreathPersistentListener::DragonsBreathPersistentListener() {
    on([this](const NewDragonsBreathAreaEvent& fire) { run(SetAlight(fire.Area)); });
    on(&DragonsBreathPersistentListener::AnswerBonusDamage);
    on(&DragonsBreathPersistentListener::OnObstacleDestroyed);
    on([this](const AbilityHolderLevelChangedEvent&) { RefreshAll(); });
    on([this](const RequestObstacleVisualsEvent& request) {
        if (!IsPositionInTargetArea(request.IdPos)) return;
        const ObstacleInstance* obstacle = _obstacleFactory->TryGetAtPosition(request.IdPos);
        // Some obstacles do not burn, for example those that cover several cells.
        if (obstacle && !TargetUtility::IsDragonBreathTarget(*obstacle, *_abilityData)) return;
        _settings.Answer(request, obstacle, _abilityData->SystemPriority, "DragonsBreathPersistentListener");
    });
    on([this](const RequestPositionOfInterestEvent& request) {
        if (IsPositionInTargetArea(request.Pos) && TryGetTargetObstacle(request.Pos))
            publish(RequestedPositionOfInterestEvent{_abilityData->SystemPriority, "DragonsBreathAbility"});
    });
}

// Refreshes all burning obstacles, including the damage that they take. When a level loads, that damage is first
// calculated without the fire's bonus, because no Wumble is active yet. Offline progress must include the bonus.
void DragonsBreathPersistentListener::OnAbilitySaveDataUpdate() {
    RefreshAll();
    UpdateVisualiserElements();
}

void DragonsBreathPersistentListener::RefreshAll() const {
    for (const auto& [instanceId, record] : _abilitySaveData) {
        for (const DragonsBreathTargetArea& area : record->TargetAreas) {
            for (const GridVector cell : TargetsIn(area)) Refresh(*TryGetTargetObstacle(cell));
        }
    }
}

Task<> DragonsBreathPersistentListener::SetAlight(DragonsBreathTargetArea area) {
    constexpr double secondsApart = 0.015;
    const std::vector<GridVector> targets = TargetsIn(area);
    UpdateVisualiserElements();
    for (const GridVector cell : TakeRandom(targets, int(targets.size()))) {
        if (ObstacleInstance* obstacle = TryGetTargetObstacle(cell)) {
            run(AddressablePFXFactory::AsyncPlayPfxAsset(_settings.TargetSpawnParticles, *_scope,
                                                         obstacle->ModelWorldPosition()));
            Refresh(*obstacle);
        }
        co_await seconds(secondsApart);
    }
}

void DragonsBreathPersistentListener::Refresh(ObstacleInstance& obstacle) const {
    if (obstacle.Model()) obstacle.Model()->RefreshVisualModels();
    _obstacleFactory->RefreshObstacleDPS(obstacle);
}

void DragonsBreathPersistentListener::OnObstacleDestroyed(const ObstacleDestroyedEvent& broken) {
    size_t burntOut = 0;
    for (const auto& [instanceId, record] : _abilitySaveData) {
        burntOut += std::erase_if(record->TargetAreas, [&](const DragonsBreathTargetArea& area) {
            return TargetUtility::IsPositionInTargetArea(broken.idPos, area) && TargetsIn(area).empty();
        });
    }
    if (burntOut == 0) return;
    run(AddressablePFXFactory::AsyncPlayPfxAsset(_settings.TargetDestroyParticles, *_scope, broken.idPos.ToVec3XZ()));
    UpdateVisualiserElements();
}

// Answers with the total bonus damage of all burning areas that cover the obstacle and belong to active Wumbles.
void DragonsBreathPersistentListener::AnswerBonusDamage(const RequestObstacleBonusDamageEvent& request) {
    if (_abilitySaveData.empty() || !TryGetTargetObstacle(request.IdPos)) return;
    double damage = 0;
    for (const auto& [instanceId, record] : _abilitySaveData) {
        const std::optional<int> level = _abilityService->TryGetHolderLevel(HolderOfInstance(instanceId));
        if (!level) continue;
        damage += AreasAt(request.IdPos, *record) * _abilityData->AdditionalDamageMultiplierPerLevel.GetValues(*level) *
                  (request.DirectDps + request.SplashDps);
    }
    if (damage > 0) publish(RequestedObstacleBonusDamageEvent{request.IdPos, damage});
}

ObstacleInstance* DragonsBreathPersistentListener::TryGetTargetObstacle(GridVector cell) const {
    ObstacleInstance* obstacle = _obstacleFactory->TryGetAtPosition(cell);
    return obstacle && TargetUtility::IsDragonBreathTarget(*obstacle, *_abilityData) ? obstacle : nullptr;
}

std::vector<GridVector> DragonsBreathPersistentListener::TargetsIn(const DragonsBreathTargetArea& area) const {
    std::vector<GridVector> cells = TargetUtility::CellsOf(area);
    std::erase_if(cells, [this](GridVector cell) { return !TryGetTargetObstacle(cell); });
    return cells;
}

int DragonsBreathPersistentListener::AreasAt(GridVector cell, const DragonsBreathLevelData& record) {
    return int(std::ranges::count_if(record.TargetAreas, [cell](const DragonsBreathTargetArea& area) {
        return TargetUtility::IsPositionInTargetArea(cell, area);
    }));
}

bool DragonsBreathPersistentListener::IsPositionInTargetArea(GridVector cell) const {
    return std::ranges::any_of(_abilitySaveData,
                               [cell](const auto& entry) { return AreasAt(cell, *entry.second) > 0; });
}
}  // namespace

CONTENT(DragonsBreathPersistentListener)
