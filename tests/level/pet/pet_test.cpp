#include <gtest/gtest.h>

#include <algorithm>

#include "ads/api/VizeDozidMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/time/TimeMessages.h"
#include "engine/animation/animator.h"
#include "engine/canvas/image.h"
#include "engine/input/pointer.h"
#include "engine/world/model_view.h"
#include "engine/world/world_view.h"
#include "events/api/EventsPanelIds.h"
#include "events/bonerace/JubbleBoneRaceService.h"
#include "level/api/ActivationMessages.h"
#include "level/api/GlobalActivationEvent.h"
#include "level/api/LevelLayoutSet.h"
#include "level/api/PetMessages.h"
#include "level/api/PickupMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/gates/GateFactory.h"
#include "level/grid/LevelGridState.h"
#include "level/hidden_pickup.h"
#include "level/layout/LevelKit.h"
#include "level/layout/LevelLayout.h"
#include "level/markers/IMovableMarkerView.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleModel.h"
#include "level/pet/PetWumbleActivation.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/pet/PetWumbleInstance.h"
#include "level/pet/PetWumbleModel.h"
#include "level/ui/floating_views.h"
#include "level/workers/WorkerFactory.h"
#include "presentation/camera/CameraController.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/cards/CardService.h"
#include "rewards/cards/CardSettings.h"
#include "support/driver.h"
#include "ui/api/PopupMessages.h"

namespace {
// A level with a gate directly in front of the workers. Behind the gate are free cells, and hard obstacles in the shape
// of a cross.
ContentTexts petLevel() {
    ContentTexts content = oneLevel("");
    content["levels/Only.json"] =
        R"({"type": "LevelLayout", "BackgroundAddressableId": "levels/lands/meadow/Land", "Map": [
        "#EEEEE#", "#EEEEE#", ".......", "...o...", "..ooo..", "...o...", ".......", ".......", ".......",
        "#GGGGG#", "#GGGGG#", ".......", ".......", "....... 12"],
        "Legend": {"o": {"Obstacle": {"LevelIndex": 12}}, "#": {"Barrier": {}},
            "G": {"Gate": {"Size": {"x": 5, "z": 2}, "GateVariation": "CheckPoint"}},
            "E": {"Gate": {"Size": {"x": 5, "z": 2}, "GateVariation": "EndOfLevel", "IsFinalGate": true}}}})";
    // There must be another level, because the final gate of the last level pays no bone.
    content["levels/MainLevels.json"] = R"({"type": "LevelLayoutSet", "VisualLayout": "levels/SweetsTheme",
        "levels": ["levels/Only", "levels/main/Level02"]})";
    content["settings/core/Unlocks.json"] = R"({"type": "SystemUnlockingSettings",
        "AllSystemLevelUnlocks": [{"SystemToUnlock": "JubbleBoneRace", "LevelToUnlock": 1}]})";
    return content;
}

// Records whether this cell was ever free when the number of workers changed. A waiting box would land there at once.
struct WaitsForRoomAt : LivingObject {
    explicit WaitsForRoomAt(GridVector cell) : cell(cell) {
        on([this](const WorkerCountChangedEvent&) {
            hasCome |= ServiceUtilities::GetServiceItem<IGridStateInfoProvider>().CheckSpawnPosition(this->cell);
        });
    }
    GridVector cell;
    bool hasCome = false;
};

constexpr GridVector Cross{3, 9};
struct PetGame : Driver {
    PetGame() : Driver({.content = petLevel()}) {}
    PetWumbleInstance& pet() { return *service<PetWumbleFactory>().MainPetWumbleInstance(); }
    WorkerFactory& workers() { return service<WorkerFactory>(); }
    ObstacleFactory& obstacles() { return service<ObstacleFactory>(); }
    float secondsLeft() { return service<JubbleBoneRaceService>().GetPetSecondsRemaining(); }
    bool seesRival() { return service<PetWumbleActivation>().Rival().IsSeen(); }
    void openGate() {
        obstacles().DestroyObstacle({1, 3});
        wait(0.5);
        RewardResultsList won;
        publish(PreActivationFromUiEvent{.ObjectType = ActivationObjectTypes::Checkpoint, .Won = won});
        publish(GlobalActivationEvent());
    }
    void bringPet() {
        openGate();
        waitUntil("the pet", [this] { return pet().IsActive(); });
        wait(2);
    }
    void endItsTime() {
        account().MainCampaignData->JubbleBonesSaveData->PetExpireDateTime = now() - TimeSpan::FromSeconds(5);
    }
    void addWorker(GridVector cell, int level) {
        workers().CreateNewWorkerInstance(level, RewardBoxTypes::None, cell, -1, true);
        wait(0.5);
    }
    Vec2 onScreen(Vec3 place) { return service<CameraController>().WorldCamera->toScreen(place + Vec3{0, 0.4f, 0}); }
    void expectAtHome(float row) {
        EXPECT_FALSE(pet().IsActive());
        EXPECT_LT(pet().Pos().x, 0);
        EXPECT_LT(length(pet().ModelWorldPosition() - Vec3{0, 0.5f, row}), 0.01f);
        EXPECT_FALSE(seesRival());
    }
};
}  // namespace

TEST(ThePet, IsSentToWorkByATapLikeAWorker) {
    PetGame game;
    game.bringPet();
    game.wait(2);
    ASSERT_FALSE(game.pet().TargetPos());
    game.tapScreen(game.onScreen(game.pet().ModelWorldPosition()));
    game.wait(1);
    EXPECT_TRUE(game.pet().TargetPos());
}

TEST(ThePet, ComesAfterAGateDigsSplashesAndLeavesAWorkerBehind) {
    PetGame game;
    game.expectAtHome(-4.5f);
    const auto& pats = game.record<OnWorkerPatEvent>();
    for (int i = 0; i < 2; ++i) game.tapScreen(game.onScreen(game.pet().ModelWorldPosition()));
    EXPECT_EQ(pats.size(), 1u);
    game.wait(0.3);
    game.picture("pet_at_home");
    game.wait(3);
    game.tapScreen(game.onScreen(game.pet().ModelWorldPosition()), 0.5);
    EXPECT_EQ(pats.size(), 1u) << "that was too long for a pat";

    game.openGate();
    const double began = game.time();
    game.waitUntil("the pet", [&] { return game.pet().IsActive(); });
    EXPECT_LT(game.time() - began, 2) << "it waited for a jump that never came";
    game.wait(2);
    EXPECT_NEAR(game.secondsLeft(), 48 * 3600, 10);
    EXPECT_TRUE(game.seesRival());
    const auto& hits = game.record<ObstacleOnHitEvent>();
    game.drag(game.pet().Pos(), {3, 7});
    game.wait(1.1);
    game.picture("pet_at_work");
    EXPECT_TRUE(std::ranges::count(hits, Cross, &ObstacleOnHitEvent::ObstaclePosId)) << "its splash is not seen";
    const double dps =
        2 * game.workers().GetTotalDirectDPSWithAllBonusesAdded(game.workers().GetWorkerDirectDPSAtLevel(0));
    for (int start = 0; start < 2; ++start) {
        EXPECT_DOUBLE_EQ(game.obstacles().TryGetAtPosition({3, 8})->CurrentTotalDPSApplied(), dps);
        EXPECT_DOUBLE_EQ(game.obstacles().TryGetAtPosition(Cross)->CurrentTotalDPSApplied(), dps / 4);
        game.restart(TimeSpan::FromMinutes(1));
    }

    game.restart(TimeSpan::FromHours(51));
    game.wait(1);
    game.expectAtHome(3);
    ASSERT_EQ(game.workers().TotalActiveWorkers(), 1);
    EXPECT_EQ(game.workers()[0].TargetPos(), (GridVector{3, 8}));
    const ObstacleInstance& bitten = *game.obstacles().TryGetAtPosition({3, 8});
    const double petSeconds = 48 * 3600, workerSeconds = 51 * 3600 + 2 * 60 - petSeconds;
    EXPECT_NEAR((bitten.MaxHealth - bitten.HealthLeft()) / dps, petSeconds + workerSeconds / 2, 20)
        << "the worker in its place is half as strong";
    game.kill();
    game.start();
    EXPECT_EQ(game.workers().TotalActiveWorkers(), 1);
    game.expectAtHome(3);
}

TEST(ThePet, SplashesTheCellBehindItsTargetInEachDirection) {
    PetGame game;
    game.bringPet();
    for (const GridVector side : {GridVector{0, 1}, {1, 0}, {-1, 0}, {0, -1}}) {
        game.pet().SetPositionAndTarget(Cross + side + side, Cross + side, true);
        EXPECT_GT(game.obstacles().TryGetAtPosition(Cross)->CurrentSplashDPSApplied(), 0);
        EXPECT_EQ(game.obstacles().TryGetAtPosition(Cross - side)->CurrentSplashDPSApplied(), 0);
    }
    game.pet().ResetTarget();
    EXPECT_EQ(game.obstacles().TryGetAtPosition(Cross)->CurrentSplashDPSApplied(), 0);
}

// The preview of a time skip must consider that the pet's splash damage hits the obstacle behind its target only until
// the target breaks. From then on, a worker at the obstacle behind digs alone, and more slowly.
TEST(ThePet, SkippedTimePromisesBehindItsSweetWhatItDoes) {
    using TollmarkPanelIds::POPUP_INVENTORY_USE;
    for (const bool isHelped : {false, true}) {
        PetGame game;
        game.bringPet();
        game.pet().SetPositionAndTarget({3, 7}, GridVector{3, 8}, true);
        if (isHelped) {
            game.obstacles().DestroyObstacle({2, 9});
            game.wait(0.5);
            game.addWorker({2, 9}, 0);
            game.workers()[0].SetPositionAndTarget({2, 9}, Cross, true);
        }
        for (const auto& [cell, minutes] : {std::pair(GridVector{3, 8}, 18), {Cross, 58}}) {
            ObstacleInstance& obstacle = *game.obstacles().TryGetAtPosition(cell);
            obstacle.SetHealthLeft(obstacle.CurrentTotalDPSApplied() * minutes * 60);
        }
        publish(UIShowInventoryUsePopupEvent{.TargetPos = Cross});
        game.waitFor(POPUP_INVENTORY_USE);
        game.wait(1);
        const int skips = std::stoi(game.text(POPUP_INVENTORY_USE, "TimeSkips/Count"));
        EXPECT_EQ(skips, isHelped ? 8 : 2);
        SceneObject& view = viewOver(game.obstacles().TryGetAtPosition(Cross)->Model()->object(), "Health");
        EXPECT_EQ(view.child("Complete")->active(), isHelped);
        publish(
            TriggerTimeSkipEvent{.SecondsToSkip = skips * 600., .TimeSkipMethod = TimeSkipMethodTypes::TimeSkipItem});
        EXPECT_EQ(!game.obstacles().TryGetAtPosition(Cross), isHelped);
    }
}

TEST(ThePet, MeetsAWorker) {
    constexpr GridVector place{3, 7};
    for (const bool petIsDragged : {true, false}) {
        for (const bool areEqual : {true, false}) {
            SCOPED_TRACE(format("dragged {}, equal {}", petIsDragged, areEqual));
            PetGame game;
            game.bringPet();
            game.drag(game.pet().Pos(), petIsDragged ? GridVector{5, 6} : place);
            game.addWorker(petIsDragged ? place : GridVector{5, 6}, areEqual ? 0 : 3);
            const WaitsForRoomAt newcomer{place};
            game.drag({5, 6}, place);
            game.wait(0.5);
            EXPECT_EQ(game.pet().LevelIndex(), areEqual ? 1 : 0);
            ASSERT_EQ(game.workers().TotalActiveWorkers(), areEqual ? 0 : 1);
            const WorkerInstanceBase& there = areEqual || petIsDragged ? game.pet() : game.workers()[0];
            EXPECT_EQ(there.Pos(), place);
            EXPECT_EQ(there.TargetPos(), (GridVector{3, 8}));
            if (!areEqual) EXPECT_NE(game.pet().Pos(), game.workers()[0].Pos());
            EXPECT_FALSE(newcomer.hasCome);

            game.pet().ResetTarget();
            game.frame();
            game.pet().SetFallAsleep(false);
            game.wait(1);
            const auto* animator = game.pet().Model()->object().child("Art")->getBelow<Animator>();
            EXPECT_EQ(animator->state().name, NameHash("Sleep")) << "it snores like any worker without work";
        }
    }
}

TEST(ThePet, GoesHomeWhateverItIsDoingWhenItsTimeEnds) {
    enum Doing { Dragged, Jumping, Waiting };
    for (const Doing doing : {Dragged, Jumping, Waiting}) {
        SCOPED_TRACE(int(doing));
        PetGame game;
        std::optional<GridVector> cell;
        if (doing == Dragged) {
            game.bringPet();
            cell = game.pet().Pos();
            Pointer::current().press(game.onScreen(cell->ToVec3XZ()));
            game.frame();
            Pointer::current().move(game.onScreen({1, 0, 7}));
            game.wait(0.3);
            ASSERT_TRUE(game.pet().Model()->IsDragging());
        } else {
            game.openGate();
            for (int i = 0; doing == Waiting && i < 7 * 12; ++i)
                game.workers().CreateNewWorkerInstance(i, RewardBoxTypes::NormalBox, {i % 7, i / 7}, -1, true);
            game.wait(1);
            ASSERT_EQ(game.pet().IsJumping(), doing == Jumping);
        }
        const auto& spawned = game.record<WorkerSpawnedEvent>();
        game.endItsTime();
        game.wait(3);
        Pointer::current().release();
        game.tap(TollmarkPanelIds::POPUP_PET_WUMBLEGONE, "Later");
        game.wait(1);
        game.expectAtHome(3);
        EXPECT_EQ(spawned.size(), doing == Waiting ? 0u : 1u);
        if (cell) EXPECT_TRUE(game.workers().TryGetWorkerAtPosition(*cell));
        EXPECT_EQ(game.whatIsHeld(), "");
    }
}

// When the pet goes home, it leaves a worker of its level behind. If the player holds a worker of the same level over
// the pet, the two workers merge. A worker of another level only pushes the pet aside.
TEST(ThePet, GoesHomeFromUnderAWorkerThatIsHeldOverIt) {
    for (const int level : {3, 0}) {
        SCOPED_TRACE(level);
        PetGame game;
        game.bringPet();
        game.drag(game.pet().Pos(), {4, 6});
        game.addWorker({2, 6}, level);
        Pointer::current().press(game.onScreen({2, 0, 6}));
        game.frame();
        Pointer::current().move(game.onScreen({4, 0, 6}));
        game.wait(0.3);
        publish(DeactivatePetWumbleEvent());
        game.wait(2);
        if (level != 0) Pointer::current().move(game.onScreen({2, 0, 5}));
        game.wait(0.3);
        Pointer::current().release();
        game.wait(1);
        game.expectAtHome(3);
        EXPECT_EQ(game.pet().TargetPos(), std::nullopt);
        ASSERT_EQ(game.workers().TotalActiveWorkers(), level == 0 ? 1 : 2);
        EXPECT_EQ(game.workers()[0].LevelIndex(), level == 0 ? 1 : 3);
    }
}

TEST(ThePet, LandsBesideWhoeverWasPutDownWhereItJumps) {
    for (const bool isABomb : {false, true}) {
        SCOPED_TRACE(isABomb);
        PetGame game;
        game.openGate();
        game.waitUntil("the jump", [&] { return game.pet().IsJumping(); });
        const GridVector cell = game.pet().Pos();
        if (isABomb)
            game.service<DareDirisFactory>().CreateDareDiriInstance(3, RewardBoxTypes::None, cell, {});
        else
            game.addWorker(cell, 3);
        game.waitUntil("the pet", [&] { return game.pet().IsActive(); });
        game.wait(1);
        EXPECT_NE(game.pet().Pos(), cell);
        EXPECT_LE((game.pet().Pos() - cell).sqrMagnitude(), 2);
        EXPECT_EQ(game.pet().ModelWorldPosition(), game.pet().Pos().ToVec3XZ());
        const auto* there = game.service<IGridStateInfoProvider>().TryGetMarkerAt(cell);
        ASSERT_TRUE(there);
        EXPECT_EQ(there->LevelIndex(), 3);
    }
}

TEST(ThePet, LandsOnNobodyWhereAllElseIsLittered) {
    PetGame game;
    game.openGate();
    game.waitUntil("the jump", [&] { return game.pet().IsJumping(); });
    const GridVector cell = game.pet().Pos();
    game.addWorker(cell, 3);
    const auto& grid = game.service<IGridStateInfoProvider>();
    while (const auto free = grid.TryGetAvailableSpawnLocation({}, true))
        publish(SpawnLevelCurrencyEvent{.Amount = 1, .Pos = *free});
    game.waitUntil("the pet", [&] { return game.pet().IsActive(); });
    EXPECT_NE(game.pet().Pos(), cell);
}

TEST(ThePet, ComesLikeANewWorkerOrAsItLeftAndLeavesOneOfItsLevel) {
    PetGame game;
    game.workers().CurrentWorkforceData()->SpawnerLevelIndex = 3;
    game.bringPet();
    const int level = game.pet().LevelIndex();
    EXPECT_GE(level, 3);
    EXPECT_EQ(level, game.workers().GetSpawnLevel());

    game.addWorker({5, 6}, level);
    const ModelView& look = *game.pet().Model()->object().child("Art")->getBelow<ModelView>();
    const float usualOutline = look.outline();
    game.lookAt({5, 0, 6});
    Pointer::current().press(game.onScreen({5, 0, 6}));
    game.frame();
    Pointer::current().move(game.onScreen({4, 0, 6}));
    game.wait(0.3);
    EXPECT_GT(look.outline(), usualOutline) << "it would merge with the worker that is held";
    Pointer::current().release();
    game.wait(0.5);
    game.drag({4, 6}, game.pet().Pos());

    publish(DeactivatePetWumbleEvent());
    publish(ActivatePetWumbleEvent{.UseLastKnownIndex = true});  // while the pet is still on its way home
    game.waitUntil("the pet", [&] { return game.pet().IsActive(); });
    EXPECT_EQ(game.pet().LevelIndex(), level + 1);
    ASSERT_EQ(game.workers().TotalActiveWorkers(), 1);
    EXPECT_EQ(game.workers()[0].LevelIndex(), level + 1);

    game.grant(CurrencyTypes::Gem, 1000);
    game.endItsTime();
    game.tap(TollmarkPanelIds::POPUP_PET_WUMBLEGONE, "Wake");
    game.kill();  // before the pet arrives
    game.start();
    game.waitUntil("the pet", [&] { return game.pet().IsActive(); });
    EXPECT_EQ(game.pet().LevelIndex(), level + 1);

    Asset<CardData>("GameData/rewards/cards/PetBowlCard")->StatValueDefinition = {{2.7}};
    publish(GrantCardsEvent{{{"PetBowlCard", 1}}});
    publish(DeactivatePetWumbleEvent());
    publish(ActivatePetWumbleEvent());
    game.waitUntil("the pet", [&] { return game.pet().IsActive(); });
    EXPECT_EQ(game.pet().LevelIndex(), game.workers().GetSpawnLevel() + 2);

    game.workers().CurrentWorkforceData()->SpawnerLevelIndex += 9;
    publish(DeactivatePetWumbleEvent());
    publish(ActivatePetWumbleEvent{.UseLastKnownIndex = true});
    game.waitUntil("the pet", [&] { return game.pet().IsActive(); });
    EXPECT_EQ(game.pet().LevelIndex(), game.workers().GetSpawnLevel() + 2) << "never weaker than one that comes freely";
}

TEST(ThePet, IsOfTheSameLevelHoweverOftenTheWindowIsClosedWhileItJumps) {
    for (const bool isPaidFor : {true, false}) {
        SCOPED_TRACE(isPaidFor);
        PetGame game;
        publish(GrantCardsEvent{{{"PetBowlCard", 1}}});
        const double bonus = *game.service<CardService>().TryGetStatCardValue(CardStatTypes::VudOdudaBaseLevelIncrease);
        ASSERT_GE(bonus, 1);
        game.bringPet();
        game.service<PetWumbleFactory>().MainPetWumbleData()->LevelIndex = 9;
        game.grant(CurrencyTypes::Gem, 1000);
        game.endItsTime();
        game.tap(TollmarkPanelIds::POPUP_PET_WUMBLEGONE, isPaidFor ? "Wake" : "Later");
        if (!isPaidFor) game.account().MainCampaignData->JubbleBonesSaveData->PetReadyToActivate = true;
        game.backToLevel();
        for (int closings = 0; closings < 3; ++closings) {
            game.waitUntil("the jump", [&] { return game.pet().IsJumping(); });
            game.restart();
        }
        game.waitUntil("the pet", [&] { return game.pet().IsActive(); });
        const int hired = game.workers().CurrentSpawnerLevelIndex();
        EXPECT_EQ(game.pet().LevelIndex(), (isPaidFor ? 9 : hired) + int(bonus));

        game.endItsTime();
        game.tap(TollmarkPanelIds::POPUP_PET_WUMBLEGONE, "Later");
        game.account().MainCampaignData->JubbleBonesSaveData->PetReadyToActivate = true;
        game.backToLevel();
        game.waitUntil("the pet", [&] { return game.pet().IsActive(); });
        EXPECT_EQ(game.pet().LevelIndex(), hired + int(bonus)) << "this time nobody has paid";
    }
}

TEST(ThePet, LeavesItsGoldenBadgeToNobody) {
    PetGame game;
    const auto badge = [](const WorkerInstanceBase& worker) {
        return worker.Model()->MarkerUI()->RectTransform()->object().child("Badge/Face")->get<Image>()->color();
    };
    game.bringPet();
    const Color golden = badge(game.pet());
    game.endItsTime();
    game.tap(TollmarkPanelIds::POPUP_PET_WUMBLEGONE, "Later");
    for (int x = 0; x < 3; ++x) game.addWorker({x, 6}, x);
    ASSERT_GE(game.workers().TotalActiveWorkers(), 3);
    for (int i = 0; i < game.workers().TotalActiveWorkers(); ++i) EXPECT_FALSE(badge(game.workers()[i]) == golden);
}

TEST(ThePet, HidesWhereItHasNoPostToGoHomeTo) {
    PetGame game;
    game.bringPet();
    for (PetWumbleOutlookPost* post : game.service<LevelKit>().WallContainer->allBelow<PetWumbleOutlookPost>())
        post->object().destroy();
    game.endItsTime();
    game.wait(1);
    EXPECT_FALSE(game.pet().Model()->object().active());
    EXPECT_EQ(game.workers().TotalActiveWorkers(), 1);
}

TEST(ThePet, KeepsItsTimeFromTheLastGateOn) {
    PetGame game;
    game.bringPet();
    const auto& puffs = game.record<EvilWumbleDisappearingAudioEvent>();
    game.lookAt({3, 0, 12});
    game.picture("pet_rival");
    game.tapScreen(game.onScreen({-0.3f, 0.6f, 12}));  // taps the rival's face
    game.waitFor(TollmarkPanelIds::POPUP_PET_WUMBLEEVILBONEINFO);
    game.backToLevel();
    game.obstacles().DestroyObstacle({1, 12});
    game.wait(1.6);
    game.picture("pet_rival_vanishing");
    game.wait(1);
    EXPECT_EQ(puffs.size(), 1u);
    EXPECT_FALSE(game.seesRival());
    game.restart(TimeSpan::FromHours(3));
    game.wait(1);
    EXPECT_NEAR(game.account().MainCampaignData->JubbleBonesSaveData->PauseSeconds, 48 * 3600, 10);
    EXPECT_TRUE(game.pet().IsActive());
}

TEST(ThePet, HasARivalWhoLeavesATapToTheRewardThatHasHoppedBeforeHim) {
    PetGame game;
    game.bringPet();
    constexpr GridVector coin{0, 11};  // directly in front of the rival
    game.addWorker(coin - GridVector::forward, 0);
    game.lookAt({3, 0, 12});
    EXPECT_TRUE(takesWhereItHopped(game, coin));
    EXPECT_FALSE(game.shows(TollmarkPanelIds::POPUP_PET_WUMBLEEVILBONEINFO));
}

// The gate's obstacle breaks eight minutes after the player has left.
TEST(ThePet, KeepsItsTimeWhenTheLastGateBreaksWhileThePlayerIsAway) {
    PetGame game;
    game.bringPet();
    game.drag(game.pet().Pos(), {3, 7});
    game.addWorker({1, 11}, 0);
    const double petDps = game.obstacles().TryGetAtPosition({3, 8})->CurrentTotalDPSApplied();
    const ObstacleInstance& gate = *game.obstacles().TryGetAtPosition({1, 12});
    ASSERT_EQ(game.workers()[0].TargetPos(), gate.IdPos());
    const double secondsToDig = 8 * 60, left = game.secondsLeft() - secondsToDig;
    game.obstacles().TryGetAtPosition({1, 12})->SetHealthLeft(secondsToDig * gate.CurrentTotalDPSApplied());
    game.restart(TimeSpan::FromHours(3));
    game.wait(1);
    EXPECT_FALSE(game.obstacles().TryGetAtPosition({1, 12}));
    EXPECT_NEAR(game.account().MainCampaignData->JubbleBonesSaveData->PauseSeconds, left, 20);
    EXPECT_TRUE(game.pet().IsActive());
    const ObstacleInstance& bitten = *game.obstacles().TryGetAtPosition({3, 8});
    EXPECT_NEAR((bitten.MaxHealth - bitten.HealthLeft()) / petDps, 3 * 3600, 20) << "it digs on while its time stands";
}

// A lookout post for the pet can replace the barrier to the left of a gate, so each gate must have that barrier.
TEST(ThePet, HasAPostBesideEveryGateOfTheCampaign) {
    const Game game;
    for (const Asset<LevelLayout>& level : Asset<LevelLayoutSet>("levels/MainLevels")->levels) {
        for (const GateGridObject& gate : level->Gates) {
            EXPECT_EQ(std::ranges::count(level->Barriers, GridVector{0, gate.IdPos.z}, &GridObject::IdPos), 1)
                << level.name() << " " << gate.IdPos.z;
        }
    }
}

TEST(ThePet, APartnerForItSparesAFullBaseTheFreeWorker) {
    PetGame game;
    game.bringPet();
    const LevelGridState& grid = game.service<LevelGridState>();
    const auto& purchases = game.record<PurchaseWorkerEvent>();
    const int petLevel = game.service<PetWumbleFactory>().CurrentSpawnerLevelIndex();
    for (int i = 0; grid.TotalBaseOccupiedSlots() < grid.MaxBaseOccupiedLimit(); ++i)
        game.workers().CreateNewWorkerInstance(petLevel + i, RewardBoxTypes::None, {i % 7, i / 7}, -1, true);
    game.wait(1);
    ASSERT_FALSE(game.workers().HasAnyToMerge(-1));
    EXPECT_TRUE(purchases.empty());
}

TEST(ThePet, RisesByVizeDozidsMergesAndFindsWork) {
    PetGame game;
    game.bringPet();
    const int level = game.pet().LevelIndex();
    game.addWorker({0, 11}, level);
    game.addWorker({6, 11}, level + 1);
    publish(GrantVizeDozidEvent{60});
    game.wait(3);
    EXPECT_EQ(game.pet().LevelIndex(), level + 2);
    EXPECT_EQ(game.workers().TotalActiveWorkers(), 0);
    EXPECT_TRUE(game.pet().TargetPos());
}
