#pragma once
#include "core/save/data/Record.h"
#include "core/time/TimeSpan.h"
#include "engine/base/scope.h"
#include "level/api/ObstacleGridObject.h"

class ICardInfo;
class IVizeDozidService;
class ObstacleFactory;
class ObstacleModel;
class ObstacleRewardDropper;
class TimeService;
struct LevelLayout;
struct ObstacleData;
enum class ObstacleUiActionTypes;

// Splash damage to an obstacle from the pet, which also hits the cell behind its target.
struct SplashDamage {
    GridVector Source;  // the cell that the pet digs at
    double DPS = 0;
};

// An obstacle of the level. While workers dig at it, its health falls linearly until it breaks. The time at which it
// will break is recalculated whenever the damage per second changes; damage is not added up frame by frame.
class ObstacleInstance : public LivingObject {
public:
    ObstacleInstance(const ObstacleGridObject& levelData, const LevelLayout& levelLayout, ObstacleFactory& factory,
                     ObstacleModel* model);  // `model` is null if the obstacle is not shown.
    ~ObstacleInstance() override { end(); }

    const ObstacleGridObject& ObstacleLevelData;
    const float ObstacleMultiplier;  // factor already included in MaxHealth
    const double MaxHealth;
    ObstacleRewardTypes RewardType;   // the reward from the layout, or one that an ability has hidden here
    std::string Name = "Blocker_01";  // for analytics
    bool CanBeDestroyed = true;       // if false, the obstacle does not break even at 0 health
    bool CanBeTargeted = true;
    bool AlwaysCritOnHit = false;
    int LevelIndex() const { return ObstacleLevelData.LevelIndex; }
    GridVector IdPos() const { return ObstacleLevelData.IdPos; }
    const std::vector<GridVector>& OccupyingGridPositions() const {
        return ObstacleLevelData.GetOccupyingGridPositions();
    }
    bool IsBasic() const { return RewardType == ObstacleRewardTypes::Random; }
    bool IsAStructure() const { return ObstacleLevelData.IsAStructure(); }
    // Returns whether the reward is a treat box. A button over the obstacle then shows what is in the box.
    bool HoldsTreatBox() const;

    // Returns the obstacle's save record, or null. The record is created when the obstacle is first damaged.
    const Saved<ObstacleData>& StateData() const { return _stateData; }
    void SetStateData(const Saved<ObstacleData>& data);
    double HealthLeft() const;
    bool HasNoHealthRemaining() const;
    bool IsBeingAttacked() const;
    // Returns the time until the obstacle breaks at the current damage per second, or nothing if it takes no damage.
    std::optional<TimeSpan> TimeTillDestroy() const;
    // Returns the time until the obstacle breaks or workers stop damaging it, whichever comes first.
    TimeSpan TimeTillWorkEnds() const;
    bool IsTargetable() const;
    bool HasRemainingPremiumRewards() const { return !HasNoHealthRemaining() && !IsBasic(); }

    // These functions set and return the damage per second.

    void UpdateAppliedDPS(double directDPS, double bonusDPS, std::vector<SplashDamage> splash);
    void RefreshDPS();  // Recalculates the time at which the obstacle will break.
    double CurrentDirectDPSApplied() const { return _directDPS; }
    double CurrentBonusDPSApplied() const { return _bonusDPS; }
    double CurrentSplashDPSApplied() const;
    double CurrentTotalDPSApplied() const;
    const std::vector<SplashDamage>& SplashDmgDPSDependencies() const { return _splash; }
    double DPSDamageMultiplier() const;
    int64_t GetTicksUntilNextGetCompletionTime(double dps) const;

    // These functions change the health.

    void Update(int64_t nowTicks);      // Reduces the health to its value at this time.
    void SetHealthLeft(double health);  // At 0, the obstacle breaks in the next update.
    // Applies damage immediately. If `playTransition` is false, the obstacle does not shake.
    void ForceApplyDamage(double damage, bool playTransition = true);

    // ObstacleFactory::BreakObstacle calls WorkComplete, and then DestroyModel.
    void WorkComplete(ObstacleRewardDropper* dropper);  // If `dropper` is null, no reward drops.
    void DestroyModel(bool playTransition, bool isLoad);
    bool IsDestructible() const;  // Returns false if the obstacle covers a building or a gate.
    bool IsDestroyed() const { return _isDestroyed; }

    // These functions control the obstacle's model and its floating health bar.

    ObstacleModel* Model() const { return _model.get(); }
    Vec3 ModelWorldPosition() const;
    void UpdateHealthUi();
    void PerformUiAction(ObstacleUiActionTypes action);
    void PreviewConsumedTime(std::optional<TimeSpan> consumed, bool start);
    void SetUILockedState(bool locked) { _isUILocked = locked; }  // While locked, the health bar is not updated.
    void SetInteractable(bool interactable);
    // Does the same as a tap on the button over the building, gate or magic obstacle; see IActivatableModel.
    void PressFloatingView();
    void OnHit();

    void AddFlag(const std::string& flag) { _flags.push_back(flag); }
    void RemoveFlag(const std::string& flag);
    bool HasFlag(std::string_view flag) const;

private:
    // Describes how long splash damage will last. Only the pet does splash damage.
    struct Splash {
        TimeSpan Length;       // time until the pet's own target breaks, which ends the splash damage
        double Remaining = 1;  // fraction of the total damage that continues after that
    };
    Splash SplashAhead() const;
    void DestroyObstacle();
    void BookAttack(int64_t now);
    void Rebase(int64_t now);
    void ChangeHealth(double health);
    bool ShowsChanges() const { return _model && _stateData && !_isUILocked; }

    const LevelLayout& _levelLayout;
    ObstacleFactory& _factory;
    Ref<ObstacleModel> _model;
    Inject<TimeService> _timeService;
    Inject<ICardInfo> _cardInfo;
    Inject<IVizeDozidService> _vizeDozidService;
    Saved<ObstacleData> _stateData;
    double _directDPS = 0, _bonusDPS = 0;
    std::vector<SplashDamage> _splash;
    std::vector<std::string> _flags;  // may contain duplicates: a flag added twice must be removed twice
    bool _isDestroyed = false, _isUILocked = false;
};
