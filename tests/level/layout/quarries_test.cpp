#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <utility>

#include "app/api/AppPanelIds.h"
#include "app/api/GameModeMessages.h"
#include "core/config/ActiveCampaign.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/SerializedRewardData.h"
#include "engine/canvas/rectangle.h"
#include "engine/canvas/screen.h"
#include "engine/data/content.h"
#include "engine/scene/prefab.h"
#include "engine/storage/files.h"
#include "engine/world/model_view.h"
#include "engine/world/models/library.h"
#include "engine/world/world_view.h"
#include "events/lte/event_player.h"
#include "events/race_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/LevelLayoutSet.h"
#include "level/api/LevelPanelIds.h"
#include "level/gates/GateFactory.h"
#include "level/grid/LevelGridState.h"
#include "level/layout/LevelKit.h"
#include "level/layout/LevelLayout.h"
#include "level/layout/LevelScenery.h"
#include "presentation/api/CameraMessages.h"
#include "presentation/api/CelebrationMessages.h"
#include "presentation/api/FadeMessages.h"
#include "presentation/api/WorldUIMessages.h"
#include "presentation/camera/CameraController.h"
#include "presentation/camera/WorldRenderingPause.h"
#include "presentation/input/InputService.h"
#include "support/driver.h"
#include "support/log_recorder.h"
#include "tutorial/api/TutorialPanelIds.h"

using namespace TollmarkPanelIds;

// Takes screenshots of each quarry's start and last gate. tools/gallery --flow 'Quarries.*' FOLDER combines them into
// two contact sheets. Use --flow '*Quarries.*/7' for the eighth quarry only.
struct Quarries : testing::TestWithParam<int> {};

TEST_P(Quarries, IsAPlaceOfItsOwn) {
    Driver game({.level = GetParam()});
    game.wait(1);  // until the loading screen has faded
    game.picture(format("Starts/{:02}", GetParam()));
    const GridVector last = game.service<LevelGridState>().AllGatePositions().back();
    game.lookAt(game.service<GateFactory>().TryGetGateAtPosition(last)->ModelWorldPosition());
    game.wait(1);
    game.picture(format("LastGates/{:02}", GetParam()));
}
// Every test process calls this function, so it must be fast: it counts the map files without loading them.
static int numberOfQuarries() { return int(listFolder("content/levels/main")->size()); }
INSTANTIATE_TEST_SUITE_P(, Quarries, testing::Range(1, numberOfQuarries() + 1));

// Takes a screenshot of each event's first level. Run it with tools/gallery --flow '*EventLands*' FOLDER.
struct EventLands : testing::TestWithParam<DateTime> {};

TEST_P(EventLands, ArePlacesOfTheirOwn) {
    Driver game(eventPlayer(GetParam()));
    enterEvent(game);
    game.wait(2);
    game.picture(format("Events/{}", game.service<ActiveCampaign>().Id()));
}
INSTANTIATE_TEST_SUITE_P(, EventLands, testing::Values(carouselOpens, sorbetOpens, liquoriceOpens));

// Checks all backgrounds that a level can use, even if no level uses them yet.
TEST(LandContent, HasAllThatALevelAsksFor) {
    Game game;
    LogRecorder log;
    std::map<std::string, std::string> quarries;
    std::string before;
    for (const Asset<LevelLayout>& level : Asset<LevelLayoutSet>("levels/MainLevels")->levels) {
        const std::string& place = level->BackgroundAddressableId;
        EXPECT_TRUE(quarries.emplace(place, level.name()).second)
            << level.name() << " lies in the same place as " << quarries[place];
        const std::string land = place.substr(0, place.rfind('/'));
        EXPECT_NE(land, before) << level.name() << " lies in the land of the one before";
        before = land;
    }
    for (const std::string& address : ContentFiles::addresses("levels/")) {
        const bool isShared = address == "levels/lands/Land" || address.ends_with("/Models");
        const Json& scenery = isShared ? Json() : prefabAt(address)["components"]["LevelScenery"];
        if (scenery.isNull()) continue;
        SCOPED_TRACE(address);
        for (const char* colour : {"under", "over", "tint"})
            EXPECT_FALSE(scenery["fog"][colour].isNull()) << "its fog has no " << colour;
        for (const char* colour : {"key", "sky", "bounce", "haze", "pale", "movingShadow", "contact"})
            EXPECT_FALSE(scenery["light"][colour].isNull()) << "its light has no " << colour;
        for (const char* colour : {"tileA", "tileB", "seam", "bank"})
            EXPECT_FALSE(scenery["ground"][colour].isNull()) << "its ground has no " << colour;
        for (const char* part : {"landmark", "barrierModel"})
            modelLibrary().model(scenery[part].asText(), scenery["look"], 0.5f);
        modelLibrary().model("quarry_sky", scenery["fog"], 0.5f);
        for (const Json& layer : prefabAt(address)["components"]["Countryside"]["layers"].items())
            for (const Json& piece : layer["pieces"].items())
                modelLibrary().model(piece.asText(), scenery["look"], 0.5f);
        EXPECT_EQ(std::exchange(log.text(), ""), "");
    }
}

// In a portrait window, the countryside is not spawned, because it would be off-screen. In a wide window, it must reach
// both edges.
TEST(Lands, GoOnAsFarAsTheWindowSees) {
    Driver game({.level = 1});
    const SceneObject& land =
        *game.service<LevelKit>().Background->getBelow<LevelScenery>()->object().child("Countryside");
    EXPECT_TRUE(land.children().empty());
    for (const Vec2 window : {Vec2{1920, 1080}, Vec2{2560, 1080}, Vec2{540, 960}}) {
        Screen::current().resize(window);
        game.wait(0.1);
        const auto& camera = *game.service<CameraController>().WorldCamera;
        for (const bool isLeft : {true, false}) {
            const auto isAtEdge = [&](const SceneObject* piece) {
                const float x = camera.toScreen(piece->position()).x;
                return isLeft ? x < 0.1f * window.x : x > 0.9f * window.x;
            };
            EXPECT_GT(std::ranges::count_if(land.children(), isAtEdge), 10)
                << window.x << (isLeft ? " left" : " right");
        }
    }
}

// Returns the landmark in the most recently spawned sky.
static const ModelView& landmark(const Driver& game) {
    return *game.service<LevelKit>().Background->children().back()->child("Landmark")->get<ModelView>();
}

// At the end of a quarry, the camera flies into the clouds, where the next quarry's landmark appears. The next quarry
// starts with the same landmark.
TEST(QuarryEnd, LeadsToWhatRisesBehindTheLastGate) {
    Driver game({.level = 2});
    openAllCheckpoints(game);
    digToNextGate(game);
    game.wait(2);
    openNextGate(game);
    const std::string promised = landmark(game).name();
    EXPECT_EQ(promised, Scenery::Of("levels/lands/honey/Land").landmark);
    const auto& clouds = game.record<CameraInCloudsEvent>();
    const auto& fades = game.record<FadeScreenInEvent>();
    const auto& descents = game.record<PanCameraBackEvent>();
    while (clouds.empty()) {
        game.picture(format("End/{:02.0f}", game.time() * 10));
        if (game.shows(POPUP_UNCLAIMEDREWARDS)) game.tap(POPUP_UNCLAIMEDREWARDS, "Leave");
        game.wait(0.2);
    }
    const double arrival = game.time();
    EXPECT_EQ(landmark(game).name(), promised);
    const WorldView& camera = *clouds[0].Camera;
    EXPECT_EQ(camera.light.key, Scenery::Of("levels/lands/honey/Land").light.key) << "its own light lies on it";
    while (fades.size() < 2) {
        game.picture(format("End/{:02.0f}", game.time() * 10));
        game.wait(0.2);
    }
    EXPECT_GT(game.time() - arrival, 1.5);
    const Vec3 middle = landmark(game).object().position() + Vec3{0, 3, 0};
    const Vec2 place = camera.toScreen(middle), screen = Screen::current().size();
    EXPECT_NEAR(place.x / screen.x, 0.5, 0.05);
    EXPECT_NEAR(place.y / screen.y, 0.6, 0.1);
    game.waitUntil("the mini-game", [&] { return game.shows(SPLASH_SCREEN); });
    game.waitUntilGone(SPLASH_SCREEN);
    game.account().MainCampaignData->CurrentLevelState->MissingRewardsFromMiniGame.clear();
    publish(LoadMiningGameEvent());
    game.waitUntil("the next quarry", [&] { return !descents.empty(); });
    EXPECT_EQ(fades.size(), 3u);
    EXPECT_EQ(landmark(game).name(), promised);
    game.wait(0.3);
    EXPECT_EQ(*InputService::BlockTouchInputs, 0) << "it can be played at once";
    const float above = game.service<CameraController>().GetCameraPos();
    for (int i = 0; i < 29; ++i) {
        game.picture(format("Next/{:02}", i));
        game.tapScreen({270, 380 + 20.f * float(i % 12)});
        for (const PanelID popup : {POPUP_ENDLEVEL_ACTIVATE, POPUP_CHECKPOINT_ACTIVATE, POPUP_FACTORY_ACTIVATE})
            EXPECT_FALSE(i < 23 && game.shows(popup)) << "under a finger that still taps on";
        game.wait(0.1);
    }
    EXPECT_LT(game.service<CameraController>().GetCameraPos(), above - 15);
}

// If the previous quarry was completed, the game starts with a camera pan into the next one. Otherwise, there is no
// pan.
TEST(QuarryEnd, LeadsIntoTheNextAfterARestart) {
    for (const auto& [isCompleted, hasFog] : {std::pair(false, true), {true, true}, {true, false}}) {
        const auto prepare = [fog = hasFog](Scope&) { Asset<LevelLayout>("levels/main/Level03")->UsesFog = fog; };
        Driver game({.level = 2, .prepare = prepare});
        game.account().MainCampaignData->CurrentLevelState->LevelCompleted = isCompleted;
        const auto& descents = game.record<PanCameraBackEvent>();
        const auto& sights = game.record<UpdateWorldUIVisuabilityEvent>();
        game.restart();
        ASSERT_EQ(descents.size(), size_t(isCompleted));
        if (!isCompleted) continue;
        auto& camera = game.service<CameraController>();
        const float above = camera.GetCameraPos();
        {
            const WorldRenderingPause prizeFromLastTime(camera);
            game.wait(5);
            EXPECT_EQ(camera.GetCameraPos(), above);
        }
        game.wait(3.2);
        EXPECT_LT(camera.GetCameraPos(), above - 15);
        EXPECT_TRUE(hasFog ? sights.back().AllowedViewZPos > 0 : sights.back().ForceShow)
            << "floating views are seen again";
    }
}

// The tab that returns to the crew is where the reward screen said "Tap to go on". A player who keeps tapping there
// must not skip the camera pan.
TEST(QuarryEnd, IsSeenByWhoTapsOn) {
    Driver game({.level = 2});
    game.account().MainCampaignData->CurrentLevelState->LevelCompleted = true;
    game.restart();
    const auto& camera = game.service<CameraController>();
    const float above = camera.GetCameraPos();
    const Rectangle& tab = *game.find(HUD, "Tabs/Quarry").rectangle();
    for (int tap = 0; tap < 4; ++tap) game.tapScreen(tab.toScreen(tab.rect().center()));
    EXPECT_TRUE(camera.IsMoving());
    EXPECT_NEAR(camera.GetCameraPos(), above, 0.5);
    game.wait(3.2);
    EXPECT_LT(camera.GetCameraPos(), above - 15);
}

TEST(QuarryEnd, IsNotTalkedOver) {
    Driver game({.level = 16, .isGuided = true});
    game.account().MainCampaignData->CurrentLevelState->LevelCompleted = true;
    game.restart();
    const auto& camera = game.service<CameraController>();
    EXPECT_TRUE(camera.IsMoving());
    for (double flight = 2.8; flight > 0; flight -= 0.1) {
        ASSERT_FALSE(game.shows(FTUE_DIALOGUE)) << flight;
        game.wait(0.1);
    }
    game.waitUntil("a lesson", [&] { return game.shows(FTUE_DIALOGUE); });
    game.close();
}
