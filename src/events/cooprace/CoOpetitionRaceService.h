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

// A simulated opponent: its random start and end scores, and the curve between them.
struct CoOpetitionRacePlayerInstance {
    CoOpRacePlayerSaveData Drawn;
    CoOpetitionRacePlayer Curve;
    int PlayerScore = 0;  // the score from the most recent simulation

    int CalculatePlayerScore(float progress) const;
};

struct RankedRacer {
    bool IsPlayer = false;
    int Score = 0;
    int RosterIndex = -1;  // the index of a simulated opponent; -1 for the player
};

// Runs a level's race. The player scores by breaking obstacles; the scores of the simulated opponents grow over time.
// All points together earn group rewards, and the top places earn a chest. The rewards are paid once: after the race,
// or when the player moves on to the next level.
class CoOpetitionRaceService : public LivingObject, public ICoOpetitionRaceService {
public:
    CoOpetitionRaceService();
    ~CoOpetitionRaceService() override { end(); }

    bool IsActivationDisabled() const override;
    bool EventRunning() const override;
    bool RewardsClaimable() const;  // whether the race is over, but its rewards are unclaimed
    bool HasRewardAvailable() const override;
    void ClaimRaceRewards(Callback<> afterwards = {}) override;

    // These return null if the level has no race, or if races are disabled. RaceBalanceProfile also returns null if the
    // rewards had already been claimed when the level was loaded.
    const CoOpetitionRaceLevelSettings* RaceLevelSettings() const { return _settings; }
    const CoOpetitionRaceBalanceProfile* RaceBalanceProfile() const { return _profile; }

    DateTime StartEventDate() const { return _race ? _race->RaceStartedDate : DateTime(); }
    DateTime EndEventDate() const { return _endDate; }
    int RandomStartingMin() const { return _race ? _race->RandomStartingMin : 0; }
    float GetSecondsRemaining() const;  // negative after the end
    float GetSecondsPassed() const;

    // UpdateRaceSimulation recalculates the scores. The functions below it return the most recent results.
    void UpdateRaceSimulation();
    int PlayerPoints() const { return _race ? _race->PlayerRacePoints : 0; }
    int GroupPoints() const { return _race ? _race->GroupPoints : 0; }
    // Returns how many team points each of the player's points is worth.
    int TeamPointsPerPoint() const { return Rules().TeamPointsPerPoint; }
    float RaceProgression() const { return _progression; }
    const std::vector<RankedRacer>& CurrentRaceRankings() const { return _racers; }  // best first
    const CoOpetitionRaceGroupReward* NextGroupReward() const;  // null if all have been reached, or if there is no race

    int GetForceCurrentPlayerPosition() const;  // calculates the player's current rank, from 0

    void SetProfileIndex(int index);  // changes the balance profile, but keeps the opponents
    void DebugReLoadAllPlayers();

private:
    const CoOpetitionRaceGlobalSettings& Rules() const;
    bool IsUnclaimed() const { return _race && _profile && !_race->RewardsClaimed; }
    void InitCoOpetition();
    void SetUpRace();
    void DrawProfile();
    void LoadPlayerInstances();
    float CalculateRaceProgression() const;
    int MinuteAt(float progression) const;  // minutes since the race started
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
    int _nextMinute = 0;  // the first minute of the race that has not been simulated yet
};
