#include "events/cooprace/CoOpetitionRaceService.h"

#include <algorithm>

#include "analytics/api/ClaimAnalyticEvent.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveHolds.h"
#include "core/time/ITimeService.h"
#include "core/util/Random.h"
#include "engine/base/attempt.h"
#include "events/SimulatedScore.h"
#include "events/api/CoopRaceMessages.h"
#include "events/api/CoopRaceRewards.h"
#include "level/api/LevelLayoutSet.h"
#include "level/api/MiningGameMessages.h"
#include "level/api/ObstacleMessages.h"
#include "level/layout/LevelLayout.h"
#include "level/obstacles/ObstacleController.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/granting/IRewardGrantingService.h"
#include "rewards/granting/Reward.h"
#include "rewards/kinds/RewardKind.h"
#include "shop/offers/TimedOfferHelper.h"

static constexpr TimeSpan SimulationInterval = TimeSpan::FromMinutes(3);

int CoOpetitionRacePlayerInstance::CalculatePlayerScore(float progress) const {
    return Truncate<int>(CalculateScore_Single(Drawn.StartingValue, Drawn.EndValue, Curve.ExponentialGrowth,
                                               Curve.LinearGrowthPercentage / 100.0, Curve.VariancePercentage / 100.0,
                                               progress));
}

CoOpetitionRaceService::CoOpetitionRaceService() {
    on([this](const GetSaveDataEvent& sections) { _race = sections.GetSaveData<CoOpRaceSaveData>(); });
    on([this](const LevelStartedEvent&) { InitCoOpetition(); });
    on(&CoOpetitionRaceService::OnObstacleDestroyed);
}

const CoOpetitionRaceGlobalSettings& CoOpetitionRaceService::Rules() const {
    return _configService->GetGlobalConfig<CoOpetitionRaceGlobalSettings>();
}

bool CoOpetitionRaceService::IsActivationDisabled() const { return Rules().DisableEventActivation; }

bool CoOpetitionRaceService::EventRunning() const { return IsUnclaimed() && _timeService->Now() < _endDate; }

bool CoOpetitionRaceService::RewardsClaimable() const { return IsUnclaimed() && _timeService->Now() >= _endDate; }

bool CoOpetitionRaceService::HasRewardAvailable() const {
    if (!IsUnclaimed()) return false;
    return PlayerPosition() < std::ssize(_settings->LeaderboardRewards) ||
           std::ranges::any_of(
               _settings->GroupRewards, [this](const auto& goal) { return goal.PointsRequired <= GroupPoints(); });
}

float CoOpetitionRaceService::GetSecondsRemaining() const {
    return float((_endDate - _timeService->Now()).TotalSeconds());
}

float CoOpetitionRaceService::GetSecondsPassed() const {
    return float((std::min(_timeService->Now(), _endDate) - StartEventDate()).TotalSeconds());
}

const CoOpetitionRaceGroupReward* CoOpetitionRaceService::NextGroupReward() const {
    if (!_settings) return nullptr;
    for (const CoOpetitionRaceGroupReward& goal : _settings->GroupRewards) {
        if (goal.PointsRequired > GroupPoints()) return &goal;
    }
    return nullptr;
}

void CoOpetitionRaceService::InitCoOpetition() {
    if (_profile || !_race || IsActivationDisabled()) return;
    const LevelLayout* level =
        _configService->NeedDynamicConfig<LevelLayoutSet>().GetLevel(_campaignProgress->CurrentMainLevelId());
    _settings = level ? level->CoOpetitionRaceSettings.get() : nullptr;
    if (!_settings || _settings->BalanceProfiles.empty() || _race->RewardsClaimed) return;

    if (!_race->RaceSetup) SetUpRace();
    if (size_t(_race->RaceProfileIndex) >= _settings->BalanceProfiles.size()) DrawProfile();
    SetProfileIndex(_race->RaceProfileIndex);
    _endDate = _race->RaceStartedDate + TimeSpan::FromHours(_settings->RaceDurationInHours);
    ScheduleSimulation();
    LoadPlayerInstances();
    UpdateRaceSimulation();
    _timeService->AddBatchTick(callback(&CoOpetitionRaceService::OnTimerUpdated));
}

void CoOpetitionRaceService::SetUpRace() {
    _race->RaceSetup = true;
    _race->RandomStartingMin = GameRandom->NextInt(Rules().LongestHeadStartInMins);
    _race->RaceStartedDate = _timeService->Now() - TimeSpan::FromMinutes(_race->RandomStartingMin);
    _timedOfferHelper->ResetTimedOffers(_settings->TimedOffers);
    DrawProfile();
}

void CoOpetitionRaceService::DrawProfile() {
    SetProfileIndex(GameRandom->NextInt(int(_settings->BalanceProfiles.size())));
    publish(SaveGameEvent{.Source = "Starting Coop Race"});
}

void CoOpetitionRaceService::SetProfileIndex(int index) {
    _profile = &*_settings->BalanceProfiles.at(index);
    _race->RaceProfileIndex = index;
}

void CoOpetitionRaceService::LoadPlayerInstances() {
    const auto draw = [](RaceScoreRange range) {
        return range.y > range.x ? GameRandom->Range(range.x, range.y) : range.x;
    };
    Records<CoOpRacePlayerSaveData>& saved = _race->AllRacePlayers;
    const size_t known = saved.size();
    _players.clear();
    _nextMinute = 0;
    for (const CoOpetitionRacePlayer& curve : _profile->AllCoopPlayers) {
        if (saved.size() == _players.size()) {
            Record<CoOpRacePlayerSaveData> drawn;
            drawn->StartingValue = draw(curve.StartValue);
            drawn->EndValue = draw(curve.EndValue);
            saved.push_back(std::move(drawn));
        }
        _players.push_back({*saved[_players.size()], curve});
    }
    if (saved.size() > known) publish(SaveGameEvent{.Source = "Loading Coop Race Players"});
}

void CoOpetitionRaceService::DebugReLoadAllPlayers() {
    if (!_profile) return;
    _race->AllRacePlayers.clear();
    _race->GroupPoints = 0;
    LoadPlayerInstances();
}

// Returns the elapsed fraction of the race. Returns 0 if the clock was set back to before the start.
float CoOpetitionRaceService::CalculateRaceProgression() const {
    const int64_t length = (_endDate - StartEventDate()).Ticks;
    if (length <= 0) return 1;
    return float(std::clamp<int64_t>((_timeService->Now() - StartEventDate()).Ticks, 0, length)) / float(length);
}

// Returns the opponent's highest score in any minute so far. The score curves fluctuate, but nobody should lose points.
// After a restart, all minutes are simulated again, which gives the same scores.
int CoOpetitionRaceService::ScoreAt(float progression, const CoOpetitionRacePlayerInstance& other) const {
    int score = other.PlayerScore;
    for (int minute = _nextMinute; minute <= MinuteAt(progression); ++minute)
        score = std::max(score, other.CalculatePlayerScore(float(minute) / float(MinuteAt(1))));
    return score;
}

int CoOpetitionRaceService::MinuteAt(float progression) const {
    return int(progression * float(_settings->RaceDurationInHours * 60));
}

void CoOpetitionRaceService::SimulateOthers() {
    for (auto& other : _players) other.PlayerScore = ScoreAt(_progression, other);
    _nextMinute = std::max(_nextMinute, MinuteAt(_progression) + 1);
}

void CoOpetitionRaceService::UpdateRaceSimulation() {
    if (!_profile) return;
    _progression = CalculateRaceProgression();
    SimulateOthers();
    _racers.assign(1, {.IsPlayer = true, .Score = PlayerPoints()});
    double group = double(PlayerPoints()) * TeamPointsPerPoint();
    for (int i = 0; i < std::ssize(_players); ++i) {
        const int score = _players[i].PlayerScore;
        _racers.push_back({.Score = score, .RosterIndex = i});
        group += std::max(score, 0);
    }
    // The group's points never decrease, so that its goals stay reached.
    _race->GroupPoints = std::max(_race->GroupPoints, Truncate<int>(group));
    std::ranges::sort(_racers, [](const RankedRacer& a, const RankedRacer& b) {
        return a.Score != b.Score ? a.Score > b.Score : a.RosterIndex < b.RosterIndex;  // the player wins a tie
    });
    publish(CoopRaceSimulationUpdatedEvent());
}

int CoOpetitionRaceService::PlayerPosition() const {
    return int(std::ranges::find(_racers, true, &RankedRacer::IsPlayer) - _racers.begin());
}

int CoOpetitionRaceService::GetForceCurrentPlayerPosition() const {
    const float now = CalculateRaceProgression();
    return int(
        std::ranges::count_if(_players, [&](const auto& other) { return ScoreAt(now, other) > PlayerPoints(); }));
}

void CoOpetitionRaceService::OnObstacleDestroyed(const ObstacleDestroyedEvent& broken) {
    // Obstacles that broke before the race ended also count if the player returns later.
    if (!IsUnclaimed() || _obstacles->TimeOfWork() >= _endDate) return;
    const bool isStructure = broken.occupyingPositions.size() >= 2;
    const int points = isStructure ? Rules().PointsOfStructure : Rules().PointsOfObstacle;
    const Vec3 place = broken.idPos.ToVec3XZ();
    const std::string text = format("+{} <sprite name=jubble>", points);
    if (isStructure)
        publish(CoopRaceStructureDestroyedEvent{.Position = place, .Message = text, .amount = points});
    else
        publish(CoopRaceObstacleDestroyedEvent{.Position = place, .Message = text, .amount = points});
    _race->PlayerRacePoints += points;
    UpdateRaceSimulation();
    publish(SaveGameEvent{.EndOfFrame = true});  // after an absence, many obstacles may break in one frame
}

// Schedules the next simulation no later than the end of the race, so that the final standings are ready as soon as
// they can be claimed.
void CoOpetitionRaceService::ScheduleSimulation() {
    _nextSimulation = _timeService->Now() + SimulationInterval;
    if (EventRunning()) _nextSimulation = std::min(_nextSimulation, _endDate);
}

void CoOpetitionRaceService::OnTimerUpdated() {
    if (_nextSimulation < _timeService->Now()) {
        ScheduleSimulation();
        UpdateRaceSimulation();
        publish(CoopRaceSimulatedTimerUpdatedEvent());
    }
    if (EventRunning())
        _timedOfferHelper->CheckToTriggerTimedOffers(_settings->TimedOffers, GetSecondsRemaining(),
                                                     _race->TimedOffersTiggered);
}

void CoOpetitionRaceService::ClaimRaceRewards(Callback<> afterwards) {
    if (!IsUnclaimed()) return afterwards();
    UIShowMultiRewardPopupEvent screen{.OnFinished = afterwards, .LaysChestsOut = bool(afterwards)};
    {
        const SaveTransaction save("GrantAllLTERewards");
        UpdateRaceSimulation();
        // A reward that fails must neither hold back the others nor keep the final gate closed.
        ClaimGroupRewards(screen.AllResults);
        attempt([&] { ClaimLeaderboardReward(screen.AllResults); }, "CoOpetitionRaceService");
        _race->RewardsClaimed = true;
        publish(CoopRaceSimulationUpdatedEvent());
    }
    publish(screen);
}

void CoOpetitionRaceService::ClaimGroupRewards(RewardResultsList& results) {
    const auto group = MakeResults<CoopRaceGroupRewardResults>(std::make_shared<RewardCoopRaceGroup>());
    group->TotalPoints = GroupPoints();
    RewardResultsList paid;
    int number = 0;
    for (const CoOpetitionRaceGroupReward& goal : _settings->GroupRewards) {
        ++number;
        if (goal.PointsRequired > group->TotalPoints) continue;
        const auto pay = [&] { group->AllEarnedRewards.emplace_back(goal.PointsRequired, Grant(*goal.Reward, paid)); };
        if (!attempt(pay, "CoOpetitionRaceService")) continue;
        Json report = Json::object();
        report.set(format("r{}", number), goal.Reward->RewardHolder.RewardData->GetRewardAnalytics(
                                              _campaignProgress->CurrentRewardProgressionLevel()));
        report.set("req", "redeem");
        report.set("cost", std::to_string(goal.PointsRequired));
        report.set("costCur", "featureScr");
        ReportClaim("Coop_GroupRewards", std::move(report));
    }
    if (paid.empty()) return;
    results.push_back(group);
    for (const auto& each : paid) {
        const RewardedCopies copies = RewardKind::Of(*each->RewardGiven).CopiesIn(*each);
        const bool isToldByItsIcon = copies.Cards.empty() && copies.MetaWumbles.empty();
        (isToldByItsIcon ? group->All : results).push_back(each);
    }
}

void CoOpetitionRaceService::ClaimLeaderboardReward(RewardResultsList& results) {
    using enum LeaderboardBracketTypes;
    const int position = PlayerPosition();
    if (position >= std::ssize(_settings->LeaderboardRewards)) return;
    const auto place = MakeResults<CoopRaceLeaderBoardRewardResults>(std::make_shared<RewardCoopRaceLeaderBoard>());
    place->Placement = position == 0 ? First : position == 1 ? Second : position == 2 ? Third : CantClassify;
    results.push_back(place);
    place->LeaderboardReward = Grant(*_settings->LeaderboardRewards[position], results);
    Json report = Json::object();
    report.set("r1", place->LeaderboardReward->RewardGiven->GetRewardAnalytics(
                         _campaignProgress->CurrentRewardProgressionLevel()));
    report.set("req", "redeem");
    report.set("score", PlayerPoints());
    report.set("position", position);
    ReportClaim("Coop_LeaderboardRewards", std::move(report));
}

// Grants the reward and returns the first of its results.
std::shared_ptr<RewardResults> CoOpetitionRaceService::Grant(const Reward& reward, RewardResultsList& results) {
    const size_t first = results.size();
    _rewardGranting->GrantForScreen(reward.RewardHolder.RewardData, results,
                                    {.rewardReceivedFrom = RewardReceivedFrom::FromCoOpetitionRace},
                                    {.allowScaling = true});
    return results.at(first);
}

void CoOpetitionRaceService::ReportClaim(std::string_view kind, Json rewards) const {
    const std::string level = _campaignProgress->CurrentMainLevelId();
    Json race = Json::object();
    race.set("featureID", _settings->name());
    race.set("featureMap", level);
    race.set("featurePos", std::to_string(PlayerPosition()));
    race.set("featureStr", std::to_string(StartEventDate().ToUnixSeconds()));
    race.set("featureEnd", std::to_string(_endDate.ToUnixSeconds()));
    race.set("featureLps", format("{}", GetSecondsPassed()));
    race.set("featureRem", format("{}", GetSecondsRemaining()));
    race.set("featurePro", _profile->name());
    race.set("featureVer", std::to_string(_settings->RaceVersion));
    publish(
        ClaimAnalyticEvent{.TransactionMethod = TransactionMethodTypes::SINK,
                           .ClaimSource = format("{}|{}|{}|{}", kind, _settings->name(), level, _settings->RaceVersion),
                           .ClaimSourceParameters = std::move(race),
                           .Rewards = std::move(rewards)});
}
