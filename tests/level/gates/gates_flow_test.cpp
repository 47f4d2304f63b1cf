#include <gtest/gtest.h>

#include "account/api/AccountPanelIds.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/IncomeGeneratorData.h"
#include "core/save/data/LevelState.h"
#include "engine/animation/animator.h"
#include "engine/canvas/canvas.h"
#include "engine/particles/canvas_particle_painter.h"
#include "engine/particles/particle_system.h"
#include "engine/world/world_view.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/ActivationMessages.h"
#include "level/api/GateMessages.h"
#include "level/api/GlobalActivationEvent.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/gates/CheckPointStatService.h"
#include "level/gates/GateModel.h"
#include "level/gates/GateVisualStates.h"
#include "level/grid/LevelGridState.h"
#include "level/small_quarry.h"
#include "presentation/api/CameraMessages.h"
#include "presentation/api/WorldUIMessages.h"
#include "presentation/camera/CameraController.h"

namespace {
using Kind = ActivationObjectTypes;

void activate(GridVector cell, Kind kind) { publish(ActivationFromUiEvent{cell, kind}); }

void openCheckpoint(SmallQuarry& game) {
    game.dig(game.Building);
    game.dig(game.Checkpoint);
    activate(game.Building, Kind::Factory);
    activate(game.Checkpoint, Kind::Checkpoint);
}

// Returns the names of the visible parts of the gate's model.
std::string look(SmallQuarry& game, GridVector gate) {
    std::string seen;
    for (const char* part : {"Shut", "Ready", "Swinging"}) {
        const auto* states = game.gate(gate).Model()->object().getBelow<GateVisualStates>();
        if (states->object().child(part)->active()) seen += part;
    }
    return seen;
}

double damageOf100(SmallQuarry& game) {
    return game.service<CheckPointStatService>().ModifyValue(CheckPointStatTypes::CheckPointWorkerDps, 100);
}
}  // namespace

TEST(Gates, ACheckpointWaitsForItsBuildingsAndGrantsItsBonusesOnce) {
    SmallQuarry game;
    const auto cameraRow = [&] { return game.service<CameraController>().WorldCamera->object().position().z; };
    const float firstRow = cameraRow();
    const auto& opened = game.record<GateOpenedEvent>();
    const auto& shakes = game.record<CameraShakeEvent>();
    const int limit = game.service<LevelGridState>().MaxBaseOccupiedLimit();
    game.dig(game.Checkpoint);
    EXPECT_TRUE(game.gate(game.Checkpoint).ReadyToOpen());
    ASSERT_EQ(shakes.size(), 1u);
    EXPECT_EQ(shakes[0].OverrideCameraShakeType, CameraShakeTypes::CheckPointCleared);
    activate(game.Checkpoint, Kind::Checkpoint);
    EXPECT_TRUE(opened.empty()) << "the building before it does not run";

    game.dig(game.Building);
    activate(game.Building, Kind::Factory);
    for (const Kind other : {Kind::Factory, Kind::MetaObstacle}) activate(game.Checkpoint.WithX(6), other);
    EXPECT_TRUE(opened.empty()) << "something else in its row was activated";
    game.lookAt(game.Checkpoint.ToVec3XZ());
    game.picture("gate_ready");

    const auto& buildings = game.service<IncomeGeneratorFactory>();
    const double income = buildings.CurrentTotalIncomePerSecond();
    for (int i = 0; i < 2; ++i) activate(game.Checkpoint, Kind::Checkpoint);
    EXPECT_DOUBLE_EQ(buildings.CurrentTotalIncomePerSecond(), income * 1.25);
    for (const char* moment : {"gate_swings", "gate_open", "gate_gone"}) {
        game.wait(0.5);
        game.picture(moment);
    }
    ASSERT_EQ(opened.size(), 1u);
    EXPECT_TRUE(opened[0].PlayTransition);
    EXPECT_EQ(damageOf100(game), 125);

    game.kill();
    game.start();
    ASSERT_EQ(opened.size(), 2u);
    EXPECT_FALSE(opened[1].PlayTransition);
    EXPECT_EQ(damageOf100(game), 125);
    EXPECT_GT(cameraRow(), firstRow + 3) << "the player is shown the base, not the beginning";
    const auto& grid = game.service<LevelGridState>();
    EXPECT_EQ(grid.MaxBaseOccupiedLimit(), limit + 1);
    EXPECT_TRUE(grid.IsGridPositionEmpty(game.Checkpoint));
    EXPECT_EQ(grid.MaxOccupiedZ(), game.FinalGate.z);
    EXPECT_GT(grid.TryGetAvailableSpawnLocation()->z, game.Checkpoint.z);
    EXPECT_EQ(game.service<GateFactory>().NextGate(), &game.gate(game.FinalGate));
    EXPECT_EQ(game.gate(game.Checkpoint).Model()->object().getBelow<Animator>(false), nullptr)
        << "nothing is left of it";
}

// A game update may add a building in front of a gate that the player has already opened.
TEST(Gates, ThatWereOpenedStayOpenWhenTheMapChanges) {
    SmallQuarry game;
    openCheckpoint(game);
    auto& buildings =
        game.account().MainCampaignData->CurrentLevelState->AllIncomeGeneratorData->IncomeGeneratorDataList;
    ASSERT_EQ(std::erase_if(buildings, [&](const auto& each) { return each->IdPos == game.Building; }), 1u);
    game.expectError("none for building");
    game.restart();
    EXPECT_TRUE(game.gate(game.Checkpoint).Opened());
    EXPECT_TRUE(game.service<LevelGridState>().TryGetAvailableSpawnLocation()) << "nobody could be hired";
}

TEST(Gates, ALevelThatWasClosedDuringItsCelebrationCanStillBeLeft) {
    SmallQuarry game({.startsByHand = true});
    const auto& fog = game.record<UpdateWorldUIVisuabilityEvent>();
    game.start();
    openCheckpoint(game);
    ASSERT_FALSE(fog.empty());
    EXPECT_FALSE(fog.back().ForceShow);
    EXPECT_EQ(fog.back().AllowedViewZPos, game.FinalGate.z + 1.5f);

    game.dig(game.FinalGate);
    activate(game.FinalGate, Kind::Gate);
    EXPECT_TRUE(fog.back().ForceShow);
    game.wait(0.9);
    game.picture("last_gate_opens");
    SceneObject& gate = game.gate(game.FinalGate).Model()->object();
    EXPECT_GT(gate.child("LastGate/Celebration/Left")->get<ParticleSystem>()->count(), 0);
    EXPECT_TRUE(CanvasParticlePainter::of(gate).object().get<Canvas>()->enabled()) << "the confetti is seen";
    game.kill();
    game.start();
    EXPECT_EQ(game.level(), 1);
    EXPECT_TRUE(fog.back().ForceShow);

    activate(game.FinalGate, Kind::Gate);
    game.wait(1);
    game.backToLevel();
    EXPECT_EQ(game.level(), 2);
    EXPECT_EQ(damageOf100(game), 100);
    EXPECT_FALSE(fog.back().ForceShow);
}

TEST(Gates, WhatHappensToOneBehindAPopupIsShownWhenThePlayerSeesIt) {
    SmallQuarry game;
    game.dig(game.Building);
    activate(game.Building, Kind::Factory);
    game.backToLevel();
    game.tap(TollmarkPanelIds::HUD, "Settings");
    game.waitFor(TollmarkPanelIds::POPUP_SETTINGS);
    game.dig(game.Checkpoint);
    game.wait(0.5);
    EXPECT_EQ(look(game, game.Checkpoint), "Shut");
    activate(game.Checkpoint, Kind::Checkpoint);
    game.wait(0.5);
    EXPECT_EQ(look(game, game.Checkpoint), "Shut");
    game.backToLevel();
    game.wait(0.1);
    EXPECT_EQ(look(game, game.Checkpoint), "Swinging");
}

TEST(Gates, TheLastOneStaysOpenThoughItWasDugFreeBehindAPopup) {
    SmallQuarry game;
    openCheckpoint(game);
    game.backToLevel();
    game.tap(TollmarkPanelIds::HUD, "Settings");
    game.waitFor(TollmarkPanelIds::POPUP_SETTINGS);
    game.dig(game.FinalGate);
    game.back();
    activate(game.FinalGate, Kind::Gate);  // while the popup is still fading out
    game.wait(1);
    EXPECT_EQ(look(game, game.FinalGate), "Swinging");
    game.backToLevel();
}

TEST(Gates, TheSimulatedPlayerOpensOnlyThoseThatAreDugFree) {
    SmallQuarry game;
    game.dig(game.Building);
    publish(GlobalActivationEvent());
    EXPECT_FALSE(game.gate(game.Checkpoint).Opened());
    game.dig(game.Checkpoint);
    for (int i = 0; i < 2; ++i) publish(GlobalActivationEvent());
    EXPECT_EQ(game.service<LevelGridState>().TotalGatesOpened(), 1);
}
