#pragma once
#include "core/application/InjectFromLevel.h"
#include "core/save/data/RaceSaveData.h"
#include "engine/base/scope.h"
#include "events/api/ICoOpetitionRaceService.h"
#include "events/cooprace/CoOpetitionRaceSettings.h"
#include "rewards/api/RewardResults.h"

class CampaignProgress;
class ConfigService;
class IRewardGrantingService;
class ITimeService;
class ObstacleController;
class TimedOfferHelper;
struct ObstacleDestroyedEvent;

// A computed player: the scores that were drawn for its start and end, and the curve between them.
struct CoOpetitionRacePlayerInstance {
    CoOpRacePlayerSaveData Drawn;
    CoOpetitionRacePlayer Curve;
    int PlayerScore = 0;  // the score in the last simulation

    int CalculatePlayerScore(float progress) const;
};

struct RankedRacer {
    bool IsPlayer = false;
    int Score = 0;
    int RosterIndex = -1;  // the index of a computed player; -1 for the player
};

// The race of one level. The player scores by breaking obstacles, and the computed players score by the clock. All
// points together earn group rewards, and the first places earn a chest. The race pays once: after its end, or when the
// player leaves the level.
class CoOpetitionRaceService : public LivingObject, public ICoOpetitionRaceService {
public:
    CoOpetitionRaceService();
    ~CoOpetitionRaceService() override { end(); }

    bool IsActivationDisabled() const override;
    bool EventRunning() const override;
    bool RewardsClaimable() const;  // whether the race has ended and has not paid yet
    bool HasRewardAvailable() const override;
    void ClaimRaceRewards(Callback<> afterwards = {}) override;

    // These return null in a level without a race.
    const CoOpetitionRaceLevelSettings* RaceLevelSettings() const { return _settings; }
    const CoOpetitionRaceBalanceProfile* RaceBalanceProfile() const { return _profile; }

    DateTime StartEventDate() const { return _race ? _race->RaceStartedDate : DateTime(); }
    DateTime EndEventDate() const { return _endDate; }
    int RandomStartingMin() const { return _race ? _race->RandomStartingMin : 0; }
    float GetSecondsRemaining() const;  // negative after the end
    float GetSecondsPassed() const;

    // UpdateRaceSimulation works out the scores. The functions below it return the latest results.
    void UpdateRaceSimulation();
    int PlayerPoints() const { return _race ? _race->PlayerRacePoints : 0; }
    int GroupPoints() const { return _race ? _race->GroupPoints : 0; }
    // Returns how many team points each of the player's points brings.
    int TeamPointsPerPoint() const { return Rules().TeamPointsPerPoint; }
    float RaceProgression() const { return _progression; }
    const std::vector<RankedRacer>& CurrentRaceRankings() const { return _racers; }  // the best first
    const CoOpetitionRaceGroupReward* NextGroupReward() const;                       // null when all are reached

    int GetForceCurrentPlayerPosition() const;  // the player's place at this moment, counted from 0

    void SetProfileIndex(int index);  // changes the balance profile, but not the computed players
    void DebugReLoadAllPlayers();

private:
    const CoOpetitionRaceGlobalSettings& Rules() const;
    bool IsUnclaimed() const { return _race && _profile && !_race->RewardsClaimed; }
    void InitCoOpetition();
    void SetUpRace();
    void DrawProfile();
    void LoadPlayerInstances();
    float CalculateRaceProgression() const;
    int MinuteAt(float progression) const;  // the minute of the race
    int ScoreAt(float progression, const CoOpetitionRacePlayerInstance& other) const;
    void SimulateOthers();
    int PlayerPosition() const;
    void OnObstacleDestroyed(const ObstacleDestroyedEvent& broken);
    void ScheduleSimulation();
    void OnTimerUpdated();

    void ClaimGroupRewards(RewardResultsList& results);
    void ClaimLeaderboardReward(RewardResultsList& results);
    std::shared_ptr<RewardResults> Grant(const Reward& reward, RewardResultsList& results);
    void ReportClaim(std::string_view kind, Json rewards) const;

    Inject<ConfigService> _configService;
    Inject<CampaignProgress> _campaignProgress;
    Inject<ITimeService> _timeService;
    Inject<TimedOfferHelper> _timedOfferHelper;
    InjectFromLevel<IRewardGrantingService> _rewardGranting;
    InjectFromLevel<ObstacleController> _obstacles;

    Saved<CoOpRaceSaveData> _race;
    const CoOpetitionRaceLevelSettings* _settings = nullptr;
    const CoOpetitionRaceBalanceProfile* _profile = nullptr;  // null until the race is set up or resumed
    std::vector<CoOpetitionRacePlayerInstance> _players;
    std::vector<RankedRacer> _racers;
    DateTime _endDate, _nextSimulation;
    float _progression = 0;
    int _nextMinute = 0;  // the first minute of the race that is not simulated yet
};
