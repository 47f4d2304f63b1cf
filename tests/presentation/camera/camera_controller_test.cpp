#include "engine/canvas/canvas.h"
#include "engine/canvas/image.h"
#include "presentation/input/UIInputBlocker.h"
#include "presentation/quarry_fixture.h"
#include "presentation/worldui/FloatingLayer.h"

struct CameraTest : QuarryTest {
    float scrolled() const { return rig.position().z - start; }
    const float start = rig.position().z;

    // Drags the level down (or up) until it does not scroll any further. Returns how far it has scrolled.
    float pullToTheEnd(bool down) {
        float before = 1e9f;
        while (std::abs(scrolled() - before) > 1e-3f) {
            before = scrolled();
            press({540, down ? 1800.f : 100.f});
            move({540, down ? 100.f : 1800.f}, 10);
            wait(60);
            release();
            press({540, 960});
            release();
        }
        return scrolled();
    }
};

TEST_F(CameraTest, ALevelScrollsFromItsBeginningToItsEnd) {
    const struct {
        float startDistance, maxDistance, furthest, limit;
    } cases[] = {
        {11, 11, 6.9f, 0}, {11, 11, 7, 25},  {11, 11, 11, 29}, {5, 11, 6, 17},
        {5, 11, 0, 0},     {11, -7, 30, 30}, {5, -7, 6, 2},
    };
    for (const auto& c : cases) {
        camera.CameraStartScrollDist = c.startDistance;
        camera.CameraMaxScrollDist = c.maxDistance;
        startLevel(c.furthest);
        EXPECT_NEAR(pullToTheEnd(true), c.limit, 1e-3f) << c.furthest;
        EXPECT_NEAR(pullToTheEnd(false), 0, 1e-3f) << c.furthest;
    }
}

TEST_F(CameraTest, TheWorldStaysUnderTheFinger) {
    const Vec3 held = ground({400, 1200});
    press({400, 1200});
    move({400, 500}, 12);
    EXPECT_GT(scrolled(), 2);
    wait(60);
    EXPECT_NEAR(ground({400, 500}).z, held.z, 0.1f);
    game.frame(2);  // a very long frame must not move the level
    EXPECT_NEAR(ground({400, 500}).z, held.z, 0.1f);
}

TEST_F(CameraTest, TheWorldRollsOnAndStopsAtAPress) {
    press({540, 1500});
    move({540, 1000}, 10);
    const float before = scrolled();
    move({540, 950});
    const float speed = scrolled() - before;
    release();
    const float first = scrolled();
    wait(1);
    EXPECT_NEAR(scrolled() - first, speed, 0.2f * speed) << "as fast as under the finger";
    wait(15);
    const float rolled = scrolled();
    press({540, 960});
    EXPECT_EQ(scrolled(), rolled);
    release();
    wait(30);
    EXPECT_EQ(scrolled(), rolled);

    press({540, 1500});
    move({540, 1000}, 10);
    release();
    wait(600);
    const float end = scrolled();
    EXPECT_GT(end, rolled + 5);
    wait(10);
    EXPECT_EQ(scrolled(), end) << "it comes to rest by itself";
}

TEST_F(CameraTest, TheWheelScrolls) {
    for (int i = 0; i < 3; ++i) {
        finger.turnWheel(1);
        wait(3);
    }
    wait(300);
    const float up = scrolled();
    EXPECT_GT(up, 5);
    finger.turnWheel(-1);
    wait(300);
    EXPECT_LT(scrolled(), up - 2);
}

TEST_F(CameraTest, MovesToARow) {
    const struct {
        MoveCameraToPosEvent message;
        float lower, upper;  // where the row must appear, as a fraction of the screen's height
    } cases[] = {
        {{.Pos = {3, 12}}, 0.3f, 0.4f},  // above the hire button
        {{.Pos = {3, 20}, .Center = true}, 0.49f, 0.51f},
        {{.Pos = {3, 12}, .Center = true}, 0.49f, 0.51f},
        // Rows -1 and 60 are centred too, although the player cannot scroll that far.
        {{.Pos = {3, -1}, .Center = true}, 0.49f, 0.51f},
        {{.Pos = {3, 60}, .Center = true}, 0.49f, 0.51f},
        {{.Pos = {3, 200}}, 1, 100},
    };
    for (const auto& c : cases) {
        publish(c.message);
        EXPECT_EQ(*InputService::BlockTouchInputs, 1);
        wait(30);
        EXPECT_EQ(*InputService::BlockTouchInputs, 1);
        wait(32);
        EXPECT_EQ(*InputService::BlockTouchInputs, 0);
        const float height = at(3, float(c.message.Pos.z)).y / 1920;
        EXPECT_GE(height, c.lower) << c.message.Pos.z;
        EXPECT_LE(height, c.upper) << c.message.Pos.z;
        const float place = scrolled();
        press({540, 960});
        move({540, 940});
        EXPECT_NEAR(scrolled(), place, 0.2f) << "a scroll goes on from there";
        release();
        press({540, 960});
        release();
    }
    EXPECT_NEAR(scrolled(), pullToTheEnd(true), 0.1f) << "no further than a finger comes";
}

TEST_F(CameraTest, MovesThatOverlapHoldTouchesBackUntilTheLastHasEnded) {
    publish(MoveCameraToPosEvent{.Pos = {3, 12}});
    wait(30);
    publish(MoveCameraToMaxScrollEvent{});
    wait(45);
    EXPECT_EQ(*InputService::BlockTouchInputs, 1);
    wait(20);
    EXPECT_EQ(*InputService::BlockTouchInputs, 0);
    const float end = scrolled();
    publish(MoveCameraToPosEvent{.Pos = {3, 5}});
    wait(70);
    publish(MoveCameraToMaxScrollEvent{.Instant = true});
    EXPECT_EQ(scrolled(), end);
}

TEST_F(CameraTest, AMoveThatWaitsForTheFingerIsForgottenWithALaterOne) {
    press({540, 960});
    publish(MoveCameraToPosEvent{.Pos = {3, 12}});
    publish(MoveCameraToMaxScrollEvent{.Instant = true});
    const float end = scrolled();
    release();
    wait(70);
    EXPECT_EQ(scrolled(), end);
}

TEST_F(CameraTest, ALevelBeginsAtTheRowOfItsBase) {
    publish(MoveCameraToPosEvent{.Pos = {3, 30}});
    startLevel(40, 0);
    const float height = at(3, 0).y;
    EXPECT_EQ(scrolled(), 0);
    EXPECT_EQ(*InputService::BlockTouchInputs, 0);
    startLevel(40, 17);
    wait(70);
    EXPECT_NEAR(at(3, 17).y, height, 250) << "seen at about the same place";
}

TEST_F(CameraTest, IsOffWhileAScreenCoversTheWorld) {
    std::string heard;
    struct Hearer : LivingObject {
        Hearer(Event<bool>& event, std::string& heard) {
            on(event, [&heard](bool isOn) { heard += isOn ? "on " : "off "; });
        }
        ~Hearer() override { end(); }
    } hearer(camera.OnCameraUpdated, heard);
    camera.DeactivateCamera();
    camera.DeactivateCamera();
    EXPECT_FALSE(view.enabled());
    camera.ActivateCamera();
    EXPECT_FALSE(view.enabled());
    camera.ActivateCamera();
    EXPECT_TRUE(view.enabled());
    camera.DeactivateCamera();
    camera.DeactivateCamera();
    camera.ActivateCamera(true);
    EXPECT_TRUE(view.enabled());
    camera.DeactivateCamera();
    EXPECT_FALSE(view.enabled()) << "none is left over";
    EXPECT_EQ(heard, "off on off on off ");
}

TEST_F(CameraTest, TheWheelObeysTheBlockOfScrollingAndTurnsNothingBehindAPanel) {
    auto& panel = *new SceneObject(scope, "Panel");
    panel.add<Canvas>();
    SceneObject& cover = panel.addChild("Cover");
    cover.add<Image>();
    cover.add<UIInputBlocker>();
    Rectangle::of(cover).setSize({1080, 1920});
    panel.get<Canvas>()->layOut();
    const struct {
        bool isBlocked, isCovered;
    } cases[] = {{true, false}, {false, true}, {false, false}};
    for (const auto& each : cases) {
        std::optional<InputBlockerHolder> block;
        if (each.isBlocked) block.emplace(*InputService::BlockMapScroll);
        panel.setActive(each.isCovered);
        finger.turnWheel(1);
        wait(30);
        EXPECT_EQ(scrolled() > 0, !each.isBlocked && !each.isCovered);
    }
    wait(300);  // until the scrolling has stopped
    const float before = scrolled();
    panel.add<FloatingLayer>();
    panel.setActive(true);
    finger.turnWheel(1);
    wait(30);
    EXPECT_GT(scrolled(), before) << "a sign over the level moves with it";
}

TEST_F(CameraTest, TheSwingOfAScrollEndsWithAJumpOrANewLevel) {
    for (const bool isNewLevel : {true, false}) {
        finger.turnWheel(isNewLevel ? 3 : -3);
        wait(2);
        isNewLevel ? startLevel(40) : publish(MoveCameraToMaxScrollEvent{.Instant = true});
        const float row = scrolled();
        wait(30);
        EXPECT_EQ(scrolled(), row) << isNewLevel;
    }
}
