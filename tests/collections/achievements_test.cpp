#include <gtest/gtest.h>

#include <optional>

#include "collections/achievements/AchievementBanner.h"
#include "collections/achievements/GooglePlayLevelUpService.h"
#include "collections/api/PetOutfitMessages.h"
#include "collections/outfits/PetOutfitSettings.h"
#include "core/config/CampaignSettings.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/CardSaveData.h"
#include "core/save/data/MetaWumbleSaveData.h"
#include "core/save/data/PetOutfitSaveData.h"
#include "debug/tester.h"
#include "engine/canvas/label.h"
#include "events/lte/event_player.h"
#include "level/api/DareDiriMessages.h"
#include "level/api/LevelLayoutSet.h"
#include "level/api/ObstacleMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/obstacles/ObstacleFactory.h"
#include "localisation/LocManager.h"
#include "outside/SimulatedFaults.h"
#include "outside/games/LocalGamesPlatform.h"
#include "outside/sign_in.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/StatMessages.h"
#include "shop/store_dialog.h"

namespace achievements {
GamesAccountProgress& onThePlatform(Driver& game) { return *game.service<LocalGamesPlatform>().Account(); }

// Returns the titles that the achievement banner shows during the next `seconds`.
std::string banners(Driver& game, double seconds) {
    std::string titles, last;
    for (const double end = game.time() + seconds; game.time() < end; game.frame()) {
        const AchievementBanner* banner = game.service<GooglePlayLevelUpService>().Banner();
        SceneObject* plate = banner ? banner->object().child("Safe/Plate") : nullptr;
        const std::string title = plate && plate->active() ? plate->child("Title")->get<Label>()->text() : "";
        if (title != last && !title.empty()) titles += title + ";";
        last = title;
    }
    return titles;
}

TEST(Achievements, UnlockOnceAndOutliveARestart) {
    Driver game({.level = 2});
    for (int i = 0; i < 20; ++i) publish(DareDiriExplodedOnTargetEvent());
    signIn(game);
    EXPECT_EQ(onThePlatform(game).Steps["dare_diris_5"], 0) << "what came before counts for nothing";
    for (int i = 0; i < 3; ++i) publish(DareDiriExplodedOnTargetEvent());

    game.restart();
    for (int i = 0; i < 2; ++i) publish(DareDiriExplodedOnTargetEvent());
    game.wait(1);
    game.picture("achievement");
    EXPECT_EQ(game.whatIsHeld(), "");
    const std::string shown = banners(game, 8);
    if (LocManager::CurrentLanguage() == LocLanguages::English) EXPECT_EQ(shown, "First Bite;Popping Candy;");

    game.kill();
    game.start();
    publish(DareDiriExplodedOnTargetEvent());
    EXPECT_EQ(banners(game, 1), "");
    EXPECT_EQ(onThePlatform(game).Steps["dare_diris_100"], 6);
    EXPECT_EQ(onThePlatform(game).Steps["levels_5"], 1);
    EXPECT_EQ(onThePlatform(game).Stats["progressUpdate"].Latest.write(), R"({"currentProgress":1})");
}

TEST(Achievements, EachMessageCountsForItsKindAndSendsItsStat) {
    Driver game;
    signIn(game);
    using enum AchievementKinds;
    const struct {
        void (*happen)(Driver&);
        std::optional<AchievementKinds> counted;
        const char* stats;
    } cases[] = {{[](Driver&) { publish(WorkerSpawnedEvent{.WorkerLevel = 2}); }, CreateDavuridu,
                  R"(wumble_created{"level":2,"from_merge":false})"},
                 {[](Driver&) { publish(WorkerSpawnedEvent{.Despawning = true}); }, std::nullopt,
                  R"(wumble_created{"level":0,"from_merge":false})"},
                 {[](Driver&) { publish(WorkerSpawnedEvent{.WorkerType = WorkerTypes::PetWumble}); }, std::nullopt,
                  R"(wumble_created{"level":0,"from_merge":false})"},
                 {[](Driver&) { publish(WorkersMergedEvent{.upgradedWorkerLevelIndex = 3}); }, MergeDavuridus,
                  R"(wumble_created{"level":3,"from_merge":true}wumble_merged{"wumble_level":3})"},
                 {[](Driver& game) {
                      auto& obstacles = game.service<ObstacleFactory>();
                      ObstacleInstance& first = *obstacles.RemainingObstaclesByList().front();
                      const_cast<double&>(first.MaxHealth) = 3e9;
                      obstacles.BreakObstacle(first, false);
                      publish(ObstacleDestroyedEvent{.instance = &first.ObstacleLevelData, .IsLoad = true});
                  },
                  DestroyObstacles, R"(obstacle_destroyed{"total_damage":2147483647,"obstacle_level":0})"},
                 {[](Driver&) {
                      publish(GrantChestEvent{{.ChestType = ChestTypes::Bronze,
                                               .CollectionMethod = ChestCollectionMethodTypes::FromGround}});
                  },
                  std::nullopt, R"(ground_chest_collected{"chest_type_index":4})"}};
    for (const auto& each : cases) {
        onThePlatform(game) = {};
        each.happen(game);
        for (const LevelUpAchievement& achievement : game.service<GooglePlayLevelUpService>().Settings().achievements) {
            if (achievement.kind > UseDareDiris) continue;  // calculated from the save
            EXPECT_EQ(onThePlatform(game).Steps[achievement.achievementID], achievement.kind == each.counted)
                << achievement.achievementID;
        }
        std::string stats;
        for (const auto& [name, stat] : onThePlatform(game).Stats) stats += name + stat.Latest.write();
        EXPECT_EQ(stats, each.stats);
    }
}

TEST(Achievements, CollectionsAreCountedInTheSave) {
    Driver game({.level = 12});
    signIn(game);
    CampaignData& campaign = *game.account().MainCampaignData;
    campaign.AllMetaWumbleSaveData->SaveDataList.clear();
    for (const auto& [level, copies] : {std::pair{0, 2}, {0, 0}, {3, 0}})
        campaign.AllMetaWumbleSaveData->SaveDataList.emplace_back(MetaWumbleSaveData{.Level = level, .Amount = copies});
    int cards = 0, outfits = 0;
    for (const auto& card : campaign.AllCardData->CardSaveDataList) {
        card->CardAmount = cards < 2;
        card->CardLevel = cards++ == 2 ? 4 : 1;
    }
    for (const auto& group : game.account().PetOutfitSaveData->UnlockedOutfits) outfits += int(group->Outfits.size());
    publish(CardStatesUpdatedEvent());
    publish(PetOutfitsUpdatedEvent());
    auto& steps = onThePlatform(game).Steps;
    EXPECT_EQ(steps["cards_20"], 3);
    EXPECT_EQ(steps["wumbles_1"], 1);
    EXPECT_EQ(steps["wumbles_6"], 2);
    EXPECT_EQ(steps["outfits_5"], std::min(outfits, 5));
    EXPECT_GT(outfits, 0);
    game.kill();
}

TEST(Achievements, TheLevelOfAnEventIsNoProgress) {
    Driver game(eventPlayer());
    signIn(game);
    enterEvent(game);
    game.backToLevel();
    EXPECT_FALSE(onThePlatform(game).Stats.contains("progressUpdate"));
    leaveEvent(game);
    EXPECT_EQ(onThePlatform(game).Stats["progressUpdate"].Latest.write(), R"({"currentProgress":5})");
}

TEST(Achievements, APlatformThatThrowsBreaksNothingOff) {
    Driver game;
    signIn(game);
    game.service<SimulatedFaults>().Of["ReportProgress"] = SimulatedFaults::Throws;
    game.expectError("ReportProgress broke off");
    publish(WorkersMergedEvent());
    EXPECT_EQ(onThePlatform(game).Stats["wumble_merged"].Count, 1);
}

TEST(Achievements, TestersSetAndFetchThem) {
    Tester game;
    signIn(game);
    const size_t count = game.service<GooglePlayLevelUpService>().Settings().achievements.size();
    for (size_t i = 0; i < count && game.read("Achievements", "SelectedAchievement") != "CompleteTowns 5"; ++i)
        game.step("Achievements", "SelectedAchievement");
    game.write("Achievements", "AchievementProgress", "3");
    game.write("Achievements", "AchievementProgress", "2");
    game.expectError("levels_5: Sweet Tooth - Quarries finished: 5 (3/5)");
    game.press("Achievements", "FetchAchievements");
    game.wait(0.2);
    EXPECT_EQ(game.read("Achievements", "AchievementProgress"), "3") << "the platform's progress never falls";
    game.press("Achievements", "OpenAchievementsUI");
    game.wait(0.3);
    game.picture("achievement_list");
    pressOnDialog(game, 0);
    pressOnDialog(game, 0);
}

TEST(AchievementContent, CanAllBeReachedAndShown) {
    Driver game;
    const CampaignSettings& campaign = *Asset<CampaignSettings>("settings/app/MainCampaign");
    size_t outfits = 0;
    for (const auto& group : Asset<PetOutfitSettings>("settings/collections/PetOutfits")->AllPetGroups)
        outfits += group->AllPetOutfits.size();
    const std::map<AchievementKinds, size_t> most = {
        {AchievementKinds::CompleteTowns, campaign.MainGameLevels->levels.size() - 1},
        {AchievementKinds::UniqueCards, campaign.CardSettings->AllCardsData.size()},
        {AchievementKinds::UnlockMetaWumbles, campaign.MetaWumbleSettings->AllMetaWumbles.size()},
        {AchievementKinds::UnlockVudOdudalets, outfits}};
    const auto& settings = game.service<GooglePlayLevelUpService>().Settings();
    for (const LevelUpAchievement& each : settings.achievements) {
        SCOPED_TRACE(each.ToString());
        if (most.contains(each.kind)) EXPECT_LE(size_t(each.stepCount), most.at(each.kind));
        std::string problem;
        EXPECT_NE(ContentFiles::find(settings.LookOf(each.kind).icon, ".svg", problem), "") << problem;
        for (const std::string& key : {each.title, settings.LookOf(each.kind).description})
            EXPECT_NE(LocManager::GetTextViaLocHashID({LocID(key), {"1"}}), "");
    }
}

}  // namespace achievements
