// After an absence of any kind, the player must have made the same progress as if the game had stayed open.
#include <gtest/gtest.h>

#include <algorithm>

#include "ads/api/AdsPanelIds.h"
#include "ads/api/VizeDozidMessages.h"
#include "ads/boosts/IncomeBoostsService.h"
#include "ads/vizedozid/VizeDozidService.h"
#include "app/level/absences.h"
#include "core/config/ActiveCampaign.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/CardSaveData.h"
#include "core/time/TimeService.h"
#include "events/lte/event_player.h"
#include "events/race_player.h"
#include "hud/api/HudMessages.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/GlobalActivationEvent.h"
#include "level/api/LevelPanelIds.h"
#include "level/api/MiningGameMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleInstance.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/workers/WorkerFactory.h"
#include "outside/billing/LocalBilling.h"
#include "shop/store_dialog.h"

using namespace TollmarkPanelIds;

namespace {
enum Help { Nobody, King, Boost, Pet };  // a helper or boost that is active for an hour or two
struct Found {
    double gold = 0;  // in seconds of normal income
    // what the player is told: the earnings, in seconds of normal income, and the time away, in seconds
    double shown = 0, away = 0;
    int dug = 0;
    double work = 0;  // damage dealt, as a multiple of one obstacle's health
};

// A level with automated buildings and four workers, the weakest of whom needs up to forty minutes per obstacle. The
// player has no Jackpot card, because its effect is random.
struct Quarry : Driver {
    Quarry(int level, Help help) : Driver({.level = level, .save = dropJackpots}) {
        backToLevel();
        publish(GlobalActivationEvent());
        auto& buildings = service<IncomeGeneratorFactory>();
        for (int i = 0; i < buildings.TotalIncomeGenerators(); ++i) {
            if (buildings[i].IsActivated()) buildings[i].Automate(true);
        }
        auto& workers = service<WorkerFactory>();
        std::vector<GridVector> places{{1, -1}, {2, -1}, {3, -1}, {4, -1}};  // the king assigns them to obstacles
        const auto& obstacles = service<ObstacleFactory>().RemainingObstaclesByList();
        sweet = (*std::ranges::find_if(obstacles, &ObstacleInstance::IsBasic))->MaxHealth;
        if (help != King) places = digToHeavySweets();
        int strength = 0;
        while (workers.GetWorkerDirectDPSAtLevel(strength) * 40 * 60 < sweet) ++strength;
        if (help == Pet) {
            borrowPet(places.back());
            places.pop_back();
        }
        for (const GridVector& place : places)
            workers.CreateNewWorkerInstance(strength++, RewardBoxTypes::None, place, -1, true);
        income = buildings.CurrentTotalIncomePerSecond();
        if (help == King) publish(GrantVizeDozidEvent{60});
        if (help == Boost) service<IncomeBoostsService>().AddBoost();
        wait(3);
        backToLevel();
        hear<GrantCurrencyEvent>([this](const auto& gold) {
            const bool isFound = gold.CollectionMethod == CollectionMethodTypes::FromGround;
            if (isFound && gold.Type == CurrencyTypes::Gold) pickedUp += gold.Amount;
        });
        hear<SetUICurrencyReserveEvent>([this](const auto& held) { found.shown += held.CurrencyAmount / income; });
        hear<SetOfflineEarningsPopupEvent>(
            [this](const auto& greeting) { found.away = greeting.OfflineDurationInSeconds; });
        hear<UIShowVizeDozidCatchupSequenceEvent>(
            [this](const auto& replay) { found.away = replay.TotalSecondsToSkip; });
    }
    Found after(void (*pass)(Driver& game, TimeSpan length), TimeSpan length) {
        const double gold = wallet(CurrencyTypes::Gold) - pickedUp;
        const size_t dug = service<ObstacleFactory>().DestroyedIds().size();
        const std::vector<Sweet> before = sweets();
        pass(*this, length);
        backToLevel();
        wait(1);
        found.gold = (wallet(CurrencyTypes::Gold) - pickedUp - gold) / income;
        found.dug = int(service<ObstacleFactory>().DestroyedIds().size() - dug);
        found.work = workOn(before) / sweet;
        return found;
    }

private:
    void borrowPet(GridVector place) {
        beginBoneCycle(*this);
        bringPet(*this);
        wait(3);
        backToLevel();
        drag(service<PetWumbleFactory>().MainPetWumbleData()->Pos, place);
        savedBoneRace(*this).Restart(service<TimeService>().Now(), TimeSpan::FromHours(1));
    }
    struct Sweet {
        GridVector cell;
        double health;
    };
    std::vector<Sweet> sweets() {
        std::vector<Sweet> all;
        for (const ObstacleInstance* each : service<ObstacleFactory>().RemainingObstaclesByList())
            all.push_back({each->IdPos(), each->HealthLeft()});
        return all;
    }
    // Adds up the damage per obstacle. The total health is so large that rounding would hide the damage to the first
    // obstacles.
    double workOn(const std::vector<Sweet>& before) {
        double work = 0;
        for (const Sweet& each : before) {
            const ObstacleInstance* left = service<ObstacleFactory>().TryGetAtPosition(each.cell);
            work += each.health - (left ? left->HealthLeft() : 0);
        }
        return work;
    }
    // Breaks the first obstacles, because they would last only seconds, and then their workers would fall asleep.
    // Returns up to four cells in front of obstacles that last longer. The column below each cell is free, and there
    // are no bells or buildings beside it, because those change who digs where.
    std::vector<GridVector> digToHeavySweets() {
        auto& obstacles = service<ObstacleFactory>();
        const auto isBasic = [&](GridVector cell) {
            const ObstacleInstance* obstacle = obstacles.TryGetAtPosition(cell);
            return !obstacle || obstacle->IsBasic();
        };
        for (const Sweet& each : sweets()) {
            if (isBasic(each.cell) && each.health < 5000) obstacles.DestroyObstacle(each.cell);
        }
        wait(1);
        std::vector<GridVector> places;
        for (const Sweet& each : sweets()) {
            const auto [x, z] = each.cell;
            bool isFit = places.size() < 4 && isBasic(each.cell) && isBasic({x - 1, z - 1}) && isBasic({x + 1, z - 1});
            for (int row = 0; row < z; ++row)
                isFit = isFit && service<IGridStateInfoProvider>().IsGridPositionEmpty({x, row});
            if (!isFit) continue;
            if (places.empty()) sweet = each.health;
            places.push_back({x, z - 1});
        }
        return places;
    }
    static void dropJackpots(AccountData& account) {
        std::erase_if(account.MainCampaignData->AllCardData->CardSaveDataList,
                      [](const auto& card) { return card->CardID == "JackpotCard"; });
    }
    double income = 0, sweet = 0;
    // gold picked up from the ground, which is not income; a worker may collect some if backToLevel() happens to tap it
    double pickedUp = 0;
    Found found;
};

void expectAsWatched(int level, Help help, TimeSpan length) {
    const Found watched = Quarry(level, help).after(watch, length);
    for (const Absence& absence : Absences) {
        SCOPED_TRACE(format("quarry {}, {}, {} h, help {}", level, absence.name, length.TotalHours(), int(help)));
        const Found found = Quarry(level, help).after(absence.pass, length);
        EXPECT_NEAR(found.gold, watched.gold, 30);
        EXPECT_NEAR(found.dug, watched.dug, help == King);  // may be off by one with the king, whose workers also walk
        const double wayBack = 3 / length.TotalSeconds();   // the workers continue to dig while the level loads
        EXPECT_NEAR(found.work, watched.work, watched.work * (help == King ? 0.1 : 0.005 + wayBack));
        EXPECT_NEAR(found.shown, watched.gold, 30);
        EXPECT_NEAR(found.away, length.TotalSeconds(), 10);
    }
}
}  // namespace

TEST(AnAbsence, OfANightComesToTheSameAsWatching) {
    for (const Help help : {Nobody, King, Pet}) expectAsWatched(10, help, TimeSpan::FromHours(4));
}

TEST(LongAbsence, ComesToTheSameAsWatching) {
    for (const int level : {2, 10, 15, 30}) {
        for (const Help help : {Nobody, King, Boost, Pet}) {
            if (help == Pet && level == 2) continue;  // not available yet
            for (const double hours : {0.25, 61.0 / 60, 12.0, 720.0})
                expectAsWatched(level, help, TimeSpan::FromHours(hours));
        }
    }
}

// The player paid for the king (Vize Dozid), but the game was killed before the purchase was saved. He only arrives at
// the next start, so he must not have worked during the absence.
TEST(AnAbsence, IsNotFilledWithTheWorkOfAKingWhoComesOnlyThen) {
    Driver game({.level = 10});
    game.backToLevel();
    const auto& replays = game.record<UIShowVizeDozidCatchupSequenceEvent>();
    game.tap(HUD, "VizeDozid");
    game.tap(POPUP_VIZEDOZID, "Buy");
    pressOnDialog(game, LocalBilling::Pay);
    game.kill();
    game.start(TimeSpan::FromHours(4));
    game.backToLevel();
    game.wait(1);
    const auto& king = game.service<VizeDozidService>();
    EXPECT_TRUE(king.VizeDozidActive());
    EXPECT_GT(king.GetRemainingTime(), 3500);
    EXPECT_TRUE(replays.empty());
}

// The player returns to the main campaign, which must have earned gold for the whole absence.
TEST(LongAbsence, InAnEventThatEndsMeanwhileEarnsAtHome) {
    const auto comeHome = [](const char* name, void (*pass)(Driver& game, TimeSpan length)) {
        SCOPED_TRACE(name);
        Driver game(eventPlayer());
        game.backToLevel();
        const double gold = game.wallet(CurrencyTypes::Gold);
        const double income = game.service<IncomeGeneratorFactory>().CurrentTotalIncomePerSecond();
        const DateTime left = game.now();
        enterEvent(game);
        pass(game, TimeSpan::FromHours(100));
        game.backToLevel();
        game.wait(2);
        game.backToLevel();
        EXPECT_FALSE(game.service<ActiveCampaign>().IsEvent());
        EXPECT_NEAR((game.wallet(CurrencyTypes::Gold) - gold) / income, (game.now() - left).TotalSeconds(), 60);
    };
    comeHome("watched", watch);
    for (const Absence& absence : Absences) comeHome(absence.name, absence.pass);
}
