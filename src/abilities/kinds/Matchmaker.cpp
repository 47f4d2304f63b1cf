// Matchmaker: merging workers pays N seconds of the level's income.

#include "abilities/displays/DisplaySettings.h"
#include "abilities/framework/AbilityEffects.h"
#include "abilities/framework/AbilityProcessor.h"
#include "abilities/framework/AbilityValues.h"
#include "engine/base/log.h"
#include "engine/canvas/screen.h"
#include "engine/world/world_view.h"
#include "level/api/WorkerMessages.h"
#include "level/buildings/IIncomeGeneratorInfoProvider.h"
#include "level/workers/Crew.h"
#include "level/workers/WorkerInstanceBase.h"
#include "presentation/camera/CameraController.h"

namespace {
struct MatchmakerAbility : BaseAbility {
    ValuesPerLevel MergeSecondsGold;

    std::string GetScalableDisplayValue(int level) const override {
        return DurationAtLevel(MergeSecondsGold, level, ScaledStatDisplayFormat);
    }
};

struct MatchmakerAbilityResult : PositionalAbilityResult, IDamageTargetResult, IWumbleSpawnPositionResult {
    double GrantedSecondsGold = 0;  // an amount of gold, not a time
    Vec3 TargetPosition;            // position of the merged worker
    FIELDS(GrantedSecondsGold)

    Json GetAbilityData() const override { return toJson(*this); }
    int TargetCount() const override { return 1; }
    Vec3 GetSourcePosition() const override { return WorldPosition; }
    Vec3 GetTargetPosition(int) const override { return TargetPosition; }
};

class MatchmakerProcessor
    : public TypedAbilityProcessor<MatchmakerAbility, MatchmakerAbilityResult, WorkersMergedEvent> {
    bool CanActivate(const ITriggerContext*, int) override { return true; }

    std::shared_ptr<MatchmakerAbilityResult> Gather(const WorkersMergedEvent& merge, int level) override {
        const auto result = std::make_shared<MatchmakerAbilityResult>();
        result->GrantedSecondsGold =
            _abilityData->MergeSecondsGold.GetValues(level) * _generators->CurrentTotalIncomePerSecond();
        if (const WorkerInstanceBase* worker = _crew->TryGetMember(merge.upgradedWorkerId, merge.upgradedWorkerType)) {
            result->TargetPosition = worker->ModelWorldPosition();
        } else {
            logError("Failed to find {} with ID: {}",
                     merge.upgradedWorkerType == WorkerTypes::Normal ? "worker" : "pet", merge.upgradedWorkerId);
        }
        const Vec3 beside = TowardsTheMiddle(result->TargetPosition);
        result->WumbleSpawnPosition = {beside.x, 0, beside.z};
        result->WorldPosition = result->WumbleSpawnPosition + _castSettings.PlacementOffset;
        return result;
    }
    void Resolve(MatchmakerAbilityResult& result) override {
        AbilityEffects::GrantGold(result.GrantedSecondsGold, result.TargetPosition);
    }

    // Moves a position towards the centre of the screen by a tenth of the screen size, at about the same distance from
    // the camera. Positions that are already near the centre move up instead.
    Vec3 TowardsTheMiddle(Vec3 place) const {
        constexpr float step = 0.1f;
        const WorldView* view = _camera->WorldCamera.get();
        if (!view) return place;
        const Vec2 screen = Screen::current().size(), pixel = view->toScreen(place);
        const Vec2 offset{0.5f - pixel.x / screen.x, 0.5f - pixel.y / screen.y};
        const Vec2 shift = (length(offset) < step ? Vec2{0, 1} : normalized(offset)) * step;
        const Ray ray = view->ray(pixel + shift * screen);
        return ray.origin + ray.direction * dot(place - ray.origin, ray.direction);
    }

    Inject<Crew> _crew;
    Inject<IIncomeGeneratorInfoProvider> _generators;
    Inject<CameraController> _camera;
    const BasicCastSequenceSettings& _castSettings =
        Inject<ConfigService>()->GetDynamicConfigOrEmpty<BasicCastSequenceSettings>();
};
}  // namespace

CONTENT(MatchmakerAbility, BASE(BaseAbility), MergeSecondsGold)
CONTENT(MatchmakerProcessor)
