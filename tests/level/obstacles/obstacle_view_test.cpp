#include "core/save/data/ObstacleSetData.h"
#include "engine/physics/collider.h"
#include "engine/scene/prefab.h"
#include "engine/world/model_view.h"
#include "level/api/GridObjectChangedEvent.h"
#include "level/api/LevelMessages.h"
#include "level/api/LevelObjectRequests.h"
#include "level/api/WorkerMessages.h"
#include "level/grid/LevelGridSettings.h"
#include "level/layout/LevelLayoutSettings.h"
#include "level/level_game.h"
#include "level/obstacles/ObstacleInteractionController.h"
#include "level/obstacles/ObstacleModel.h"
#include "level/workers/WorkerFactory.h"
#include "presentation/api/CelebrationMessages.h"
#include "support/content_folder.h"
#include "support/driver.h"
#include "ui/api/PopupMessages.h"

namespace {

struct ObstacleViews : testing::Test {
    ObstacleViews() {
        game.scope.get<ConfigService>().AddGlobalScriptables(
            {Asset<LevelLayoutSettings>("settings/level/LevelLayoutSettings"),
             Asset<LevelGridSettings>("settings/level/LevelGridSettings")});
    }
    ObstacleInstance& add(GridVector pos, const char* prefab) {
        ObstacleGridObject& record = game.records.emplace_back();
        record.IdPos = pos;
        return *game.factory->CreateInstance(record, game.layout, &spawn(prefab, *game.level));
    }
    TemporaryFolder data;
    ObstaclesGame game{data};
};

struct Answers : LivingObject {
    explicit Answers(std::vector<RequestedObstacleVisualsEvent> given) : answers(std::move(given)) {
        on([this](const RequestObstacleVisualsEvent&) {
            for (const auto& answer : answers) publish(answer);
        });
    }
    ~Answers() override { end(); }
    std::vector<RequestedObstacleVisualsEvent> answers;
};

}  // namespace

TEST_F(ObstacleViews, ShowTheHighestBaseAndWhatStandsAboveIt) {
    const std::string plain = "levels/looks/Biscuits", burnt = "levels/looks/Chocolate", flames = "levels/looks/Toffee";
    Answers answers(
        {{0, plain, DisplayType::Base}, {10, flames, DisplayType::Additive}, {5, burnt, DisplayType::Base}});
    ObstacleInstance& obstacle = add({2, 2}, "levels/objects/Obstacle");
    const auto looks = [&] {
        std::vector<std::string> names;
        for (const SceneObject* look : obstacle.Model()->ArtParent()->children()) {
            if (look->active()) names.push_back(look->name);
        }
        return names;
    };
    EXPECT_EQ(looks(), (std::vector<std::string>{"Toffee", "Chocolate"}));
    answers.answers.resize(1);
    obstacle.Model()->RefreshVisualModels();
    EXPECT_EQ(looks(), std::vector<std::string>{"Biscuits"});

    game.save->ObstacleDataList.emplace_back(
        ObstacleData{.HealthLeft = 400, .IdPos = {2, 2}, .HealthAtAttackStart = 1000});
    game.load();
    auto* model = obstacle.Model()->object().getBelow<ModelView>();
    EXPECT_FLOAT_EQ(model->shape("worn"), 0.6f);
    game.factory->DestroyObstacle({2, 2});
    game.pass(0.2);
    EXPECT_TRUE(looks().empty());
    EXPECT_EQ(model->shape("worn"), 0) << "the next one begins whole";
}

// An obstacle frees its cells when it breaks, and a gate only when it opens. A building stays, and frees none.
TEST_F(ObstacleViews, OnlyWhatGoesFreesItsCells) {
    struct Heard : LivingObject {
        Heard() {
            on([this](const GridObjectChangedEvent& change) { freed = change.occupyingPositions; });
            on([this](const ObstacleCompleteEvent& broken) { remove = broken.OnDestroyObstacle; });
        }
        ~Heard() override { end(); }
        std::vector<GridVector> freed;
        Callback<> remove;
    } heard;
    const Answers answers({{0, "levels/looks/Biscuits", DisplayType::Base}});
    add({1, 1}, "levels/objects/Obstacle");
    add({2, 1}, "levels/objects/Gate");
    game.load();
    game.factory->DestroyObstacle({2, 1});
    game.pass(0.2);
    EXPECT_FALSE(game.factory->IsObstacleActive({2, 1}));
    EXPECT_TRUE(heard.freed.empty());
    heard.remove();  // the gate opens
    EXPECT_EQ(heard.freed, (std::vector<GridVector>{{2, 1}}));
    game.factory->DestroyObstacle({1, 1});
    game.pass(0.2);
    EXPECT_EQ(heard.freed, (std::vector<GridVector>{{1, 1}}));
}

TEST_F(ObstacleViews, CanBeTappedOnceThereIsAWorker) {
    struct Popup : LivingObject {
        Popup() {
            on([this](const UIShowInventoryUsePopupEvent& popup) { target = popup.TargetPos; });
            on([this](const ObstacleOnHitEvent&) { trembles = true; });
        }
        ~Popup() override { end(); }
        std::optional<GridVector> target;
        bool trembles = false;
    } popup;
    const Answers answers({{0, "levels/looks/Biscuits", DisplayType::Base}});
    game.level->eager<ObstacleInteractionController>();
    game.level->get<ObstacleInteractionController>();
    ObstacleInstance& obstacle = add({1, 1}, "levels/objects/Obstacle");
    game.systems->UnlockedSystems = {SystemUnlockingTypes::Consumables};
    game.load();
    const auto tappable = [&] { return obstacle.Model()->object().get<Collider>()->enabled(); };
    publish(LevelLoadedEvent());
    EXPECT_FALSE(tappable());
    obstacle.Model()->OnTouchUp({});
    EXPECT_FALSE(popup.target) << "nobody digs at it";

    game.workers->add({1, 1}, 10);
    publish(WorkerSpawnedEvent());
    EXPECT_TRUE(tappable());
    obstacle.Model()->OnTouchUp({});
    EXPECT_EQ(popup.target, (GridVector{1, 1}));

    popup.target.reset();
    game.systems->UnlockedSystems.clear();
    popup.trembles = false;
    obstacle.Model()->OnTouchUp({});
    EXPECT_FALSE(popup.target) << "there are no items yet";
    EXPECT_TRUE(popup.trembles);
}

TEST(ObstacleTaps, ReachWhatHasJustComeIntoReach) {
    constexpr GridVector front{3, 2}, behind{3, 3};
    Driver game({.content = oneLevel(R"("#EEEEE#", "#EEEEE#", "###o###", "###o###", ".......", ".......")")});
    game.service<WorkerFactory>().CreateNewWorkerInstance(0, RewardBoxTypes::None, {0, 0}, -1, true);
    auto& obstacles = game.service<ObstacleFactory>();
    const auto tappable = [&] {
        return obstacles.TryGetAtPosition(behind)->Model()->object().get<Collider>()->enabled();
    };
    game.wait(0.5);
    EXPECT_FALSE(tappable());
    obstacles.DestroyObstacle(front);
    game.wait(0.5);
    EXPECT_TRUE(tappable());
}

TEST_F(ObstacleViews, CanDuckForTheCelebration) {
    const ContentFolder files{
        {"Pale.json", R"({"type": "Material", "Vars": {"a": "#ffffff"}})"},
        {"Tall.json", R"({"components": {"ModelView": {}, "MaterialSwapperManager": {"Renderers": ["."]},
        "ObstacleEventReciever": {"_mesh": ".", "_onCutsceneEnded": [["ModifyYScale", 1]],
            "_onCutsceneBegin": [["ModifyYScale", 0.25], ["SwapMaterial", "Pale"]]}}})"}};
    const SceneObject& look = spawn("Tall", *game.level);
    publish(PlayEndLevelCelebrationEvent());
    EXPECT_EQ(look.localScale(), (Vec3{1, 0.25f, 1}));
    EXPECT_EQ(look.get<ModelView>()->vars().write(), R"({"a":"#ffffff"})");
    publish(StoppedEndLevelCelebrationEvent());
    EXPECT_EQ(look.localScale(), (Vec3{1, 1, 1}));
}
