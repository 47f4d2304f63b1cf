// Good Night's Sleep: a worker that comes out of a box has a chance to level up. Between the trigger and the level-up,
// the player can neither touch nor merge the worker.

#include "abilities/api/AbilityMessages.h"
#include "abilities/displays/VisualisationHandlers.h"
#include "abilities/framework/AbilityProcessor.h"
#include "abilities/framework/AbilityValues.h"
#include "core/text/NumberText.h"
#include "engine/base/log.h"
#include "level/api/BoxMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/workers/Crew.h"
#include "level/workers/WorkerInstanceBase.h"
#include "localisation/LocManager.h"

namespace {
struct GoodNightsSleepAbility : BaseAbility {
    ValuesPerLevel TriggerChancePerLevel, LevelModifierPerLevel;
    int SupportedWorkerTypesMask = -1;                               // bit mask of WorkerTypes
    int SupportedBoxTypesMask = 1 << int(RewardBoxTypes::TimerBox);  // bit mask of RewardBoxTypes

    std::string GetScalableDisplayValue(int level) const override {
        return PercentageAtLevel(TriggerChancePerLevel, level);
    }
};

struct GoodNightsSleepAbilityResult : PositionalAbilityResult {
    int WorkerId = 0;
    WorkerTypes WorkerType{};
    int LevelModifier = 0;
    FIELDS(WorkerId, WorkerType, LevelModifier)

    Json GetAbilityData() const override { return toJson(*this); }
};

class GoodNightsSleepProcessor
    : public TypedAbilityProcessor<GoodNightsSleepAbility, GoodNightsSleepAbilityResult, BoxOpenedEvent> {
    bool CanActivateOn(const BoxOpenedEvent& box, int level) override {
        const std::optional<WorkerTypes> type = TryGetWorkerType(box.RewardType);
        return type && MaskHolds(_abilityData->SupportedWorkerTypesMask, *type) &&
               MaskHolds(_abilityData->SupportedBoxTypesMask, box.BoxType) &&
               CountAtLevel(_abilityData->LevelModifierPerLevel, level) != 0 &&
               _crew->TryGetMember(box.RewardId, *type);
    }
    bool DoesTick(int level) override { return RollChance(_abilityData->TriggerChancePerLevel, level); }

    std::shared_ptr<GoodNightsSleepAbilityResult> Gather(const BoxOpenedEvent& box, int level) override {
        const auto result = std::make_shared<GoodNightsSleepAbilityResult>();
        result->WorkerId = box.RewardId;
        result->WorkerType = *TryGetWorkerType(box.RewardType);
        result->LevelModifier = CountAtLevel(_abilityData->LevelModifierPerLevel, level);
        WorkerInstanceBase& worker = *_crew->TryGetMember(result->WorkerId, result->WorkerType);
        result->WorldPosition = worker.ModelWorldPosition();
        worker.SetCanBeTouchedByPlayer(false);
        worker.AddStatus(MovableMarkerStatus::LockMerging);
        return result;
    }
    void Resolve(GoodNightsSleepAbilityResult& result) override {
        WorkerInstanceBase* worker = _crew->TryGetMember(result.WorkerId, result.WorkerType);
        if (!worker) {
            return logError("[{}] Unable to find the worker with ID {} ({}) when trying to apply the result", Name(),
                            result.WorkerId, enumName(result.WorkerType));
        }
        worker->AdjustLevel(result.LevelModifier);
        worker->SetCanBeTouchedByPlayer(true);
        worker->RemoveStatus(MovableMarkerStatus::LockMerging);
        publish(WorkerCountChangedEvent());
        publish(GoodNightAbilityResolvedEvent{});
    }

    static std::optional<WorkerTypes> TryGetWorkerType(RewardTypes reward) {
        if (reward == RewardTypes::Worker) return WorkerTypes::Normal;
        if (reward == RewardTypes::PetWumble) return WorkerTypes::PetWumble;
        return {};
    }

    Inject<Crew> _crew;
};

class GoodNightsSleepFlyoutHandler : public IVisualisationFlyoutHandler {
    PriorityRanking Priority() const override { return PriorityRanking::High; }
    bool CanProcessAbility(const DisplayedAbility& display) const override {
        return display.ResultAs<GoodNightsSleepAbilityResult>();
    }
    AbilityFlyoutData GenerateFlyout(const DisplayedAbility& display) const override {
        const auto& result = *display.ResultAs<GoodNightsSleepAbilityResult>();
        const LocStruct text{LocID("Ability_WellRested_wgrozhs"), {ToPatternString(result.LevelModifier, "+#;-#;0")}};
        return {result.WorldPosition, LocManager::GetTextViaLocHashID(text), {}};
    }
};
}  // namespace

CONTENT(GoodNightsSleepAbility, BASE(BaseAbility), TriggerChancePerLevel, LevelModifierPerLevel,
        SupportedWorkerTypesMask, SupportedBoxTypesMask)
CONTENT(GoodNightsSleepProcessor)
CONTENT(GoodNightsSleepFlyoutHandler)
