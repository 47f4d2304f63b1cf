// Tests the abilities Dragon's Breath, Haunt and Surprise, whose effects can last until the end of the level.
#include <gtest/gtest.h>

#include <algorithm>

#include "abilities/ability_quarry.h"
#include "abilities/api/AbilityMessages.h"
#include "abilities/api/IAbilityService.h"
#include "abilities/framework/ModelCache.h"
#include "abilities/kinds/Blizzard.h"
#include "abilities/kinds/Surprise.h"
#include "abilities/kinds/dragon/DragonsBreath.h"
#include "app/api/AppPanelIds.h"
#include "app/api/GameModeMessages.h"
#include "collections/api/MetaWumbleMessages.h"
#include "collections/wumbles/MetaWumbleService.h"
#include "collections/wumbles/PresenceWumbleModel.h"
#include "core/config/ConfigService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/PickupData.h"
#include "engine/world/model_view.h"
#include "level/api/LevelMessages.h"
#include "level/api/LevelObjectRequests.h"
#include "level/api/PickupMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/layout/LevelKit.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleModel.h"

namespace {
constexpr ElementId Ribbin = 1507, Flosk = 1509, Brulo = 1511;

template <class Record>
Record& recordOf(AbilityQuarry& game, ElementId holder, const char* ability) {
    auto& records = game.account().MainCampaignData->CurrentLevelState->AbilitySaveData->AbilitySaveData;
    return *records.at(GetAbilityInstanceId(holder, game.idOf(ability))).as<Record>();
}
std::vector<DragonsBreathTargetArea>& fires(AbilityQuarry& game) {
    return recordOf<DragonsBreathLevelData>(game, Brulo, "DragonsBreath").TargetAreas;
}
std::vector<SurpriseTarget>& presents(AbilityQuarry& game) {
    return recordOf<SurpriseLevelData>(game, Ribbin, "Surprise").TargetPositions;
}
GridVector haunted(AbilityQuarry& game) {
    return recordOf<HauntLevelData>(game, Flosk, "Haunt").IncomeGeneratorHaunted;
}

bool wears(AbilityQuarry& game, GridVector cell, std::string_view look) {
    return std::ranges::any_of(game.obstacle(cell).Model()->object().allBelow<DynamicMonoManager>(),
                               [&](const auto* each) { return each->object().name.find(look) != std::string::npos; });
}
SceneObject* modelOf(AbilityQuarry& game, ElementId wumble) {
    ModelCache& cache = game.service<ModelCache>();
    return cache.HasModelLoaded(wumble) ? &cache.LoadModel(wumble)->Visual->object() : nullptr;
}
float distanceOnGround(const SceneObject& model, Vec3 place) {
    return length(Vec2{model.position().x - place.x, model.position().z - place.z});
}
std::optional<TriggerResult> triggerFire(AbilityQuarry& game) {
    return game.service<IAbilityService>().TryTriggerAbility(typeid(DragonsBreathAbility), nullptr);
}
int presentsInTheLevel(AbilityQuarry& game) {
    return int(std::ranges::count_if(game.service<ObstacleFactory>().RemainingObstaclesByList(),
                                     [](const ObstacleInstance* each) { return !each->IsBasic(); }));
}

const KindRow dragonsBreathRow({.ability = "DragonsBreath",
                                .wumble = {"Brulo", 2},
                                .cause = [](AbilityQuarry& game) { game.openCheckpoint(); },
                                .check =
                                    [](AbilityQuarry& game) {
                                        ASSERT_EQ(fires(game).size(), 2u) << "the level has begun with one";
                                        EXPECT_EQ(fires(game)[1].BottomLeftPos.z, 10);
                                        EXPECT_TRUE(wears(game, {3, 10}, "Glaze"));
                                        ASSERT_TRUE(modelOf(game, Brulo));
                                        EXPECT_GT(modelOf(game, Brulo)->position().z, 9) << "above the further one";
                                    }});

const KindRow hauntRow({.ability = "Haunt",
                        .wumble = {"Flosk", 3},
                        .cause =
                            [](AbilityQuarry& game) {
                                game.automateBuilding();
                                game.addWorker({0, 0}, 2);
                                game.upgradeToMilestone();
                            },
                        .check =
                            [](AbilityQuarry& game) {
                                EXPECT_NEAR(game.damageAt(game.Weak), 14 * game.dpsAtLevel(2), 1e-3);
                                EXPECT_EQ(game.damagedObstacles(), 2) << "two and a half";
                                ASSERT_TRUE(modelOf(game, Flosk));
                                EXPECT_TRUE(modelOf(game, Flosk)->active());
                            }});

const KindRow surpriseRow({.ability = "Surprise",
                           .wumble = {"Ribbin", 10},
                           .cause = [](AbilityQuarry& game) { game.activateBuilding(); },
                           .check =
                               [](AbilityQuarry& game) {
                                   EXPECT_EQ(presentsInTheLevel(game), 3);
                                   for (const SurpriseTarget& present : presents(game)) {
                                       EXPECT_LT(present.IdPos.z, game.Checkpoint.z);
                                       EXPECT_EQ(game.obstacle(present.IdPos).RewardType, present.RewardType);
                                       EXPECT_TRUE(wears(game, present.IdPos, "Present"));
                                   }
                               }});
}  // namespace

TEST(DragonsBreath, TakesTheToughestPatchThatHasEnoughObstacles) {
    AbilityQuarry game({{"Brulo"}}, R"("#EEEEE#", "#EEEEE#", "....ooo", "....o..", "w......", "ww.....", "ww.....",
        ".......", "....... 24")");
    for (const GridVector cell : {GridVector{0, 2}, {1, 2}, {0, 3}, {1, 3}, {0, 4}})
        game.obstacle(cell).SetHealthLeft(1);
    const auto fire = std::dynamic_pointer_cast<DragonsBreathAbilityResult>(triggerFire(game).value().Result);
    EXPECT_EQ(fire->GetAbilityData().write(),
              R"({"BottomLeftPos":{"x":4,"z":5},"AreaSize":{"x":4,"z":4},"DamageMultiplier":0.25})");
    EXPECT_EQ(fire->WorldPosition, (Vec3{5, 0, 5.5f})) << "within the columns, and before the gate";
    game.dig({4, 6});
    EXPECT_TRUE(triggerFire(game));
    game.dig({5, 6});
    EXPECT_FALSE(triggerFire(game));
}

TEST(DragonsBreath, LeavesAloneWhatCannotBurn) {
    AbilityQuarry game({{"Brulo"}},
                       R"("#EEEEE#", "#EEEEE#", "oLL....", "oLL....", "ooo....", ".......", "....... 24")");
    ASSERT_EQ(fires(game).size(), 1u);
    game.restart();
    game.wait(1);
    game.obstacle({1, 3}).Model()->RefreshVisualModels();
    game.wait(1);
    EXPECT_TRUE(wears(game, {0, 3}, "Glaze"));
    EXPECT_FALSE(wears(game, {1, 3}, "Glaze"));
}

TEST(DragonsBreath, EachFireAddsToTheDiggersDamageUntilItsLastObstacleBreaks) {
    AbilityQuarry game({{"Brulo"}});
    ASSERT_EQ(fires(game).size(), 1u);
    const auto isTaken = [](GridVector cell) {
        return !askAll<RequestedPositionOfInterestEvent>(RequestPositionOfInterestEvent{cell}).empty();
    };
    EXPECT_TRUE(isTaken({5, 5}));
    EXPECT_FALSE(isTaken({6, 5}));
    game.addWorker({0, 0});
    game.wait(0.5);
    game.drag({0, 0}, {3, 2});
    ObstacleInstance& dug = game.obstacle({3, 3});
    game.waitUntil("the worker digs", [&] { return dug.IsBeingAttacked(); });
    EXPECT_NEAR(dug.CurrentBonusDPSApplied(), 0.25 * dug.CurrentDirectDPSApplied(), 1e-6);
    EXPECT_FALSE(game.obstacle({5, 5}).IsBeingAttacked());

    triggerFire(game)->Result->Resolve();
    game.wait(1);
    EXPECT_NEAR(dug.CurrentBonusDPSApplied(), 0.5 * dug.CurrentDirectDPSApplied(), 1e-6);
    const Vec3 before = modelOf(game, Brulo)->position();
    game.wait(3.3);
    EXPECT_NEAR(distanceOnGround(*modelOf(game, Brulo), before), 2, 0.1) << "half of its round";

    for (const GridVector cell : {GridVector{3, 3}, {4, 3}, {5, 3}, {3, 4}, {4, 4}, {5, 4}, {3, 5}, {4, 5}})
        game.dig(cell);
    EXPECT_EQ(fires(game).size(), 2u);
    game.dig({5, 5});
    EXPECT_TRUE(fires(game).empty());
    EXPECT_FALSE(modelOf(game, Brulo));
    game.wait(2);
    EXPECT_EQ(game.service<LevelKit>().object().allBelow<PresenceWumbleModel>(false).size(), 1u) << "it has landed";
}

TEST(DragonsBreath, AnUpgradeHelpsThoseWhoDigAlready) {
    AbilityQuarry game({{"Brulo"}});
    game.addWorker({0, 0});
    game.wait(0.5);
    game.drag({0, 0}, {3, 2});
    const ObstacleInstance& dug = game.obstacle({3, 3});
    game.waitUntil("the worker digs", [&] { return dug.IsBeingAttacked(); });
    const double before = dug.CurrentBonusDPSApplied();
    MetaWumbleInstance& brulo = *game.service<MetaWumbleService>().GetWumbleInstance(Brulo);
    brulo.AddMetaWumbles(brulo.GetNextUpgradeCostMetaWumble());
    game.grant(brulo.Data.CurrencyToUpgrade, brulo.GetNextUpgradeCostCurrency());
    publish(UpgradeMetaWumbleEvent{"", Brulo});
    EXPECT_GT(dug.CurrentBonusDPSApplied(), before);
}

TEST(Haunt, OnlyTheMilestonesOfItsBuildingCountAndNoWispIsWasted) {
    AbilityQuarry game({{"Flosk"}});
    IncomeGeneratorInstance* starter = game.service<IncomeGeneratorFactory>().StarterBuilding();
    EXPECT_EQ(haunted(game), starter->IdPos());
    game.automateBuilding();
    publish(IncomeGeneratorUpgradedEvent{.incomeGeneratorInstance = starter, .hasReachedMilestone = true});
    publish(IncomeGeneratorUpgradedEvent{.incomeGeneratorInstance = &game.building()});
    EXPECT_TRUE(game.triggered.empty());

    const double damage = 10 * game.dpsAtLevel(0);
    game.obstacle(game.Weak).SetHealthLeft(damage);
    game.obstacle({3, 3}).SetHealthLeft(3 * damage);
    for (int i = 0; i < 2; ++i)
        publish(IncomeGeneratorUpgradedEvent{.incomeGeneratorInstance = &game.building(), .hasReachedMilestone = true});
    game.waitUntil("the ghost is away to cast", [&] { return !modelOf(game, Flosk)->active(); });
    game.waitUntil("it is back", [&] { return modelOf(game, Flosk)->active(); });
    EXPECT_EQ(game.timesResolved("Haunt"), 2);
    EXPECT_FALSE(game.service<ObstacleFactory>().TryGetAtPosition(game.Weak));
    EXPECT_NEAR(game.obstacle({3, 3}).HealthLeft(), damage, 1e-6);
    EXPECT_NEAR(game.damageAt({5, 3}), damage, 1e-3) << "in place of the one that was doomed";

    game.obstacle({3, 3}).SetHealthLeft(damage / 2);
    const auto& popups = game.record<UIShowAbilityActivationPopupEvent>();
    publish(IncomeGeneratorUpgradedEvent{.incomeGeneratorInstance = &game.building(), .hasReachedMilestone = true});
    game.waitUntil("the third", [&] { return game.timesResolved("Haunt") == 3; });
    game.wait(1);
    EXPECT_TRUE(popups.empty()) << "not again so soon";
    EXPECT_FALSE(game.service<ObstacleFactory>().TryGetAtPosition({3, 3})) << "wisps that have hit count no more";
}

TEST(Surprise, PassesOverPresentsAndWhatABlizzardWillBreak) {
    AbilityQuarry game({{"Ribbin", 8}}, R"("#EEEEE#", "#EEEEE#", ".......", "BB.....", "BB.ooo.", ".......", ".......",
        ".......", "....... 24")");
    game.dig(game.Building);
    game.obstacle({4, 4}).AddFlag(BlizzardAbility::TargetObstacleFlag);
    publish(IncomeGeneratorActivatedEvent{&game.building()});
    game.waitUntil("the bows", [&] { return game.timesResolved("Surprise"); });
    EXPECT_EQ(presents(game).size(), 2u);
    EXPECT_TRUE(game.obstacle({4, 4}).IsBasic());
    publish(IncomeGeneratorActivatedEvent{&game.building()});
    EXPECT_EQ(game.triggered.size(), 1u);
}

TEST(Surprise, EachRewardThatItDrawsHasAWrapping) {
    AbilityQuarry game({});
    const auto& looks = game.service<ConfigService>().NeedDynamicConfig<SurpriseSequenceSettings>();
    for (const auto& row : Asset<SurpriseAbility>("wumbles/Ribbin/Surprise")->ObstacleItemDropTable.dropTableItems)
        EXPECT_TRUE(looks.LookFor(row.RewardType)) << enumName(row.RewardType);
}

TEST(Surprise, ComesWithABlizzardOnOneActivationAndNoPresentIsLost) {
    AbilityQuarry game({{"Ribbin", 10}, {"Sorbie"}},
                       R"("#EEEEE#", "#EEEEE#", ".......", "BB.....", "BB.ooo.", ".......",
        ".......", ".......", "....... 24")");
    for (int x = 3; x <= 5; ++x) game.obstacle({x, 4}).SetHealthLeft(1);
    const auto& chests = game.record<SpawnLevelChestEvent>();
    const auto& currencies = game.record<SpawnLevelCurrencyEvent>();
    std::vector<int> bowsBeforeEachPopup;
    auto notePopup = [&](const UIShowAbilityActivationPopupEvent&) {
        bowsBeforeEachPopup.push_back(game.timesResolved("Surprise"));
    };
    const MessageListener<UIShowAbilityActivationPopupEvent, decltype(notePopup)> listening(notePopup);
    game.activateBuilding();
    while (game.triggered.empty()) {
        game.backToLevel();
        game.wait(0.25);
    }
    game.waitUntil("both", [&] { return game.timesResolved("Surprise") && game.timesResolved("Blizzard"); });
    EXPECT_EQ(bowsBeforeEachPopup, (std::vector{0, 1})) << "Sorbie's covers neither Ribbin's nor the bows";
    game.wait(2);
    EXPECT_EQ(game.whatIsHeld(), "");
    EXPECT_EQ(
        chests.size() + std::ranges::count_if(
                            currencies, [](const auto& each) { return each.CurrencyType != CurrencyTypes::Gold; }),
        3u);
    EXPECT_TRUE(presents(game).empty());
}

TEST(Surprise, PresentsPayWhatTheyHoldHoweverThePlayerLeavesWhileSnowballsFlyAtThem) {
    for (const bool isKilled : {false, true}) {
        SCOPED_TRACE(isKilled ? "killed after a forced save" : "left for another level");
        AbilityQuarry game({{"Ribbin"}, {"Sorbie"}}, R"("#EEEEE#", "#EEEEE#", ".......", "BB.....", "BB.ooo.",
            ".......", ".......", ".......", "....... 24")");
        game.dig(game.Building);
        for (int x = 3; x <= 5; ++x) presents(game).push_back({{x, 4}, ObstacleRewardTypes::ChestTier1});
        game.restart();
        game.backToLevel();
        for (int x = 3; x <= 5; ++x) game.obstacle({x, 4}).SetHealthLeft(1);
        publish(IncomeGeneratorActivatedEvent{&game.building()});
        game.wait(0.75);
        ASSERT_FALSE(game.timesResolved("Blizzard"));
        if (isKilled) {
            publish(SaveGameEvent{.ForceSave = true});
            game.kill();
            game.start();
        } else {
            publish(LoadMiningGameEvent());
            game.waitUntil("the level ends", [&] { return game.shows(TollmarkPanelIds::SPLASH_SCREEN); });
            game.backToLevel();
        }
        game.wait(1);
        const auto& chests = game.account().MainCampaignData->CurrentLevelState->LevelChestData;
        EXPECT_EQ(chests->LevelChestsDataList.size(), 3u);
    }
}

TEST(LastingKinds, OutlastARestartAndEightHoursButNotTheLevel) {
    AbilityQuarry game({{"Ribbin", 8}, {"Flosk"}, {"Brulo"}});
    game.activateBuilding();
    while (!game.timesResolved("Surprise")) {
        game.backToLevel();
        game.wait(0.25);
    }
    game.addWorker({0, 0});
    game.wait(2);
    game.drag({0, 0}, {3, 2});
    game.waitUntil("the worker digs", [&] { return game.obstacle({3, 3}).IsBeingAttacked(); });
    const double dps = game.obstacle({3, 3}).CurrentDirectDPSApplied(), damageBefore = game.damageAt({3, 3});
    const std::vector<SurpriseTarget> hidden = presents(game);
    game.picture("lasting");

    const DateTime left = game.now();
    game.restart(TimeSpan::FromSeconds(8 * 3600));
    const double burnt = 1.25 * dps * (game.now() - left).TotalSeconds();
    EXPECT_NEAR(game.damageAt({3, 3}) - damageBefore, burnt, burnt / 50) << "it has burnt meanwhile";
    game.backToLevel();
    EXPECT_EQ(haunted(game), game.Building);
    ASSERT_TRUE(modelOf(game, Flosk) && modelOf(game, Brulo));
    game.wait(4);
    EXPECT_LT(distanceOnGround(*modelOf(game, Flosk), game.building().ModelWorldPosition()), 1.5f);
    EXPECT_TRUE(wears(game, {5, 5}, "Glaze"));
    EXPECT_GT(presentsInTheLevel(game), 0);
    for (const SurpriseTarget& present : hidden) {
        const auto* obstacle =
            game.service<ObstacleFactory>().TryGetAtPositionIncludingDestroyedObstacles(present.IdPos);
        EXPECT_EQ(obstacle->RewardType, present.RewardType);
        EXPECT_TRUE(obstacle->ObstacleLevelData.ObstacleRewardType == ObstacleRewardTypes::Random)
            << "not in the layout";
    }

    game.account().MainCampaignData->CurrentLevelState->LevelCompleted = true;
    game.restart();
    ASSERT_EQ(game.level(), 2);
    EXPECT_TRUE(fires(game).empty());
    EXPECT_FALSE(modelOf(game, Brulo));
    EXPECT_EQ(presentsInTheLevel(game), 0);
    EXPECT_NE(haunted(game), game.Building);
}

// A missing animation signal logs an error, which fails the test.
TEST(LastingKinds, ARealLevelBeginsWithAWaveAndThenAFire) {
    Driver game({.level = 22, .save = AbilityQuarry::playerWith({{"Fizzwick", 10}, {"Brulo"}, {"Flosk"}}).save});
    const auto& resolved = game.record<AbilityResolvedEvent>();
    for (int step = 10; step < 60; ++step) {
        game.picture(format("start_{}", step));
        game.wait(0.2);
    }
    ASSERT_EQ(resolved.size(), 2u);
    EXPECT_EQ(resolved[0].AbilityId, AbilityQuarry::idOf("SodaWave"));
    EXPECT_EQ(resolved[1].AbilityId, AbilityQuarry::idOf("DragonsBreath"));
}
