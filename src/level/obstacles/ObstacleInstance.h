#pragma once
#include "core/save/data/Record.h"
#include "core/time/TimeSpan.h"
#include "engine/base/scope.h"
#include "level/api/ObstacleGridObject.h"

class IVizeDozidService;
class ICardInfo;
class ObstacleFactory;
class ObstacleModel;
class ObstacleRewards;
class TimeService;
struct LevelLayout;
struct ObstacleData;
enum class ObstacleUiActionTypes;

// Damage per second that reaches an obstacle from workers who dig at the one beside it.
struct SplashDamage {
    GridVector Source;  // the cell that they dig at
    double DPS = 0;
};

// An obstacle of the level. While workers dig at it, its health falls evenly until the time of its destruction, which
// is reckoned anew whenever their damage changes; nothing is summed up frame by frame.
class ObstacleInstance : public Living {
public:
    ObstacleInstance(const ObstacleGridObject& levelData, const LevelLayout& levelLayout, ObstacleFactory& factory,
                     ObstacleModel* model);  // null when nobody sees it
    ~ObstacleInstance() override { end(); }

    const ObstacleGridObject& ObstacleLevelData;
    const float ObstacleMultiplier;  // of the health that its level has
    const double MaxHealth;
    ObstacleRewardTypes RewardType;   // that of the layout, unless an ability has hidden something else in it
    std::string Name = "Blocker_01";  // for analytics
    bool CanBeDestroyed = true;       // without it, the obstacle stays even when its health is gone
    bool CanBeTargeted = true;
    bool AlwaysCritOnHit = false;
    int LevelIndex() const { return ObstacleLevelData.LevelIndex; }
    GridVector IdPos() const { return ObstacleLevelData.IdPos; }
    const std::vector<GridVector>& OccupyingGridPositions() const {
        return ObstacleLevelData.GetOccupyingGridPositions();
    }
    bool IsBasic() const { return RewardType == ObstacleRewardTypes::Random; }
    bool IsAStructure() const { return ObstacleLevelData.IsAStructure(); }
    bool HoldsTreatBox() const;  // a tap on it shows what that has in it

    // Its entry in the save: none until it is first damaged.
    const Saved<ObstacleData>& StateData() const { return _stateData; }
    void SetStateData(const Saved<ObstacleData>& data);
    double HealthLeft() const;
    bool HasNoHealthRemaining() const;
    bool IsBeingAttacked() const;
    std::optional<TimeSpan> TimeTillDestroy() const;  // while it is attacked, as long as all go on
    TimeSpan SkipTillDone() const;                    // until it breaks, or nobody is left who digs at it
    bool IsTargetable() const;
    bool HasRemainingPremiumRewards() const { return !HasNoHealthRemaining() && !IsBasic(); }

    // Damage per second.
    void UpdateAppliedDPS(double directDPS, double bonusDPS, std::vector<SplashDamage> splash);
    void RefreshDPS();  // the same damage, from the health that is left now
    double CurrentDirectDPSApplied() const { return _directDPS; }
    double CurrentBonusDPSApplied() const { return _bonusDPS; }
    double CurrentSplashDPSApplied() const;
    double CurrentTotalDPSApplied() const;
    const std::vector<SplashDamage>& SplashDmgDPSDependencies() const { return _splash; }
    double DPSDamageMultiplier() const;
    int64_t GetTicksUntilNextGetCompletionTime(double dps) const;

    // Health.
    void Update(int64_t nowTicks);      // what is left by now
    void SetHealthLeft(double health);  // at 0 it breaks with the next update
    // At once. Without transition, the player sees nothing of it.
    void ForceApplyDamage(double damage, bool playTransition = true);

    // The end, see ObstacleFactory::BreakObstacle.
    void WorkComplete(ObstacleRewards* rewards);  // null where obstacles pay nothing
    void DestroyModel(bool playTransition, bool isLoad);
    bool IsDestructible() const;  // else what stands under it takes its place on the grid
    bool IsDestroyed() const { return _isDestroyed; }

    // Its view.
    ObstacleModel* Model() const { return _model.get(); }
    Vec3 ModelWorldPosition() const;
    void UpdateHealthUi();
    void PerformUiAction(ObstacleUiActionTypes action);
    void PreviewConsumedTime(std::optional<TimeSpan> consumed, bool start);
    void SetUILockedState(bool locked) { _isUILocked = locked; }  // locked, it shows no changes
    void SetInteractable(bool interactable);
    void PressSign();  // of what stands under it
    void OnHit();

    void AddFlag(const std::string& flag) { _flags.push_back(flag); }
    void RemoveFlag(const std::string& flag);
    bool HasFlag(std::string_view flag) const;

private:
    // There is one pet, so one splash at most.
    struct Splash {
        TimeSpan Length;       // it ends when what the pet digs at breaks
        double Remaining = 1;  // the share of the damage that goes on after it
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
    std::vector<std::string> _flags;  // one for each time it was added
    bool _isDestroyed = false, _isUILocked = false;
};
