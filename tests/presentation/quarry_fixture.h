#pragma once
#include <gtest/gtest.h>

#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "engine/canvas/screen.h"
#include "engine/input/pointer.h"
#include "engine/scene/prefab.h"
#include "engine/world/world_view.h"
#include "presentation/api/CameraMessages.h"
#include "presentation/camera/CameraController.h"
#include "presentation/camera/CameraInput.h"
#include "presentation/input/InputService.h"
#include "presentation/input/InputSettings.h"
#include "support/log_recorder.h"

// An empty level with the game's real camera and input settings, and a simulated finger.
struct QuarryTest : testing::Test {
    Game game;
    LogRecorder log;
    Scope scope{"Root"};
    SceneObject& rig = spawn("views/CameraRig", scope);
    CameraController& camera = *rig.get<CameraController>();
    WorldView& view = *camera.WorldCamera;
    Pointer& finger = Pointer::current();

    QuarryTest() {
        scope.service<ActiveCampaign>();
        scope.service<ConfigService>();
        scope.get<ConfigService>().AddGlobalScriptables({Asset<InputSettings>("settings/presentation/InputSettings")});
        scope.existing<CameraInput, ICameraInputProvider>(*rig.get<CameraInput>());
        scope.eager<InputService>();
        scope.build();
        startLevel(40);
        game.frame(frame);
    }
    ~QuarryTest() override { EXPECT_EQ(log.text(), ""); }

    static constexpr double frame = 1 / 60.0;

    void startLevel(float furthest, int baseRow = 0) {
        publish(SetCameraMaxScrollDistEvent{.FurthestWorldObjectPosZ = furthest, .BasePositionZ = baseRow});
    }

    // With the current camera, at() converts a grid position to a screen point, and ground() a screen point to a
    // position on the ground.
    Vec2 at(float column, float row) const { return view.toScreen({column, 0, row}); }
    Vec3 ground(Vec2 screenPoint) const {
        Vec3 place;
        view.ray(screenPoint).meets({}, {0, 1, 0}, place);
        return place;
    }

    void press(Vec2 screenPoint) {
        finger.press(screenPoint);
        game.frame(frame);
    }
    // Moves the finger at constant speed, over this many frames.
    void move(Vec2 to, int frames = 1) {
        const Vec2 from = finger.position();
        for (int i = 1; i <= frames; ++i) {
            finger.move(lerp(from, to, float(i) / float(frames)));
            game.frame(frame);
        }
    }
    void release() {
        finger.release();
        game.frame(frame);
    }
    void wait(int frames) {
        for (int i = 0; i < frames; ++i) game.frame(frame);
    }
};
