#include "level/layout/LevelBuilder.h"

#include <gtest/gtest.h>

#include "ads/without_ads.h"
#include "core/config/CampaignSettings.h"
#include "core/services_game.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/scene/prefab.h"
#include "level/api/LevelLayoutSet.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorSettings.h"
#include "level/buildings/IncomeResourceVisuals.h"
#include "level/gates/CheckPointStatService.h"
#include "level/gates/GateFactory.h"
#include "level/grid/LevelGridSettings.h"
#include "level/grid/LevelGridState.h"
#include "level/launcher/SpawnerFactory.h"
#include "level/layout/LevelBackgroundBillboard.h"
#include "level/layout/LevelKit.h"
#include "level/layout/LevelLayout.h"
#include "level/layout/LevelLayoutSettings.h"
#include "level/layout/LevelObjectFactory.h"
#include "level/obstacles/ObstacleFactory.h"
#include "presentation/api/CelebrationMessages.h"
#include "presentation/visuals/LevelThemeVisuals.h"
#include "rewards/cards/CardService.h"
#include "rewards/cards/TreatBoxService.h"
#include "support/log_recorder.h"

// The main campaign's settings, and a level scope in which a level can be built.
struct LevelBuilderTest : testing::Test {
    LevelBuilderTest() {
        auto& config = game.scope.get<ConfigService>();
        config.AddGlobalScriptables({Asset<LevelLayoutSettings>("settings/level/LevelLayoutSettings"),
                                     Asset<LevelGridSettings>("settings/level/LevelGridSettings"),
                                     Asset<IncomeResourceVisuals>("settings/level/IncomeResourceVisuals")});
        config.AddDynamicScriptables(Asset<CampaignSettings>("settings/app/MainCampaign")->GetAllScriptables(),
                                     "Default");
        level.existing<LevelKit>(*spawn("levels/LevelKit", level).get<LevelKit>());
        level.service<CardService, ICardInfo>();
        level.service<CheckPointStatService>();
        level.service<NoIncomeBoosts, IIncomeBoostsService>();
        level.service<SystemUnlockingService>();
        level.service<TreatBoxService>();
        level.service<NoVizeDozid, IVizeDozidService>();
        level.eager<LevelGridState, IGridStateInfoProvider>();
        level.eager<LevelObjectFactory>();
        level.eager<ObstacleFactory, ITargetInfoProvider>();
        level.eager<IncomeGeneratorFactory>();
        level.eager<GateFactory>();
        level.eager<SpawnerFactory>();
        level.eager<LevelBuilder>();
        level.build();
    }
    const LevelLayoutSet& levels() { return *game.scope.get<ConfigService>().GetDynamicConfig<LevelLayoutSet>(); }

    TemporaryFolder data;
    ServicesGame game{data};
    LogRecorder log;
    Scope level{"Level", &game.scope};
};

TEST_F(LevelBuilderTest, BuildsTheFirstLevel) {
    LevelLayout& layout = *levels().levels[0];
    level.get<LevelBuilder>().BuildLevel(layout, *levels().VisualLayout);
    EXPECT_EQ(log.text(), "");

    const auto& grid = level.get<LevelGridState>();
    for (const GridObject* object : layout.AllMapObjects()) EXPECT_FALSE(grid.IsGridPositionEmpty(object->IdPos));
    EXPECT_TRUE(grid.IsGridPositionEmpty({0, 0}));
    EXPECT_EQ(grid.MaxOccupiedZ(), layout.Gates[0].IdPos.z);
    EXPECT_EQ(grid.GetCheckpointIndex(layout.Gates[1].IdPos), 1);

    const auto& obstacles = level.get<ObstacleFactory>().RemainingObstaclesByList();
    ASSERT_EQ(obstacles.size(), layout.Obstacles.size() + layout.IncomeGenerators.size() + layout.Gates.size());
    EXPECT_EQ(&obstacles.front()->ObstacleLevelData, &layout.Obstacles.front());
    EXPECT_EQ(&obstacles.back()->ObstacleLevelData, &layout.Gates.back());
    EXPECT_EQ(level.get<IncomeGeneratorFactory>().TotalIncomeGenerators(), 1 + int(layout.IncomeGenerators.size()));

    const LevelKit& kit = level.get<LevelKit>();
    EXPECT_EQ(kit.WallContainer->children().size(), layout.Barriers.size() + 2)
        << "with the first post and the last seat";
    EXPECT_EQ(kit.ObstacleContainer->children().size(), layout.Obstacles.size());
    const SceneObject& gate = *kit.GateContainer->children()[0];
    const Vec3 middle{3, 0, float(layout.Gates[0].IdPos.z) + 0.5f};
    EXPECT_EQ(gate.position(), middle);
    EXPECT_EQ(gate.localScale(), (Vec3{5, 1, 2}));
    // The gate object is scaled to the size of its cells, but its visuals are not.
    const Matrix& look = gate.children().back()->toWorld();
    EXPECT_EQ(look.at, middle);
    EXPECT_FLOAT_EQ(length(look.x), 1);
    EXPECT_FLOAT_EQ(length(look.z), 1);
}

TEST_F(LevelBuilderTest, ABackgroundPictureLiesFlatDuringTheCelebration) {
    SceneObject& picture = *new SceneObject(level, "Picture");
    picture.setPosition({3, 4, 20});
    picture.setRotation(Quat::fromEuler({10, 20, 0}));
    const Matrix standing = picture.toWorld();
    picture.add<LevelBackgroundBillboard>();
    publish(PlayEndLevelCelebrationEvent());
    EXPECT_EQ(picture.position(), (Vec3{3, 0.5, 20}));
    EXPECT_NEAR((picture.rotation() * Vec3{0, 0, 1}).y, -1, 1e-5);
    publish(StoppedEndLevelCelebrationEvent());
    EXPECT_EQ(picture.position(), standing.at);
    EXPECT_NEAR(length(picture.toWorld().z - standing.z), 0, 1e-5);
}
