// Events, seasons, races and blossoms must count until their last minute, wherever the player is at that time, and
// whenever they return.
#include <gtest/gtest.h>

#include <algorithm>

#include "ads/api/VizeDozidMessages.h"
#include "analytics/api/ClaimAnalyticEvent.h"
#include "app/level/absences.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/RaceSaveData.h"
#include "events/battlepass/pass_player.h"
#include "events/lte/event_player.h"
#include "events/race_player.h"
#include "level/derizurodorus/DerizurodoruService.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/workers/WorkerFactory.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/granting/ObstacleRewardSettings.h"

namespace {
constexpr std::string_view map = R"("Map": ["#EEEEE#", "#EEEEE#", "ooooooo", "o.o.o.o", "oooFooo", "o.o.o.o", "ooooooo",
    "o.o.o.o", "oFooooo", "o.o.o.o", "ooooooo"])";

std::string quarry(const char* plain, const char* special, std::string_view settings) {
    constexpr const char* sweet = R"("{}": {{"Obstacle": {{"ObstacleRewardType": "{}", "LevelIndex": 25}}}})";
    return format(R"({{"type": "LevelLayout", "MiniGameSettings": "minigames/boards/Board1", {}, {}, "Legend": {{{}, {},
        "#": {{"Barrier": {{}}}},
        "E": {{"Gate": {{"Size": {{"x": 5, "z": 2}}, "GateVariation": "EndOfLevel", "IsFinalGate": true}}}}}}}})",
                  settings, map, format(sweet, "o", plain), format(sweet, "F", special));
}

Player digger() {
    Player player{.level = 13, .date = carouselOpens + TimeSpan::FromHours(1), .content = pointsAtEachThreshold};
    player.prepare = [](Scope&) {  // removes the randomness from the trophies' value
        auto& trophies = Asset<ObstacleRewardSettings>("settings/rewards/ObstacleRewards")->_trophiesRewardSettings;
        trophies.BaseMinAmountToReceive = trophies.BaseMaxAmountToReceive;
    };
    player.content["levels/main/Level13.json"] =
        quarry("Random", "Random", R"("CoOpetitionRaceSettings": "settings/events/cooprace/RaceOfLevel13")");
    player.content["events/Carousel/Carousel1.json"] = quarry("Trophy", "Flag", R"("BonusScrollDistance": 2)");
    return player;
}

// Places workers between obstacles. Breaking one takes a worker more than seven minutes.
void bringCrew(Driver& game) {
    auto& workers = game.service<WorkerFactory>();
    const double sweet = game.service<ObstacleFactory>().TryGetAtPosition({0, 0})->MaxHealth;
    const auto damage = [&](int level) {
        return workers.GetTotalDirectDPSWithAllBonusesAdded(workers.GetWorkerDirectDPSAtLevel(level));
    };
    int level = 0;
    while (damage(level + 1) * 7 * 60 < sweet) ++level;  // each level is about twice as strong as the previous one
    for (const int z : {1, 3, 5, 7}) {
        for (const int x : {1, 3, 5}) workers.CreateNewWorkerInstance(level, RewardBoxTypes::None, {x, z}, -1, true);
    }
}

using Earned = std::map<std::string, double>;
using Shown = std::vector<UIShowMultiRewardPopupEvent>;
constexpr TimeSpan HalfASweet = TimeSpan::FromMinutes(8), Rest = TimeSpan::FromMinutes(30),
                   aMinuteLater = TimeSpan::FromMinutes(31), aNightLater = TimeSpan::FromHours(8),
                   aMonthLater = TimeSpan::FromDays(30);

// Ways to be away after returning from an event to the main campaign. The event's workers continue to dig.
constexpr Absence FromHome[] = {
    {"at home", [](Driver& game, TimeSpan) { leaveEvent(game), watch(game, aMinuteLater); }},
    {"closed at home", [](Driver& game, TimeSpan length) { leaveEvent(game), game.restart(length); }},
    {"minimised at home", [](Driver& game, TimeSpan length) { leaveEvent(game), game.pause(length); }},
};

// Being in an event counts as an absence from the main campaign.
constexpr Absence InAnEvent{"in an event", [](Driver& game, TimeSpan) {
                                enterEvent(game);
                                game.backToLevel();
                                watch(game, aMinuteLater);
                                game.backToLevel();
                                leaveEvent(game);
                            }};

void endEvent(Driver& game) {
    enterEvent(game);
    game.backToLevel();
    bringCrew(game);
    game.account().ActiveLTEData->EndDate = game.now() + Rest;
}

Earned wonInEvent(Driver& game, const Shown& shown) {
    for (int i = 0; i < 3; ++i) game.backToLevel(), game.wait(1);
    openEventTab(game);
    game.wait(10);
    size_t prizes = 0;
    for (const auto& screen : shown) prizes += screen.FlagCounterStart > 0 ? screen.AllResults.size() : 0;
    const LTEService& events = game.service<LTEService>();
    EXPECT_EQ(prizes, events.Flags()) << "each is seen once";
    return {{"flags", events.Flags()}, {"trophies", events.Trophies()}};
}

constexpr GridVector reached{2, 6}, wilted{4, 2};

struct Ending {
    const char* name;
    void (*begin)(Driver& game);  // starts the digging, with at most half an hour left
    Earned (*earned)(Driver& game, const Shown& shown);
};
const Ending endings[] = {
    {"event", endEvent, wonInEvent},
    {"season",
     [](Driver& game) {
         bringCrew(game);
         passOf(game).SaveData().BattlePassScheduleStartTimeStamp = 0;  // otherwise, the calendar would reset the end
         passOf(game).SaveData().BattlePassEndDateTimestamp = (game.now() + HalfASweet).Ticks();
     },
     [](Driver& game, const Shown&) { return Earned{{"points", game.wallet(CurrencyTypes::BattlePassPoints)}}; }},
    {"race",
     [](Driver& game) {
         bringCrew(game);
         DateTime& start = savedCoopRace(game).RaceStartedDate;
         start = start + (game.now() + Rest - coopRaceOf(game).EndEventDate());
         game.restart();
     },
     [](Driver& game, const Shown&) { return Earned{{"points", coopRaceOf(game).PlayerPoints()}}; }},
    {"blossom",
     [](Driver& game) {
         bringCrew(game);
         game.service<DerizurodoruService>().TrySpawnBlossom({reached, Rest, {}});
         game.service<DerizurodoruService>().TrySpawnBlossom({wilted, TimeSpan::FromMinutes(5), {}});
     },
     [](Driver& game, const Shown&) {
         const auto& blossoms = game.service<DerizurodoruService>();
         return Earned{{"reached", blossoms.IsClaimable(reached)}, {"wilted", blossoms.IsClaimable(wilted)}};
     }},
};

Earned play(const Ending& ending, void (*pass)(Driver& game, TimeSpan length), TimeSpan length) {
    Driver game(digger());
    game.backToLevel();
    const Shown& shown = game.record<UIShowMultiRewardPopupEvent>();
    ending.begin(game);
    game.wait(1);
    publish(SaveGameEvent{.ForceSave = true});
    game.wait(1);
    pass(game, length);
    game.wait(3);
    return ending.earned(game, shown);
}

void expectAsWatched(std::initializer_list<TimeSpan> lengths) {
    for (const Ending& ending : endings) {
        const Earned watched = play(ending, watch, aMinuteLater);
        std::vector<Absence> ways(std::begin(Absences), std::end(Absences));
        if (ending.begin == endEvent)
            ways.insert(ways.end(), std::begin(FromHome), std::end(FromHome));
        else
            ways.push_back(InAnEvent);
        for (const Absence& absence : ways) {
            for (const TimeSpan length : lengths) {
                for (const auto& [what, amount] : play(ending, absence.pass, length)) {
                    EXPECT_NEAR(amount, watched.at(what), watched.at(what) * 0.05)
                        << format("{} of the {}; {} for {} h", what, ending.name, absence.name, length.TotalHours());
                }
            }
        }
    }
}
}  // namespace

// Digging in a season's last hours must pay even if it is only counted after the season has ended. This happens if the
// player was in one campaign at the end, and the workers in the other.
TEST(AnEnding, OfASeasonStillPaysForWorkElsewhereThatIsCountedAfterIt) {
    for (const auto& [isPremium, isCrewInEvent] : {std::pair(false, false), {true, false}, {true, true}}) {
        SCOPED_TRACE(format("premium {}, crew in the event {}", isPremium, isCrewInEvent));
        Player player = digger();
        player.save = Player(PassPlayer{.isPremium = isPremium}).save;
        player.date = berryBegins - TimeSpan::FromHours(7);
        Driver game(player);
        const auto& claims = game.record<ClaimAnalyticEvent>();
        const auto paidTiers = [&](const char* kind) {
            return std::ranges::count_if(claims, [&](const ClaimAnalyticEvent& claim) {
                return claim.ClaimSource.starts_with(format("BattlePass|HoneyHarvest|{}|", kind));
            });
        };
        const auto answerAll = [&] {
            for (int i = 0; i < 4; ++i) game.backToLevel(), game.wait(2);
        };
        game.backToLevel();
        if (!isCrewInEvent) bringCrew(game);
        enterEvent(game);
        game.backToLevel();
        if (isCrewInEvent) bringCrew(game), leaveEvent(game);
        game.pause(TimeSpan::FromHours(8));
        answerAll();
        ASSERT_EQ(passOf(game).Theme().BattlePassThemeId, "BerryComet");
        const auto paidBefore = paidTiers("Free");

        isCrewInEvent ? enterEvent(game) : leaveEvent(game);
        answerAll();
        EXPECT_GT(paidTiers("Free"), paidBefore);
        EXPECT_EQ(paidTiers("Premium"), isPremium ? paidTiers("Free") : 0);
        EXPECT_LT(passOf(game).BattlePassCurrency(), 100) << "the next season has its own";
        EXPECT_EQ(passOf(game).SaveData().ClaimedRewardsStr, "") << "and so has its ladder";
    }
}

// If the king (Vize Dozid) is active, the game replays a night away in steps of several minutes. If the game stays open
// instead, his workers lose some time walking between obstacles, so the results may differ slightly.
TEST(AnEnding, OfASeasonPaysForAllWorkBeforeItAlsoInAReplay) {
    const Ending& season = *std::ranges::find(endings, std::string_view("season"), &Ending::name);
    const auto points = [&](void (*pass)(Driver& game, TimeSpan length), TimeSpan length) {
        Driver game(digger());
        game.backToLevel();
        publish(GrantVizeDozidEvent{60});
        season.begin(game);
        game.wait(1);
        pass(game, length);
        game.wait(3);
        return game.wallet(CurrencyTypes::BattlePassPoints);
    };
    const double watched = points(watch, aMinuteLater);
    EXPECT_NEAR(points(Absences[0].pass, aNightLater), watched, watched * 0.1);
}

TEST(AnEnding, IsTheSameForWhoComesBackTheNextMorning) { expectAsWatched({aNightLater}); }
TEST(LongEndings, AreTheSameForWhoComesBackAtOnceOrMuchLater) { expectAsWatched({aMinuteLater, aMonthLater}); }
