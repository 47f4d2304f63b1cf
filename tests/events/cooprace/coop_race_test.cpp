#include <gtest/gtest.h>

#include <algorithm>
#include <map>

#include "analytics/api/ClaimAnalyticEvent.h"
#include "app/api/AppPanelIds.h"
#include "backend/remoteconfig/ScriptableObjectChangeTracker.h"
#include "core/unlocks/SystemUnlockingSettings.h"
#include "debug/tester.h"
#include "events/api/CoopRaceMessages.h"
#include "events/api/CoopRaceRewards.h"
#include "events/api/EventsPanelIds.h"
#include "events/race_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/LevelLayoutSet.h"
#include "level/api/LevelPanelIds.h"
#include "level/api/ObstacleMessages.h"
#include "level/layout/LevelLayout.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleInstance.h"
#include "level/workers/WorkerFactory.h"
#include "player/campaign.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/granting/Reward.h"
#include "rewards/ui/screen/reward_screen.h"
#include "shop/offers/offers.h"
#include "support/whole_saves.h"
#include "ui/widgets/FillBar.h"

using namespace TollmarkPanelIds;

namespace {
constexpr const char* RaceOfNine = "settings/events/cooprace/RaceOfLevel09";

void breakSmallObstacle(Driver& game) {
    auto& obstacles = game.service<ObstacleFactory>();
    const ObstacleInstance* nearest = nullptr;
    for (const ObstacleInstance* each : obstacles.RemainingObstaclesByList()) {
        if (each->OccupyingGridPositions().size() == 1 && (!nearest || each->IdPos().z < nearest->IdPos().z))
            nearest = each;
    }
    obstacles.DestroyObstacle(nearest->IdPos());
    game.wait(0.3);
}

// Returns a player in level 9, against racers whose scores stay constant. The team's goals are always 200 points apart,
// so that changes to the content do not affect the tests.
Player racerAgainst(std::vector<int> scores) {
    return {.level = 9, .prepare = [scores](Scope&) {
                Asset<CoOpetitionRaceLevelSettings> race(RaceOfNine);
                int goal = 0;
                for (auto& each : race->GroupRewards) each.PointsRequired = goal += 200;
                auto& profiles = race->BalanceProfiles;
                profiles.resize(1);
                profiles[0]->AllCoopPlayers.clear();
                for (const int score : scores)
                    profiles[0]->AllCoopPlayers.push_back({.EndValue = {score, score}, .ExponentialGrowth = 0});
            }};
}

std::vector<int> endValuesOf(Driver& game) {
    std::vector<int> values;
    for (const auto& other : savedCoopRace(game).AllRacePlayers) values.push_back(other->EndValue);
    return values;
}
}  // namespace

TEST(CoopRace, IsScoredResumedAndPaidOnceFromItsPopup) {
    Driver game({.level = 9});
    const auto& arrivals = game.record<CoopRaceObstacleFlyoutCollectedEvent>();
    const auto& claims = game.record<ClaimAnalyticEvent>();
    ASSERT_TRUE(coopRaceOf(game).EventRunning());
    const DateTime end = coopRaceOf(game).EndEventDate();
    EXPECT_NEAR((end - game.now()).TotalMinutes(), 48 * 60 - coopRaceOf(game).RandomStartingMin(), 0.5);
    const std::vector<int> others = endValuesOf(game);
    ASSERT_EQ(others.size(), 9u);

    breakSmallObstacle(game);
    game.picture("race_point");
    digToNextGate(game);
    game.wait(2);
    EXPECT_EQ(coopRaceOf(game).PlayerPoints(), 1 + 3 + 3);
    EXPECT_EQ(arrivals.size(), 7u);
    EXPECT_EQ(liveOffer(game, OfferTypes::LTEOffers), "");
    game.kill();
    game.start(end - game.now() - TimeSpan::FromMinutes(40));
    for (int start = 0; start < 2; ++start) {
        game.wait(1);
        EXPECT_EQ(endValuesOf(game), others);
        EXPECT_EQ(coopRaceOf(game).EndEventDate(), end);
        EXPECT_EQ(coopRaceOf(game).PlayerPoints(), 7);
        EXPECT_EQ(liveOffer(game, OfferTypes::LTEOffers), "TeamSnack");
        game.restart();
    }

    game.tap(HUD, "CoopRace");
    EXPECT_TRUE(game.sees(POPUP_COOP_RACE, "Next/Text"));
    game.backToLevel();
    setRacePoints(game, 200);
    skipToRaceEnd(game);
    breakSmallObstacle(game);
    EXPECT_EQ(coopRaceOf(game).PlayerPoints(), 200);
    EXPECT_EQ(game.text(HUD, "CoopRace/Unlocked/Chip"), "Collect");
    const double gems = game.wallet(CurrencyTypes::Gem), elixir = game.wallet(CurrencyTypes::Elixir);
    const auto& screens = game.record<UIShowMultiRewardPopupEvent>();
    game.tap(HUD, "CoopRace");
    const auto owned = [&] { return std::pair(savedCoopRace(game).RewardsClaimed, goodsOf(game)); };
    expectWholeSaves(game, owned, [&] { game.tap(POPUP_COOP_RACE, "Claim"); });
    ASSERT_EQ(screens.size(), 1u);
    EXPECT_EQ(screens[0].AllResults.size(), 1u + 2 + 1 + 1) << "the team with all that it won, its chests, the place";
    EXPECT_EQ(claims.back().ClaimSource, "Coop_LeaderboardRewards|RaceOfLevel09|Level09|1");
    EXPECT_EQ(claims.back().ClaimSourceParameters["featurePos"].asText(), "0");
    game.kill();
    game.start();
    EXPECT_GE(game.wallet(CurrencyTypes::Gem), gems + 15);
    EXPECT_GE(game.wallet(CurrencyTypes::Elixir), elixir + 100);
    EXPECT_FALSE(game.sees(HUD, "CoopRace"));
    game.wait(1);
    const size_t seen = screens.size();  // includes the reward screen that was interrupted by the kill and shown again
    EXPECT_EQ(screens.back().AllResults.size(), 5u + 1);
    coopRaceOf(game).ClaimRaceRewards();
    EXPECT_EQ(screens.size(), seen);
}

TEST(CoopRace, PaysItsStandingsAtTheLastGateAndShowsWhatWasPaid) {
    Player player{.level = 9, .prepare = [](Scope&) {
                      Asset<LevelLayout>("levels/main/Level10")->CoOpetitionRaceSettings = {};
                      RewardCurrencyWithStageScaling anything;
                      anything.CurrencyType = CurrencyTypes::Syrup;
                      anything.MaxRewardStageScaling.Base = 900;
                      Asset<Reward>("GameData/events/races/rewards/RaceElixirMedium")->RewardHolder =
                          RewardHolder(std::make_shared<RewardCurrencyWithStageScaling>(anything));
                  }};
    Driver game(player);
    openAllCheckpoints(game);
    openNextGate(game);
    setRacePoints(game, 150);
    const int bones = savedBoneRace(game).JubbleBonesCollected;
    const double syrup = game.wallet(CurrencyTypes::Syrup);
    game.tap(POPUP_UNCLAIMEDREWARDS, "Leave");
    game.waitFor(POPUP_MULTIREWARDS);
    EXPECT_EQ(game.text(POPUP_MULTIREWARDS, "RaceGroup/Rewards"),
              format("+{}", game.wallet(CurrencyTypes::Syrup) - syrup));
    EXPECT_FALSE(coopRaceOf(game).EventRunning());
    EXPECT_EQ(savedBoneRace(game).JubbleBonesCollected, bones) << "the gate waits for the screen";
    tapThroughRewards(game);
    game.waitUntil("the end of the level", [&] { return game.shows(SPLASH_SCREEN); });
    game.backToLevel();
    EXPECT_EQ(game.level(), 10);
    EXPECT_FALSE(game.sees(HUD, "CoopRace"));
}

TEST(CoopRace, OneThatHasEndedPaysWhatWasReachedAtTheLastGateAndTheNextHasTheOfferAgain) {
    Driver game(racerAgainst({200, 30}));
    openAllCheckpoints(game);
    game.restart(coopRaceOf(game).EndEventDate() - game.now() - TimeSpan::FromMinutes(30));
    game.waitUntil("the offer", [&] { return liveOffer(game, OfferTypes::LTEOffers) == "TeamSnack"; });
    setRacePoints(game, 40);
    skipToRaceEnd(game);
    const auto& screens = game.record<UIShowMultiRewardPopupEvent>();
    openNextGate(game);
    leaveThroughOpenedGate(game);
    EXPECT_TRUE(screens.at(0).LaysChestsOut) << "the gate waits";
    const RewardResultsList paid = screens.at(0).AllResults;
    ASSERT_EQ(paid.size(), 1u + 1 + 1) << "the team with two prizes, and a place";
    EXPECT_EQ(dynamic_cast<const CoopRaceGroupRewardResults&>(*paid.front()).AllEarnedRewards.size(), 2u);
    EXPECT_EQ(dynamic_cast<const ChestRewardResults&>(*paid.back()).ChestType, ChestTypes::Silver);

    openAllCheckpoints(game);
    openNextGate(game);
    leaveThroughOpenedGate(game);
    ASSERT_EQ(game.level(), 11);
    EXPECT_EQ(coopRaceOf(game).PlayerPoints(), 0);
    game.restart(coopRaceOf(game).EndEventDate() - game.now() - TimeSpan::FromMinutes(30));
    game.waitUntil("the offer", [&] { return liveOffer(game, OfferTypes::LTEOffers) == "TeamSnack"; });
}

TEST(CoopRace, OneOfWhosePrizesOperatorsHaveTakenAwayEndsAtTheLastGateAllTheSame) {
    for (const char* change : {R"({"cooprace/RaceOfLevel09": [{"Key": "GroupRewards", "NestedChanges": [
                                   {"Key": "1", "NestedChanges": [{"Key": "Reward", "Value": "null"}]}]}]})",
                               R"({"RaceTimeSkip": [{"Key": "RewardHolder", "Value": null}]})",
                               R"({"RaceChestGolden": [{"Key": "RewardHolder", "Value": null}]})"}) {
        SCOPED_TRACE(change);
        Driver game({.level = 9, .prepare = [change](Scope&) { ApplyChangesFromJson(change); }});
        game.expectError("chest");
        setRacePoints(game, 2000);
        openAllCheckpoints(game);
        openNextGate(game);
        leaveThroughOpenedGate(game);
        EXPECT_EQ(game.level(), 10);
    }
}

TEST(CoopRace, ARewardThatFailsNeitherKeepsTheLastGateClosedNorCostsTheOthers) {
    for (const char* failing : {"RaceTimeSkip", "RaceChestGolden"}) {  // of the team, and of the first place
        SCOPED_TRACE(failing);
        Driver game({.level = 9});
        Asset<Reward>(format("GameData/events/races/rewards/{}", failing))->RewardHolder =
            RewardHolder(std::make_shared<RewardCardWithStageScaling>());  // it cannot be granted
        game.expectError("RewardType CardRewardWithStageScaling has no results");
        const auto& claims = game.record<ClaimAnalyticEvent>();
        setRacePoints(game, 2000);
        openAllCheckpoints(game);
        openNextGate(game);
        leaveThroughOpenedGate(game);
        EXPECT_EQ(game.level(), 10);
        const auto isOfRace = [](const auto& claim) { return claim.ClaimSource.starts_with("Coop_"); };
        const size_t goals = Asset<CoOpetitionRaceLevelSettings>(RaceOfNine)->GroupRewards.size();
        EXPECT_EQ(std::ranges::count_if(claims, isOfRace), goals)
            << "all goals and the place, but for the one that fails";
    }
}

TEST(CoopRace, APointIsSavedInItsFrame) {
    Driver game({.level = 9});
    publish(ObstacleDestroyedEvent{.occupyingPositions = {{1, 1}}});
    game.frame();
    game.kill();
    game.start();
    EXPECT_EQ(coopRaceOf(game).PlayerPoints(), 1);
}

TEST(CoopRace, WhatIsDugBeforeItsEndCountsAlsoForThePlayerWhoComesBackLater) {
    Driver game({.level = 9});
    const auto& broken = game.record<ObstacleDestroyedEvent>();
    game.service<WorkerFactory>().CreateNewWorkerInstance(20, RewardBoxTypes::None, {3, 1}, -1, true);
    const auto digAndLeave = [&](TimeSpan away) {
        const WorkPosition place = game.service<ObstacleFactory>().GetAllAvailableWorkPositions().at(0);
        game.service<WorkerFactory>()[0].SetPositionAndTarget(place.WorkPos, place.ObstaclePos, false);
        game.wait(0.2);
        const size_t before = broken.size();
        game.restart(away);
        game.backToLevel();
        EXPECT_TRUE(std::any_of(broken.begin() + before, broken.end(), [](const auto& each) { return !each.IsLoad; }));
        return coopRaceOf(game).PlayerPoints();
    };
    const int points = digAndLeave(coopRaceOf(game).EndEventDate() - game.now() + TimeSpan::FromMinutes(1));
    EXPECT_GT(points, 0);
    EXPECT_EQ(digAndLeave(TimeSpan::FromHours(1)), points) << "it was over when this one broke";
}

TEST(CoopRace, StandingsAndWhatTheyEarn) {
    Driver game(racerAgainst({40, -5, 60, 40}));
    skipToRaceEnd(game);
    const struct {
        int points, position, group;
        bool pays;
        float bar;
    } cases[] = {{0, 3, 140, false, 0.068f * 140 / 200},
                 {12, 3, 200, true, 0.068f},
                 {40, 1, 340, true, 0.2108f},
                 {60, 0, 440, true, 0.313f},
                 {999, 0, 5135, true, 1}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.points);
        setRacePoints(game, each.points);
        const CoOpetitionRaceService& race = coopRaceOf(game);
        EXPECT_TRUE(race.CurrentRaceRankings().at(each.position).IsPlayer);
        EXPECT_EQ(race.GetForceCurrentPlayerPosition(), each.position);
        EXPECT_EQ(race.GroupPoints(), each.group);
        EXPECT_EQ(race.HasRewardAvailable(), each.pays);
        game.tap(HUD, "CoopRace");
        game.wait(1.5);
        EXPECT_EQ(game.sees(POPUP_COOP_RACE, "Claim"), each.pays);
        EXPECT_EQ(game.sees(POPUP_COOP_RACE, "Nothing"), !each.pays);
        EXPECT_FALSE(game.sees(POPUP_COOP_RACE, "Next/Text")) << "nobody can catch up any more";
        EXPECT_EQ(game.sees(POPUP_COOP_RACE, "Goal1/Tick"), each.pays);
        EXPECT_NEAR(game.find(POPUP_COOP_RACE, "Goals/Bar").get<FillBar>()->Amount(), each.bar, 0.001);
        game.backToLevel();
    }
    setRacePoints(game, 0);
    game.tap(HUD, "CoopRace");
    game.tap(POPUP_COOP_RACE, "Nothing/Continue");
    game.wait(1);
    EXPECT_FALSE(game.sees(HUD, "CoopRace"));
    EXPECT_EQ(liveOffer(game, OfferTypes::LTEOffers), "") << "its time passed while the player was away";
}

TEST(CoopRace, AGoalThatWasReachedExactlyIsPaidThoughTheOthersFallBack) {
    Driver game(racerAgainst({40, 60, 40}));
    setRacePoints(game, 12);
    ASSERT_EQ(coopRaceOf(game).GroupPoints(), coopRaceOf(game).RaceLevelSettings()->GroupRewards[0].PointsRequired);
    for (const auto& other : savedCoopRace(game).AllRacePlayers) other->EndValue = 30;
    game.restart(coopRaceOf(game).EndEventDate() - game.now() + TimeSpan::FromMinutes(1));
    game.backToLevel();
    const auto& screens = game.record<UIShowMultiRewardPopupEvent>();
    game.tap(HUD, "CoopRace");
    game.tap(POPUP_COOP_RACE, "Claim");
    const auto group = std::dynamic_pointer_cast<CoopRaceGroupRewardResults>(screens.at(0).AllResults.at(0));
    ASSERT_TRUE(group);
    EXPECT_EQ(group->AllEarnedRewards.size(), 1u);
}

TEST(CoopRace, TheOthersFollowTheirCurve) {
    const struct {
        int end;
        float progress;
        int score;
    } cases[] = {{1000, 0, 90}, {1000, 1, 900}, {1001, 1, 1001}, {1000, 0.5f, 412}};
    for (const auto& each : cases) {
        const CoOpetitionRacePlayerInstance other{
            {100, each.end}, {.ExponentialGrowth = 2, .LinearGrowthPercentage = 50, .VariancePercentage = 10}};
        EXPECT_EQ(other.CalculatePlayerScore(each.progress), each.score) << each.progress;
    }
}

TEST(CoopRace, ARestartChangesNoScoreOfTheOthers) {
    Driver game({.level = 9});
    game.restart(coopRaceOf(game).EndEventDate() - game.now() - TimeSpan::FromHours(1));
    game.backToLevel();
    while (coopRaceOf(game).EventRunning()) {
        game.pause(TimeSpan::FromMinutes(7));
        game.wait(1);
        const std::vector<RankedRacer> others = coopRaceOf(game).CurrentRaceRankings();
        // The player ties with each racer in turn, because a single point then decides the rank.
        for (const RankedRacer& rival : others) {
            setRacePoints(game, rival.Score);
            const int told = coopRaceOf(game).GetForceCurrentPlayerPosition();
            EXPECT_TRUE(coopRaceOf(game).CurrentRaceRankings().at(told).IsPlayer);
        }
    }
    const auto scores = [&] {
        std::map<int, int> all;
        for (const RankedRacer& each : coopRaceOf(game).CurrentRaceRankings()) all[each.RosterIndex] = each.Score;
        return all;
    };
    const std::map<int, int> before = scores();
    game.restart();
    EXPECT_EQ(scores(), before);
}

TEST(CoopRace, ItsTipComesAfterAnUpdateOnTheWayBackToTheLevel) {
    Driver game(racerAgainst({}));
    const auto& updates = game.record<CoopRaceSimulatedTimerUpdatedEvent>();
    const auto visit = [&](const char* button) {
        game.tap(HUD, button);
        game.wait(0.5);
        game.backToLevel();
        return game.find(HUD, "CoopRace/Tip").active();
    };
    setRacePoints(game, 20);
    EXPECT_FALSE(visit("BoneRace"));
    game.frameSeconds = 1;
    game.wait(190);
    game.frameSeconds = 0.05;
    EXPECT_EQ(updates.size(), 1u);
    EXPECT_FALSE(visit("CoopRace"));
    EXPECT_TRUE(visit("BoneRace"));
    EXPECT_EQ(game.text(HUD, "CoopRace/Tip/Text"), "Points to go: 100");
    game.picture("race_tip");
}

TEST(CoopRace, SwitchedOffItLeavesASavedRaceAlone) {
    bool isOff = false;
    Driver game(
        {.level = 9, .prepare = [&isOff](Scope&) {
             Asset<CoOpetitionRaceGlobalSettings>("settings/events/cooprace/GlobalCoopRace")->DisableEventActivation =
                 isOff;
         }});
    breakSmallObstacle(game);
    savedCoopRace(game).RaceProfileIndex = 7;  // as if this roster had been removed from the game
    for (const bool off : {true, false}) {
        isOff = off;
        game.restart();
        breakSmallObstacle(game);
        EXPECT_EQ(game.sees(HUD, "CoopRace"), !off);
        EXPECT_EQ(savedCoopRace(game).PlayerRacePoints, off ? 1 : 2);
        EXPECT_EQ(savedCoopRace(game).RaceProfileIndex < 3, !off);
    }
}

TEST(CoopRace, OneThatBeganWhileTheClockWasAheadBeginsNow) {
    Driver game({.level = 9});
    const TimeSpan length = coopRaceOf(game).EndEventDate() - coopRaceOf(game).StartEventDate();
    savedCoopRace(game).RaceStartedDate = game.now() + TimeSpan::FromDays(400);
    game.restart();
    EXPECT_NEAR((coopRaceOf(game).EndEventDate() - game.now()).TotalHours(), length.TotalHours(), 0.01);
}

TEST(CoopRaceContent, NoneComesBeforeItsUnlockAndEachFitsThePointsOfItsLevel) {
    const Game game;
    int number = 0, races = 0;
    for (const Asset<LevelLayout>& level : Asset<LevelLayoutSet>("levels/MainLevels")->levels) {
        SCOPED_TRACE(++number);
        const CoOpetitionRaceLevelSettings* race = level->CoOpetitionRaceSettings.get();
        if (!race) continue;
        ++races;
        const auto& unlocks = Asset<SystemUnlockingSettings>("settings/core/Unlocks")->AllSystemLevelUnlocks;
        for (const auto& unlock : unlocks) {
            if (unlock.SystemToUnlock == SystemUnlockingTypes::CoOpRace) EXPECT_GE(number, unlock.LevelToUnlock);
        }
        const int points = int(level->Obstacles.size() + 3 * (level->Gates.size() + level->IncomeGenerators.size()));
        const int worth =
            points *
            Asset<CoOpetitionRaceGlobalSettings>("settings/events/cooprace/GlobalCoopRace")->TeamPointsPerPoint;
        EXPECT_GE(race->RaceDurationInHours, 48) << "who only drops in could not take part";
        const double hoursInOneGo = targetMinutes(number) / 60;
        for (const auto& roster : race->BalanceProfiles) {
            double least = 0, most = 0;  // minimum and maximum of the other racers' total score
            double early = 0;            // their total score when a non-stop player finishes the level
            int best = 0;
            for (const CoOpetitionRacePlayer& other : roster->AllCoopPlayers) {
                least += other.EndValue.x * (1 - other.VariancePercentage / 100);
                early +=
                    CoOpetitionRacePlayerInstance{{other.StartValue.x, other.EndValue.x}, other}.CalculatePlayerScore(
                        float(hoursInOneGo / race->RaceDurationInHours));
                most += other.EndValue.y * (1 + other.VariancePercentage / 100);
                best = std::max(best, other.EndValue.x);
            }
            EXPECT_GT(points, best) << "nobody could win";
            EXPECT_GT(least, race->GroupRewards[0].PointsRequired) << "who only watches gets something";
            EXPECT_LT(most, race->GroupRewards[2].PointsRequired) << "but nothing great";
            EXPECT_GT(early + worth, race->GroupRewards.back().PointsRequired) << "who is quick gets all";
            EXPECT_GT(least + worth / 3., race->GroupRewards[2].PointsRequired) << "who digs a little gets more";
        }
    }
    EXPECT_GT(races, 0);
}

TEST(CoopRace, ItsPageChangesTheRosterAndPrints) {
    constexpr const char* page = "Jubble Chase Options";
    Tester game({.level = 9});
    const std::string first = game.read(page, "ActiveProfile");
    const std::vector<int> others = endValuesOf(game);
    for (int step = 1; step <= 3; ++step) {
        game.press(page, "NextProfileItem");
        EXPECT_EQ(game.read(page, "ActiveProfile") == first, step == 3);
        EXPECT_NE(endValuesOf(game), others);
    }
    game.write(page, "PlayerPoints", "500");
    EXPECT_TRUE(coopRaceOf(game).CurrentRaceRankings().front().IsPlayer);
    const std::string text = game.printed(page, "PrintCurrentRaceSettingsToConsole");
    EXPECT_NE(text.find("Position 3 Reward: \n- Chest:\n\t- Type: Bronze Chest\n\t- Tier: T3"), text.npos) << text;
    EXPECT_NE(game.printed(page, "PrintActiveProfileValuesToConsole").find("PLAYER-8 "), text.npos);
}
