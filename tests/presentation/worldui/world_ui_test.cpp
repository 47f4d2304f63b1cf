#include <fstream>

#include "engine/storage/files.h"
#include "presentation/api/CelebrationMessages.h"
#include "presentation/quarry_fixture.h"
#include "presentation/worldui/WorldUITrackingFactory.h"
#include "presentation/worldui/WorldUITrackingSettings.h"

struct BadgeView : Component, IToggleableView {
    Ref<Rectangle> whole;
    bool canSee = false;
    Rectangle* RectTransform() const override { return whole.get(); }
    void SetRectTransform(Rectangle* rectangle) override { whole = rectangle; }
    void SetIsVisible(bool) override {}
    void SetVisible(bool) override {}
    void SetCanSee(bool see) override { canSee = see; }
};
CONTENT(BadgeView)

struct WorldUI : QuarryTest {
    TemporaryFolder folder;  // a separate folder, because other tests run at the same time
    WorldUITrackingSettings settings;
    Scope level{"Level", &scope};
    WorldUITrackingFactory* factory = nullptr;

    WorldUI() {
        ContentFiles::addDownloaded("Badge.json", path("Badge", R"({"components": {"BadgeView": {}}})"));
        ContentFiles::addDownloaded(
            "Crate.json", path("Crate", R"({"components": {"CreateWorldUITracker": {"PrefabToTrack": "Badge"}}})"));
        settings.ManagerPrefab = {"views/WorldUI"};
        settings.ALLPreloadedUI = {{{"Badge"}, 1}};
        scope.get<ConfigService>().AddGlobalScriptables({settings});
        level.existing<CameraController>(camera);
        level.eager<WorldUITrackingFactory>();
        level.build();
        factory = &level.get<WorldUITrackingFactory>();
    }
    std::string path(const std::string& name, const char* text) const {
        const std::string path = folder.path() + "/" + name + ".json";
        std::ofstream(path) << text;
        return path;
    }

    CreateWorldUITracker& crate(Vec3 place) {
        SceneObject& object = spawn("Crate", level);
        object.setPosition(place);
        return *object.get<CreateWorldUITracker>();
    }
    Vec2 placeOf(const BadgeView& badge) {
        const Vec3 place = badge.whole->object().position();
        return {place.x, place.y};
    }
    void expectOver(const BadgeView& badge, const CreateWorldUITracker& tracker) {
        EXPECT_NEAR(length(placeOf(badge) - view.toScreen(tracker.object().position())), 0, 0.05);
    }
};

TEST_F(WorldUI, FollowsItsThingWhileTheWorldScrolls) {
    CreateWorldUITracker &still = crate({2, 0, 6}), &moving = crate({4, 0, 6});
    BadgeView& overStill = *factory->CreateWorldUITracking<BadgeView>(&still, TrackedState::Static);
    BadgeView& overMoving = *factory->CreateWorldUITracking<BadgeView>(&moving, TrackedState::NonStatic);
    ASSERT_TRUE(overStill.whole && overMoving.whole);
    expectOver(overStill, still);
    still.object().setPosition({2, 0, 7});
    wait(2);
    expectOver(overStill, still);  // even a static element follows its object for the first half second
    wait(40);
    still.object().setPosition({2, 0, 5});
    moving.object().setPosition({5, 0, 5});
    const Vec2 before = placeOf(overStill);
    wait(1);
    EXPECT_EQ(placeOf(overStill), before) << "it costs nothing while the camera rests";
    expectOver(overMoving, moving);
    publish(MoveCameraToPosEvent{.Pos = {3, 12}});
    wait(10);
    expectOver(overStill, still);
    expectOver(overMoving, moving);
    wait(90);
    Screen::current().resize({1600, 1000});
    wait(1);
    expectOver(overStill, still);
    moving.object().destroy();
    wait(1);
}

TEST_F(WorldUI, IsUsedAgainAndSeenAsTheFogAllows) {
    CreateWorldUITracker &near = crate({1, 0, 10}), &far = crate({1, 0, 10.5f});
    BadgeView* first = factory->CreateWorldUITracking<BadgeView>(&near, TrackedState::Static);
    BadgeView* second = factory->CreateWorldUITracking<BadgeView>(&far, TrackedState::Static);
    EXPECT_TRUE(second->canSee);
    publish(UpdateWorldUIVisuabilityEvent{.AllowedViewZPos = 10});
    EXPECT_TRUE(first->canSee);
    EXPECT_FALSE(second->canSee);
    factory->ReturnWorldUI(second->whole.get());
    factory->ReturnWorldUI(second->whole.get());
    EXPECT_FALSE(second->object().active());
    EXPECT_EQ(factory->CreateWorldUITracking<BadgeView>(&near, TrackedState::Static), second);
    EXPECT_TRUE(second->canSee) << "it stands over something else now";
    EXPECT_NE(factory->CreateWorldUITracking<BadgeView>(&near, TrackedState::Static), second);
    publish(UpdateWorldUIVisuabilityEvent{.ForceShow = true});
    EXPECT_TRUE(second->canSee);
    EXPECT_FALSE(factory->CreateWorldUITracking<BadgeView>(nullptr, TrackedState::Static));
}

TEST_F(WorldUI, ReportsAnElementWithoutTheWantedView) {
    struct OtherView : IToggleableView {};
    EXPECT_FALSE(factory->CreateWorldUITracking<OtherView>(&crate({1, 0, 3}), TrackedState::Static));
    EXPECT_EQ(std::exchange(log.text(), ""), "'Badge' has no OtherView\n");
}

TEST_F(WorldUI, GoesWithTheCameraAndAtTheEndOfTheLevel) {
    BadgeView* badge = factory->CreateWorldUITracking<BadgeView>(&crate({1, 0, 3}), TrackedState::Static);
    Canvas& canvas = *badge->whole->canvas();
    camera.DeactivateCamera();
    EXPECT_FALSE(canvas.enabled());
    camera.ActivateCamera();
    EXPECT_TRUE(canvas.enabled());
    publish(PlayEndLevelCelebrationEvent());
    EXPECT_FALSE(badge->object().activeInHierarchy());
}
