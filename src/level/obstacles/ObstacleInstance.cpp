#include "level/obstacles/ObstacleInstance.h"

#include <algorithm>

#include "ads/api/IVizeDozidService.h"
#include "core/save/data/ObstacleSetData.h"
#include "core/time/TimeService.h"
#include "core/util/Numbers.h"
#include "level/api/ActivationViews.h"
#include "level/api/GridObjectChangedEvent.h"
#include "level/api/ObstacleMessages.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleModel.h"
#include "level/obstacles/ObstacleRewardDropper.h"
#include "level/obstacles/ObstacleSettings.h"
#include "rewards/cards/ICardInfo.h"

static constexpr double NoHealth = 0.001;
static constexpr double NoDPS = 0.01;
static constexpr double LongestAttack = 100.0 * 365 * 86400;  // 100 years, in seconds

ObstacleInstance::ObstacleInstance(const ObstacleGridObject& levelData, const LevelLayout& levelLayout,
                                   ObstacleFactory& factory, ObstacleModel* model)
    : ObstacleLevelData(levelData),
      ObstacleMultiplier(factory.Settings().GetObstacleHealthMultiplier(levelData, levelLayout)),
      MaxHealth(factory.Settings().GetObstacleHealthForLevel(levelData.LevelIndex) * ObstacleMultiplier),
      RewardType(levelData.ObstacleRewardType),
      _levelLayout(levelLayout),
      _factory(factory),
      _model(model) {
    if (!model) return;
    Name = model->object().name;
    SetInteractable(false);
}

bool ObstacleInstance::HoldsTreatBox() const { return IsTreatBox(RewardType); }

bool ObstacleInstance::IsTargetable() const {
    return CanBeTargeted && ObstacleLevelData.Kind() != ObstacleKinds::MetaObstacle;
}

double ObstacleInstance::HealthLeft() const { return _stateData ? _stateData->HealthLeft : MaxHealth; }

bool ObstacleInstance::IsBeingAttacked() const { return _stateData && _stateData->TimeOfAttackStartTicks > 0; }

bool ObstacleInstance::HasNoHealthRemaining() const {
    return CanBeDestroyed && _stateData && _stateData->HealthLeft < NoHealth;
}

std::optional<TimeSpan> ObstacleInstance::TimeTillDestroy() const {
    if (!IsBeingAttacked()) return {};
    return TimeSpan{_stateData->TimeOfDestroyTicks - _timeService->NowTicks()};
}

ObstacleInstance::Splash ObstacleInstance::SplashAhead() const {
    const double dps = CurrentSplashDPSApplied();
    const ObstacleInstance* source = dps > 0 ? _factory.TryGetAtPosition(_splash.front().Source) : nullptr;
    const auto length = source ? source->TimeTillDestroy() : std::nullopt;
    return length ? Splash{*length, _directDPS / (_directDPS + dps)} : Splash{{INT64_MAX}};
}

TimeSpan ObstacleInstance::TimeTillWorkEnds() const {
    const TimeSpan left = TimeTillDestroy().value_or(TimeSpan());
    const auto [length, remaining] = SplashAhead();
    if (left <= length || remaining <= 0) return std::min(left, length);
    return length + TimeSpan{Truncate<int64_t>(double((left - length).Ticks) / remaining)};
}

// Also adjusts the saved health, because MaxHealth may have changed since the save.
void ObstacleInstance::SetStateData(const Saved<ObstacleData>& data) {
    _stateData = data;
    if (data->HealthAtAttackStart == 0 && data->HealthLeft > 0) data->HealthLeft = MaxHealth;
    if (data->HealthLeft > MaxHealth) {
        data->HealthLeft = MaxHealth - (data->HealthAtAttackStart - data->HealthLeft);
    }
}

double ObstacleInstance::CurrentSplashDPSApplied() const {
    double sum = 0;
    for (const SplashDamage& each : _splash) {
        const ObstacleInstance* source = _factory.TryGetAtPosition(each.Source);
        if (source && source->IsTargetable()) sum += each.DPS;
    }
    return sum;
}

double ObstacleInstance::DPSDamageMultiplier() const {
    double multiplier = _vizeDozidService->DPSMultiplier();
    if (IsAStructure()) {
        multiplier *= _cardInfo->TryGetStatCardValue(CardStatTypes::GlobalStructureDamageMultiplier).value_or(1);
    }
    return multiplier;
}

double ObstacleInstance::CurrentTotalDPSApplied() const {
    return (_directDPS + CurrentSplashDPSApplied() + _bonusDPS) * DPSDamageMultiplier();
}

void ObstacleInstance::UpdateAppliedDPS(double directDPS, double bonusDPS, std::vector<SplashDamage> splash) {
    if (!_stateData) return;
    const int64_t now = _timeService->NowTicks();
    BookAttack(now);
    if (IsTargetable() && directDPS > _directDPS) PerformUiAction(ObstacleUiActionTypes::Pulsate_Small);
    _directDPS = directDPS;
    _bonusDPS = bonusDPS;
    _splash = std::move(splash);
    Rebase(now);
}

void ObstacleInstance::RefreshDPS() {
    if (!_stateData) return;
    const int64_t now = _timeService->NowTicks();
    BookAttack(now);
    Rebase(now);
}

void ObstacleInstance::BookAttack(int64_t now) {
    if (!IsBeingAttacked()) return;
    const double elapsed = TicksToSeconds(now - _stateData->TimeOfAttackStartTicks);
    _stateData->TotalTimeAttacking += elapsed;
    _stateData->Analytic_TotalSplashDMGReceived += elapsed * CurrentSplashDPSApplied();
}

void ObstacleInstance::Rebase(int64_t now) {
    if (!IsTargetable()) {
        _directDPS = 0;
        _splash.clear();
    }
    const double splash = CurrentSplashDPSApplied();
    const double total = (_directDPS + splash + _bonusDPS) * DPSDamageMultiplier();
    if (total < NoDPS) {
        _stateData->TimeOfAttackStartTicks = 0;
        return UpdateHealthUi();
    }
    const double health = std::max(_stateData->HealthLeft, 0.0);
    const double shortest = _factory.Settings().MinimumDestroyTime;
    double duration = health / total;
    if (_factory.ForceMinTimersForObstacles ||
        (MaxHealth / total < shortest && !_factory.DisableMinTimersForObstacles)) {
        // The minimum time is in real seconds, even if testers speed up the game clock.
        _directDPS = MaxHealth / shortest - splash;
        duration = health / (splash + _directDPS) * _timeService->TimeDebugMultiplier;
    }
    _stateData->HealthAtAttackStart = _stateData->HealthLeft;
    _stateData->TimeOfAttackStartTicks = now;
    SetInteractable(true);  // The obstacle may have been out of reach before.
    _stateData->TimeOfDestroyTicks = now + SecondsToTicks(std::min(duration, LongestAttack)) + 1;
    UpdateHealthUi();
}

void ObstacleInstance::Update(int64_t nowTicks) {
    if (!IsBeingAttacked() || HasNoHealthRemaining()) return;
    const int64_t start = _stateData->TimeOfAttackStartTicks;
    const double length = double(_stateData->TimeOfDestroyTicks - start);
    const float passed = clamp(float(double(nowTicks - start) / length), 0.f, 1.f);
    ChangeHealth(_stateData->HealthAtAttackStart * (1 - passed));
    UpdateHealthUi();
}

void ObstacleInstance::ChangeHealth(double health) {
    const double before = _stateData->HealthLeft;
    _stateData->HealthLeft = health;
    publish(ObstacleDamagedEvent{IdPos(), &ObstacleLevelData, before, health, MaxHealth, LevelIndex()});
}

void ObstacleInstance::ForceApplyDamage(double damage, bool playTransition) {
    if (!IsTargetable() || HasNoHealthRemaining()) return;
    if (!_stateData) _factory.AddObstacleToSaveData(*this);
    _stateData->HealthAtAttackStart = _stateData->HealthLeft;
    ChangeHealth(_stateData->HealthLeft - damage);
    if (HasNoHealthRemaining()) return;
    if (playTransition) OnHit();
    RefreshDPS();
}

void ObstacleInstance::SetHealthLeft(double health) {
    if (!_stateData) _factory.AddObstacleToSaveData(*this);
    ChangeHealth(health);
    if (health <= 0) return;
    _stateData->HealthAtAttackStart = health;  // at 0, SetStateData would restore the full health
    RefreshDPS();
}

int64_t ObstacleInstance::GetTicksUntilNextGetCompletionTime(double dps) const {
    if (dps == 0 || HasNoHealthRemaining()) return INT64_MAX;
    return SecondsToTicks(HealthLeft() / dps);
}

// Drops the obstacle's reward. Obstacles that cover several cells have none.
void ObstacleInstance::WorkComplete(ObstacleRewardDropper* dropper) {
    if (_stateData) {
        const double attack = TicksToSeconds(_stateData->TimeOfDestroyTicks - _stateData->TimeOfAttackStartTicks);
        if (IsBeingAttacked()) _stateData->Analytic_TotalSplashDMGReceived += attack * CurrentSplashDPSApplied();
    }
    if (_stateData && !_stateData->HasGivenReward) {
        ObstacleModifiedAnalyticEvent report{.ObstacleInstance = this, .ObstacleStatus = "COMPLETE", .RewardAmount = 0};
        const bool pays = dropper && OccupyingGridPositions().size() == 1;
        if (pays && !dropper->Drop(*this, _levelLayout, _factory.TotalDestroyedBasicObstacles, report)) return;
        publish(report);
        _stateData->HasGivenReward = true;
    }
    publish(ObstacleRewardGivenEvent());
}

void ObstacleInstance::DestroyModel(bool playTransition, bool isLoad) {
    _isDestroyed = true;
    if (IsDestructible()) DestroyObstacle();
    if (_model) _model->EnableUi(false);
    publish(ObstacleCompleteEvent{IdPos(), callback(&ObstacleInstance::DestroyObstacle), playTransition, isLoad});
    publish(ObstacleDestroyedEvent{IdPos(), &ObstacleLevelData, OccupyingGridPositions(), playTransition, isLoad,
                                   ObstacleLevelData.EndsLevel()});
}

void ObstacleInstance::DestroyObstacle() {
    publish(GridObjectChangedEvent{GridObjectChangedEvent::Type::Destroyed, OccupyingGridPositions()});
    if (_model) _model->Return();
}

bool ObstacleInstance::IsDestructible() const { return !_model || _model->DestroyOnComplete; }

Vec3 ObstacleInstance::ModelWorldPosition() const { return _model ? _model->object().position() : IdPos().ToVec3XZ(); }

void ObstacleInstance::UpdateHealthUi() {
    if (ShowsChanges()) _model->SetHealth(HealthLeft(), TimeTillDestroy());
}

void ObstacleInstance::PerformUiAction(ObstacleUiActionTypes action) {
    if (ShowsChanges()) _model->PerformUiAction(action);
}

void ObstacleInstance::PreviewConsumedTime(std::optional<TimeSpan> consumed, bool start) {
    if (ShowsChanges()) {
        const auto [length, remaining] = SplashAhead();
        if (consumed > length)
            consumed = length + TimeSpan{Truncate<int64_t>(double((*consumed - length).Ticks) * remaining)};
        _model->PreviewConsumedTime(HealthLeft(), TimeTillDestroy(), consumed, start);
    }
}

// Buildings, closed gates and magic obstacles can be tapped even if `interactable` is false. An open gate must not
// intercept touches on the workers behind it.
void ObstacleInstance::SetInteractable(bool interactable) {
    if (!_model) return;
    _model->object().eachBelow<IActivatableModel>(
        [&](const IActivatableModel* thing) { interactable |= thing->AnswersTouch(); });
    _model->SetInteractable(interactable);
}

void ObstacleInstance::PressFloatingView() {
    if (_model)
        _model->object().eachBelow<IActivatableModel>([](IActivatableModel* thing) { thing->PressFloatingView(); });
}

// Plays the hit effect on the obstacle, and on the building or gate under it.
void ObstacleInstance::OnHit() {
    if (!_model) return;
    _model->object().eachBelow<IHitable>([](IHitable* hitable) { hitable->OnHit(); });
}

void ObstacleInstance::RemoveFlag(const std::string& flag) {
    const auto found = std::ranges::find(_flags, flag);
    if (found != _flags.end()) _flags.erase(found);
}

bool ObstacleInstance::HasFlag(std::string_view flag) const { return std::ranges::find(_flags, flag) != _flags.end(); }
