#include "level/pet/PetWumbleInstance.h"

#include <cstdlib>
#include <utility>

#include "core/util/Random.h"
#include "level/api/PetMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/pet/PetWumbleModel.h"
#include "level/pet/PetWumbleSettings.h"
#include "presentation/effects/animators/AnimatorEventReceiver.h"
#include "presentation/haptics/HapticsService.h"

static constexpr double SecondsBetweenFidgets = 10, SecondsBetweenPats = 3;
static constexpr double LongestRunUp = 3, FlightSeconds = 0.6, LandingSeconds = 0.5;

PetWumbleInstance::PetWumbleInstance(const Saved<PetWumbleData>& stateData, WorkerModelBase* model,
                                     PetWumbleFactory& factory)
    : WorkerInstanceBase(stateData, model, factory), _petData(stateData), _petFactory(factory) {
    if (!model) return;
    model->OnPat = callback(&PetWumbleInstance::PatWumble);
    on(Game::current().phase(Phase::Animate), &PetWumbleInstance::PassTheTime);
}

PetWumbleModel* PetWumbleInstance::PetModel() const { return static_cast<PetWumbleModel*>(Model()); }

std::string PetWumbleInstance::AnalyticStyleIdentifier() const {
    return Model() ? PetModel()->SelectedStyleID() : "Default";
}

std::optional<GridVector> PetWumbleInstance::SplashedCell() const {
    const std::optional<GridVector> target = TargetPos();
    if (!target) return {};
    const GridVector direction = *target - Pos();
    if (std::abs(direction.x) + std::abs(direction.z) != 1) return {};
    return *target + direction;
}

void PetWumbleInstance::SetFallAsleep(bool skipIntro) {
    if (IsActive()) WorkerInstanceBase::SetFallAsleep(skipIntro);
}

void PetWumbleInstance::PassTheTime() {
    if (IsActive() || _isJumping) return;
    _timeSpentIdling += Game::current().frameTime();
    if (_timeSpentIdling <= SecondsBetweenFidgets) return;
    _timeSpentIdling = 0;
    if (Model() && Model()->object().active()) PetModel()->Fidget(1 + LooksRandom->NextInt(3));
}

void PetWumbleInstance::PatWumble() {
    if (_isJumping || Game::current().time() < _nextPatTime) return;
    _nextPatTime = Game::current().time() + SecondsBetweenPats;
    publish(OnWorkerPatEvent());
    PetModel()->Purr();
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Medium);
    ResetSleepTimer();
}

Task<> PetWumbleInstance::JumpTo(GridVector cell) {
    if (!Model()) co_return;
    const Vec3 from = ModelWorldPosition(), to = cell.ToVec3XZ();
    _isJumping = true;
    _hasLeftPost = false;
    if (AnimatorEventReceiver* events = PetModel()->EventReceiver()) {
        on(events->OnEventPlayed, [this](const AnimationEventID& event) {
            if (&event != _petFactory.Settings().OnJumpFromOutlookPostEvent.get()) return;
            if (!std::exchange(_hasLeftPost, true)) HapticsService::PlayHaptic(ImpactFeedbackStyle::Heavy);
        });
    }
    PetModel()->Jump(from.x + 2 >= to.x ? 0 : from.z + 2 < to.z ? 1 : 2);
    const double latest = Game::current().time() + LongestRunUp;
    co_await until([this, latest] { return _hasLeftPost || Game::current().time() > latest; });
    co_await MoveToPositionOverTime(from, to, true, FlightSeconds);
    co_await seconds(LandingSeconds);
    _isJumping = false;
}

void PetWumbleInstance::AnnounceArrival() {
    publish(WorkerMovedFromUserInputEvent{Id(), WorkerType(), ModelWorldPosition(), Pos(), Pos(), true});
}
