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

// Damage per second that an obstacle takes from workers who dig at another obstacle beside it.
struct SplashDamage {
    GridVector Source;  // the cell at which these workers dig
    double DPS = 0;
};

// An obstacle of the level. While workers dig at it, its health falls evenly until it breaks. The moment at which it
// will break is calculated anew whenever their damage changes; nothing is summed up frame by frame.
class ObstacleInstance : public LivingObject {
public:
    ObstacleInstance(const ObstacleGridObject& levelData, const LevelLayout& levelLayout, ObstacleFactory& factory,
                     ObstacleModel* model);  // `model` is null if the obstacle is not shown.
    ~ObstacleInstance() override { end(); }

    const ObstacleGridObject& ObstacleLevelData;
    const float ObstacleMultiplier;  // MaxHealth is the health for LevelIndex(), times this factor
    const double MaxHealth;
    ObstacleRewardTypes RewardType;   // the layout's reward, unless an ability has hidden another one in the obstacle
    std::string Name = "Blocker_01";  // for analytics
    bool CanBeDestroyed = true;       // if false, the obstacle stays even when its health is gone
    bool CanBeTargeted = true;
    bool AlwaysCritOnHit = false;
    int LevelIndex() const { return ObstacleLevelData.LevelIndex; }
    GridVector IdPos() const { return ObstacleLevelData.IdPos; }
    const std::vector<GridVector>& OccupyingGridPositions() const {
        return ObstacleLevelData.GetOccupyingGridPositions();
    }
    bool IsBasic() const { return RewardType == ObstacleRewardTypes::Random; }
    bool IsAStructure() const { return ObstacleLevelData.IsAStructure(); }
    bool HoldsTreatBox() const;  // If true, a button over the obstacle shows what is in the box.

    // Returns the obstacle's entry in the save, or null. An obstacle gets an entry when it is first damaged.
    const Saved<ObstacleData>& StateData() const { return _stateData; }
    void SetStateData(const Saved<ObstacleData>& data);
    double HealthLeft() const;
    bool HasNoHealthRemaining() const;
    bool IsBeingAttacked() const;
    // Returns the time until the obstacle breaks if the workers go on. Empty while nobody digs.
    std::optional<TimeSpan> TimeTillDestroy() const;
    // Returns the time until the obstacle breaks, or until nobody digs at it any more.
    TimeSpan TimeTillWorkEnds() const;
    bool IsTargetable() const;
    bool HasRemainingPremiumRewards() const { return !HasNoHealthRemaining() && !IsBasic(); }

    // These functions set and return the damage per second.

    void UpdateAppliedDPS(double directDPS, double bonusDPS, std::vector<SplashDamage> splash);
    void RefreshDPS();  // Calculates anew when the obstacle will break.
    double CurrentDirectDPSApplied() const { return _directDPS; }
    double CurrentBonusDPSApplied() const { return _bonusDPS; }
    double CurrentSplashDPSApplied() const;
    double CurrentTotalDPSApplied() const;
    const std::vector<SplashDamage>& SplashDmgDPSDependencies() const { return _splash; }
    double DPSDamageMultiplier() const;
    int64_t GetTicksUntilNextGetCompletionTime(double dps) const;

    // These functions change the health.

    void Update(int64_t nowTicks);      // Takes off the health that was lost up to this moment.
    void SetHealthLeft(double health);  // At 0, the obstacle breaks with the next update.
    // Takes off health at once. Without `playTransition`, the obstacle does not tremble.
    void ForceApplyDamage(double damage, bool playTransition = true);

    // ObstacleFactory::BreakObstacle calls WorkComplete, and then DestroyModel.
    void WorkComplete(ObstacleRewardDropper* dropper);  // `dropper` is null where obstacles pay nothing.
    void DestroyModel(bool playTransition, bool isLoad);
    bool IsDestructible() const;  // Returns false if the obstacle covers a building or a gate.
    bool IsDestroyed() const { return _isDestroyed; }

    // These functions handle the view of the obstacle.

    ObstacleModel* Model() const { return _model.get(); }
    Vec3 ModelWorldPosition() const;
    void UpdateHealthUi();
    void PerformUiAction(ObstacleUiActionTypes action);
    void PreviewConsumedTime(std::optional<TimeSpan> consumed, bool start);
    void SetUILockedState(bool locked) { _isUILocked = locked; }  // A locked view shows no changes.
    void SetInteractable(bool interactable);
    void PressFloatingView();  // Presses the view over the building, gate or magic obstacle; see IActivatableModel.
    void OnHit();

    void AddFlag(const std::string& flag) { _flags.push_back(flag); }
    void RemoveFlag(const std::string& flag);
    bool HasFlag(std::string_view flag) const;

private:
    // Tells how long the pet's splash damage lasts. Only the pet does such damage.
    struct Splash {
        TimeSpan Length;       // the time until the pet's own target breaks, which ends the splash
        double Remaining = 1;  // the share of the damage that goes on after the splash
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
    std::vector<std::string> _flags;  // a flag that was added twice is listed twice
    bool _isDestroyed = false, _isUILocked = false;
};
