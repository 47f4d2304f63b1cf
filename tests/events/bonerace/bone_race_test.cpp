#include <gtest/gtest.h>

#include <algorithm>

#include "analytics/api/ClaimAnalyticEvent.h"
#include "backend/remoteconfig/ScriptableObjectChangeTracker.h"
#include "core/config/ConfigService.h"
#include "debug/tester.h"
#include "events/api/EventsPanelIds.h"
#include "events/api/JubbleBoneRaceMessages.h"
#include "events/api/PetRaceRewards.h"
#include "events/bonerace/JubbleBoneRaceSettings.h"
#include "events/race_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/ActivationMessages.h"
#include "level/api/GateMessages.h"
#include "level/api/LevelLayoutSet.h"
#include "level/api/LevelPanelIds.h"
#include "level/api/MarkerMessages.h"
#include "level/api/ObstacleMessages.h"
#include "level/api/PetMessages.h"
#include "level/gates/GateFactory.h"
#include "level/gates/GateInstance.h"
#include "level/pet/PetWumbleActivation.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/pet/PetWumbleRival.h"
#include "level/small_quarry.h"
#include "level/ui/floating_views.h"
#include "level/workers/WorkerFactory.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/cards/CardSettings.h"
#include "rewards/granting/Reward.h"
#include "rewards/granting/SerializedRewards.h"
#include "rewards/ui/screen/reward_screen.h"
#include "shop/api/NotEnoughMessages.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/offers/offers.h"

using namespace TollmarkPanelIds;

namespace {
constexpr auto Gem = CurrencyTypes::Gem;

double petHoursLeft(Driver& game) { return petTimeLeft(game).TotalHours(); }

JubbleBoneRaceSettings& boneRaceSettings(Driver& game) {
    return *game.service<ConfigService>().GetDynamicConfig<JubbleBoneRaceSettings>();
}

void tapUntilStep(Driver& game, std::string_view step) {
    game.waitFor(POPUP_MULTIREWARDS);
    for (int taps = 0; !game.sees(POPUP_MULTIREWARDS, step); ++taps) {
        if (taps > 200) game.fail(format("The step {} never came", step));
        tapRewardScreen(game);
        game.wait(0.1);
    }
}
}  // namespace

TEST(BoneRace, AGateBringsThePetTheNextOnesPayAndItsTimeIsCarriedOn) {
    Driver game({.level = 3});
    setTrack(game, {1000, 2000, 4000});
    game.restart();
    EXPECT_EQ(game.text(HUD, "BoneRace/PetAway/Meter/Count"), "0/1");
    game.picture("bones_pet_away");
    game.tap(HUD, "BoneRace");
    EXPECT_EQ(game.text(POPUP_PETWUMBLEREWARDS, "PetAway/Text"), "Your pet joins you soon!") << "a lesson may bring it";
    game.backToLevel();

    openNextGate(game);
    tapUntilStep(game, "GateCleared");
    EXPECT_EQ(game.text(POPUP_MULTIREWARDS, "GateCleared/Tray/Meter/Count"), "0/1");
    game.wait(1.3);
    EXPECT_EQ(game.text(POPUP_MULTIREWARDS, "GateCleared/Tray/Meter/Count"), "1/1");
    tapUntilStep(game, "BoneUncovered");
    EXPECT_EQ(game.text(POPUP_MULTIREWARDS, "BoneUncovered/Message"), "Your pet digs with you for 2d");
    EXPECT_FALSE(game.sees(POPUP_MULTIREWARDS, "BoneUncovered/Bone")) << "none was won";
    game.backToLevel();
    game.waitUntil("the pet", [&] { return game.service<PetWumbleFactory>().IsPetWumbleActive(); });
    EXPECT_NEAR(petHoursLeft(game), 24 + 24, 0.01);
    EXPECT_EQ(savedBoneRace(game).JubbleBonesCollected, 0);

    const double gems = game.wallet(Gem);
    openNextGate(game);
    game.backToLevel();
    game.kill();
    game.start();
    EXPECT_NEAR(game.wallet(Gem), gems + 1000, 99) << "and what the gate's chest holds";
    EXPECT_NEAR(petHoursLeft(game), 24 + 24 + 24, 0.03);
    EXPECT_EQ(game.text(HUD, "BoneRace/PetOut/Count"), "1/3");
    game.picture("bones_pet_out");
    game.tap(HUD, "BoneRace");
    game.waitFor(POPUP_PETWUMBLEREWARDS);
    EXPECT_EQ(game.text(POPUP_PETWUMBLEREWARDS, "Scene/Count"), "1");
    EXPECT_FALSE(game.sees(POPUP_PETWUMBLEREWARDS, "PetAway"));
    EXPECT_EQ(game.text(POPUP_PETWUMBLEREWARDS, "PetOut/Text"), "Open gates in time to win bones");
    game.tap(POPUP_PETWUMBLEREWARDS, "Scene/Pet");
    EXPECT_EQ(game.text(POPUP_PETWUMBLEREWARDS, "Stats/Direct"), "200%");
    game.backToLevel();

    digToNextGate(game);
    EXPECT_FALSE(game.sees(HUD, "BoneRace/PetOut/PetTime"));
    game.restart(TimeSpan::FromHours(30));
    game.wait(1);
    ASSERT_TRUE(boneRaceOf(game).PetActive() && savedBoneRace(game).IsPaused());
    openNextGate(game);
    leaveThroughOpenedGate(game);
    EXPECT_NEAR(petHoursLeft(game), 4 * 24, 0.05);
    EXPECT_FALSE(savedBoneRace(game).IsPaused());
    EXPECT_EQ(savedBoneRace(game).JubbleBonesCollected, 2);
    EXPECT_NEAR(game.wallet(Gem), gems + 3000, 299);
}

TEST(BoneRace, WhoOpensAGateADayFindsABoneAtEach) {
    Driver game({.level = 5});
    openNextGate(game);
    game.backToLevel();
    game.waitUntil("the pet", [&] { return boneRaceOf(game).PetActive(); });
    game.restart(TimeSpan::FromHours(24));
    openNextGate(game);
    game.backToLevel();
    EXPECT_EQ(savedBoneRace(game).JubbleBonesCollected, 1);
}

TEST(BoneRace, AGatesPopupTellsThePetsHoursAndFollowsThem) {
    Driver game({.level = 3});
    publish(UIShowCheckpointActivatePopupEvent{.IdPos = game.service<GateFactory>().NextGate()->IdPos()});
    game.waitFor(POPUP_CHECKPOINT_ACTIVATE);
    EXPECT_EQ(game.text(POPUP_CHECKPOINT_ACTIVATE, "BoneRace/Value"), "2d") << "it wakes the pet";
    for (TownTimers& town : boneRaceSettings(game).TownTimers) town.TimeRequired = {5};
    publish(JubbleBoneRaceUpdatedEvent());
    EXPECT_EQ(game.text(POPUP_CHECKPOINT_ACTIVATE, "BoneRace/Value"), "10h");
}

TEST(BoneRace, BonesArePromisedOnlyUntilTheirRaceEnds) {
    Driver game({.level = 3});
    bringPet(game);
    ASSERT_GT(petHoursLeft(game), 6);
    savedBoneRace(game).RaceExpireDateTime = game.now() + TimeSpan::FromHours(5.5);
    publish(UIShowVudOdudaRewardsPopupEvent());
    game.waitFor(POPUP_PETWUMBLEREWARDS);
    EXPECT_TRUE(game.text(POPUP_PETWUMBLEREWARDS, "PetOut/Time").starts_with("5h"));
}

TEST(BoneRace, ALastGateThatIsOpenedAgainAfterAKillPaysNoSecondBone) {
    Driver game({.level = 3});
    setTrack(game, {1000, 2000, 4000});
    game.restart();
    for (int gate = 0; gate < 2; ++gate) {
        openNextGate(game);
        game.backToLevel();
        game.wait(2);
    }
    const GridVector last = game.service<GateFactory>().NextGate()->IdPos();
    openNextGate(game);
    game.wait(0.5);
    if (game.shows(POPUP_UNCLAIMEDREWARDS)) game.tap(POPUP_UNCLAIMEDREWARDS, "Leave");
    game.waitUntil("the second bone", [&] { return savedBoneRace(game).JubbleBonesCollected == 2; });
    game.wait(0.5);
    const auto& screens = game.record<UIShowMultiRewardPopupEvent>();
    game.kill();
    game.start();
    ASSERT_EQ(game.level(), 3);
    game.backToLevel();
    ASSERT_EQ(screens.size(), 1u) << "the player has not seen yet what the bone has paid";
    const auto* paid = dynamic_cast<const CurrencyRewardResults*>(screens[0].AllResults.at(0).get());
    ASSERT_TRUE(paid);
    EXPECT_EQ(paid->Amount, 2000);
    tapView(game, viewOverGate(game, last, "Marker"));
    game.tap(POPUP_ENDLEVEL_ACTIVATE, "Activate");
    leaveThroughOpenedGate(game);
    EXPECT_EQ(game.level(), 4);
    EXPECT_EQ(savedBoneRace(game).JubbleBonesCollected, 2);
}

TEST(BoneRace, GemsWakeThePetAndAKillKeepsBothSidesOfTheTrade) {
    Driver game({.level = 7});
    const auto& claims = game.record<ClaimAnalyticEvent>();
    const auto& shortfalls = game.record<UIShowNotEnoughGemsPopupEvent>();
    bringPet(game);
    game.restart(petTimeLeft(game));
    game.waitFor(POPUP_PET_WUMBLEGONE);
    EXPECT_FALSE(boneRaceOf(game).PetActive());
    EXPECT_EQ(game.text(POPUP_PET_WUMBLEGONE, "Meter/Count"), "0/2");
    game.grant(Gem, 3 - game.wallet(Gem));
    game.tap(POPUP_PET_WUMBLEGONE, "Wake");
    game.waitFor(POPUP_NOT_ENOUGH_GEMS);
    EXPECT_EQ(shortfalls.back().GemsNeeded, 20 - 3);
    EXPECT_TRUE(shortfalls.back().HideStoreShortcut);
    game.back();

    game.grant(Gem, 20);
    game.tap(POPUP_PET_WUMBLEGONE, "Wake");
    ASSERT_GE(claims.size(), 2u);
    EXPECT_EQ(claims[claims.size() - 2].ClaimSourceParameters["PopUpEngagement"].asText(), "PURCHASED");
    EXPECT_EQ(claims.back().ClaimSource, "FromPetReactivation");
    game.kill();
    game.start();
    game.waitUntil("the pet", [&] { return boneRaceOf(game).PetActive(); });
    EXPECT_EQ(game.wallet(Gem), 3);
    EXPECT_NEAR(petHoursLeft(game), 24 + 24, 0.01);
    EXPECT_EQ(savedBoneRace(game).ExtensionsGrantedCount, 1);
}

TEST(BoneRace, WakingThePetIsSoldOnlyWhileItSleepsAndBonesAreLeft) {
    enum { Asleep, IsBack, AllBonesFound };
    for (const int state : {Asleep, IsBack, AllBonesFound}) {
        Driver game({.level = 7, .hasPlayed = false});
        bringPet(game);
        if (state == AllBonesFound) savedBoneRace(game).JubbleBonesCollected = 8;
        game.restart(petTimeLeft(game));
        EXPECT_FALSE(boneRaceOf(game).PetActive());
        if (state == IsBack) bringPet(game);
        Driver::playOn();
        game.wait(10);
        EXPECT_EQ(game.shows(POPUP_PET_WUMBLEGONE), state == Asleep) << state;
    }
}

TEST(BoneRace, LeftAsleepThePetComesBackAfterTwoGates) {
    Driver game({.level = 7});
    bringPet(game);
    openNextGate(game);
    game.backToLevel();
    game.restart(petTimeLeft(game));
    game.tap(POPUP_PET_WUMBLEGONE, "Later");
    for (const bool isBack : {false, true}) {
        digToNextGate(game);
        const GridVector gate = game.service<GateFactory>().NextGate()->IdPos();
        publish(UIShowCheckpointActivatePopupEvent{.IdPos = gate, .CanOpen = true});
        game.waitFor(POPUP_CHECKPOINT_ACTIVATE);
        EXPECT_EQ(game.sees(POPUP_CHECKPOINT_ACTIVATE, "BoneRace/Value"), isBack) << "hours with the pet";
        game.tap(POPUP_CHECKPOINT_ACTIVATE, "Activate");
        EXPECT_EQ(game.find(POPUP_CHECKPOINT_ACTIVATE, "BoneRace").active(), isBack) << "while the popup closes";
        game.backToLevel();
        game.wait(1);
        EXPECT_EQ(boneRaceOf(game).PetActive(), isBack);
    }
    EXPECT_NEAR(petHoursLeft(game), 24 + 24 + 24 + 24, 0.01);
    EXPECT_EQ(savedBoneRace(game).JubbleBonesCollected, 1) << "from the gate that was opened with the pet";

    game.wait(3);
    SceneObject* bone = nullptr;
    for (SceneObject* root : sceneRoots()) {
        if (root->get<JubbleBoneModel>()) bone = root;
    }
    ASSERT_TRUE(bone);
    tapView(game, viewOver(*bone, "Time"));
    game.tap(POPUP_PET_WUMBLEEVILBONEINFO, "Continue");
}

TEST(BoneRace, ThePetsTimeOfManyGatesOutlastsARestart) {
    Driver game({.level = 7});
    bringPet(game);
    savedBoneRace(game).Gain(game.now(), TimeSpan::FromDays(10));
    const double hours = petHoursLeft(game);
    game.restart();
    EXPECT_NEAR(petHoursLeft(game), hours, 0.01);
}

TEST(BoneRace, FrozenTimeIsNeverNegativeAndHoursBoughtMeanwhileAreAddedToIt) {
    SmallQuarry game({.level = 3});
    bringPet(game);
    savedBoneRace(game).PetExpireDateTime = game.now() - TimeSpan::FromHours(5);
    publish(ObstacleDestroyedEvent{.IsFinalGate = true});  // as if the final gate had broken during offline progress
    EXPECT_EQ(savedBoneRace(game).PauseSeconds, 0);

    boneRaceOf(game).DeactivatePet();
    game.tap(POPUP_PET_WUMBLEGONE, "Wake");
    const auto& comings = game.record<ActivatePetWumbleEvent>();
    game.backToLevel();
    game.waitUntil("the pet", [&] { return !comings.empty(); });
    EXPECT_EQ(savedBoneRace(game).PauseSeconds, 48 * 3600);
    EXPECT_EQ(savedBoneRace(game).PauseTime, "2d");
    EXPECT_TRUE(comings.at(0).UseLastKnownIndex);
}

TEST(BoneRace, ThePetsTimeStopsWhenTheLastGateBreaksAlsoWhileThePlayerIsAway) {
    SmallQuarry game({.level = 3});
    openNextGate(game);
    game.backToLevel();
    game.waitUntil("the pet", [&] { return boneRaceOf(game).PetActive(); });
    auto& workers = game.service<WorkerFactory>();
    workers.RemoveEntireWorkforce();
    workers.CreateNewWorkerInstance(0, RewardBoxTypes::None, {3, 1}, -1, true);
    workers[0].SetPositionAndTarget(SmallQuarry::FinalGate - GridVector{0, 1}, SmallQuarry::FinalGate, false);
    ObstacleInstance& gate = *game.service<ObstacleFactory>().TryGetAtPosition(SmallQuarry::FinalGate);
    gate.SetHealthLeft(60 * gate.CurrentTotalDPSApplied());
    const double hours = petHoursLeft(game);
    game.wait(0.2);
    game.restart(TimeSpan::FromMinutes(45));
    game.backToLevel();
    ASSERT_TRUE(savedBoneRace(game).IsPaused());
    EXPECT_NEAR(petHoursLeft(game), hours, 0.1);
}

TEST(BoneRace, WhatWakingCosts) {
    Driver game({.level = 3});
    JubbleBoneRaceSettings& settings = boneRaceSettings(game);
    settings.TownTimers[2].TimeRequired = {2, 3, 4};
    settings.TownTimers[3].TimeRequired = {9};
    settings.ReactivatePetGemPerHourCost = 0.5f;
    for (const auto& [hours, gems] : {std::pair{2 + 3, 2}, {3 + 4, 4}, {4 + 9, 6}, {4 + 9, 6}}) {
        EXPECT_EQ(boneRaceOf(game).GetReactivationHours(), hours);
        EXPECT_EQ(boneRaceOf(game).GetGemCostForReactivating(), gems);
        publish(GateOpenedEvent{.Pos = {1, 1}});
    }
    settings.TownTimers[3].Town = 99;
    EXPECT_EQ(boneRaceOf(game).GetEndGateHours(), settings.TownTimers.back().TimeRequired[0]) << "no next town";
}

TEST(BoneRace, OffersComeTowardsTheEndAndCyclesStayOnTheirGrid) {
    Driver game({.level = 5});
    beginBoneCycle(game);
    const DateTime firstEnd = savedBoneRace(game).RaceExpireDateTime;
    const struct {
        double hoursAfterFirstEnd;
        const char* offer;
        // How long the offer lasts: until the next offer starts, or until ten minutes before the race ends.
        double offerHours;
        int cycle;
    } visits[] = {{-25, "", 0, 0}, {-23, "PetTreats", 17, 0},           {-0.5, "LastBone", 0.33, 0},
                  {1, "", 0, 1},   {48 * 11 - 5, "LastBone", 4.83, 11}, {48 * 12 - 10, "PetTreats", 4, 12}};
    for (const auto& visit : visits) {
        SCOPED_TRACE(visit.hoursAfterFirstEnd);
        game.restart(firstEnd + TimeSpan::FromHours(visit.hoursAfterFirstEnd) - game.now());
        game.wait(1.5);
        EXPECT_NEAR((savedBoneRace(game).RaceExpireDateTime - firstEnd).TotalSeconds(), visit.cycle * 48 * 3600, 0.01);
        EXPECT_EQ(liveOffer(game, OfferTypes::BoneRaceOffer), visit.offer);
        if (const SharedOffer offer = offersOf(game).AllActiveOffers.Find(OfferTypes::BoneRaceOffer))
            EXPECT_NEAR(offer->SaveData->MinsToExpire / 60, visit.offerHours, 0.05);
        EXPECT_EQ(game.sees(HUD, "BoneRace/PetAway/RaceTime/Red"), visit.hoursAfterFirstEnd == -0.5);
        if (visit.hoursAfterFirstEnd == -0.5) game.picture("bones_last_hour");
        EXPECT_FALSE(game.shows(POPUP_PET_WUMBLEFINALOFFER)) << "it is locked at this level";
    }
}

TEST(BoneRace, ACycleBegunWhileTheClockWasAheadLastsNoLongerThanANewOne) {
    Driver game({.level = 3});
    beginBoneCycle(game);
    const DateTime farOff = game.now() + TimeSpan::FromDays(400);
    savedBoneRace(game).RaceExpireDateTime = farOff;
    savedBoneRace(game).JubbleBonesCollected = 3;
    game.restart();
    game.wait(1.5);
    EXPECT_NEAR((savedBoneRace(game).RaceExpireDateTime - game.now()).TotalHours(), 48, 0.01);
    EXPECT_EQ(savedBoneRace(game).JubbleBonesCollected, 3);
    game.restart(TimeSpan::FromHours(49));
    game.wait(1.5);
    EXPECT_EQ(savedBoneRace(game).JubbleBonesCollected, 0);
}

TEST(BoneRace, TheLessonKeepsThePrizesThatThePlayerHasSeenAndTheBonesThatHeHas) {
    Driver game({.level = 3});
    setTrack(game, {1000, 2000});
    boneRaceOf(game).StartWithPet();
    EXPECT_EQ(savedBoneRace(game).RaceRewards.size(), 2u);
    EXPECT_TRUE(boneRaceOf(game).PetActive());
    savedBoneRace(game).JubbleBonesCollected = 1;
    boneRaceOf(game).DeactivatePet();
    boneRaceOf(game).StartWithPet();
    EXPECT_TRUE(boneRaceOf(game).PetActive());
    EXPECT_EQ(savedBoneRace(game).RaceRewards.size(), 2u);
    EXPECT_EQ(savedBoneRace(game).JubbleBonesCollected, 1);
}

TEST(BoneRace, TheFinalOfferSellsTheNextBonesOfTheOldTrackOnce) {
    Driver game({.level = 8});
    const auto& claims = game.record<ClaimAnalyticEvent>();
    beginBoneCycle(game);
    setTrack(game, {1000, 2000, 4000, 8000, 16000});
    savedBoneRace(game).JubbleBonesCollected = 1;
    bringPet(game);
    game.restart(TimeSpan::FromHours(49));
    game.waitFor(POPUP_PET_WUMBLEGONE);
    EXPECT_FALSE(game.shows(POPUP_PET_WUMBLEFINALOFFER)) << "one after the other";
    game.tap(POPUP_PET_WUMBLEGONE, "Later");
    game.restart();
    const double gems = game.wallet(Gem);
    game.tap(POPUP_PET_WUMBLEFINALOFFER, "Two/Buy");
    EXPECT_EQ(claims.back().Rewards["r2"]["i1"]["bone"].asText(), "3");
    game.kill();
    game.start();
    game.wait(2);
    EXPECT_EQ(game.wallet(Gem), gems - 35 + 2000 + 4000);
    EXPECT_EQ(savedBoneRace(game).JubbleBonesCollected, 0);
    EXPECT_EQ(game.service<BoneRaceRewardTrack>().Rewards().size(), 8u);
    EXPECT_FALSE(game.shows(POPUP_PET_WUMBLEFINALOFFER));

    const auto& offers = game.record<UIShowVudOdudaFinalOfferPopupEvent>();
    for (const auto& [collected, options] : {std::pair<int, size_t>{0, 0}, {1, 3}, {6, 2}, {7, 1}, {8, 0}}) {
        const size_t before = offers.size();
        savedBoneRace(game).JubbleBonesCollected = collected;
        game.service<BoneRaceCycle>().End();
        game.forgetNews();
        game.wait(5.5);
        EXPECT_EQ(offers.size() > before ? offers.back().AllRewardOptions.size() : 0, options) << collected;
        game.backToLevel();
    }
}

TEST(BoneRace, TheFinalOfferSellsNoCardThatTheOperatorsHaveSwitchedOff) {
    bool isCardOn = false;
    Driver game({.level = 8,
                 .prepare = [&](Scope&) { Asset<CardData>("GameData/rewards/cards/PickCard")->Enabled = isCardOn; }});
    const SerializedRewardData card = SerializeReward(RewardSpecificCard("PickCard", 5));
    savedBoneRace(game).FinalBones = {card};
    game.restart();
    game.wait(10);
    EXPECT_FALSE(game.shows(POPUP_PET_WUMBLEFINALOFFER)) << "nothing is left to sell";
    isCardOn = true;
    game.restart();
    game.waitFor(POPUP_PET_WUMBLEFINALOFFER);
    game.backToLevel();

    const auto& claims = game.record<ClaimAnalyticEvent>();
    savedBoneRace(game).FinalBones = {SerializeReward(RewardCurrency(Gem, 2000)),
                                      card,
                                      SerializeReward(RewardCurrency(Gem, 8000)),
                                      {.RewardType = "Unknown"}};
    game.expectError("'Unknown' is none of the RewardTypes");
    isCardOn = false;
    game.restart();
    game.waitFor(POPUP_PET_WUMBLEFINALOFFER);
    EXPECT_FALSE(game.sees(POPUP_PET_WUMBLEFINALOFFER, "Three"));
    const double gems = game.wallet(Gem);
    game.tap(POPUP_PET_WUMBLEFINALOFFER, "Two/Buy");
    EXPECT_EQ(game.wallet(Gem), gems - 35 + 2000 + 8000);
    EXPECT_EQ(claims.back().Rewards["r2"]["i1"]["bone"].asText(), "3") << "it keeps its number on the track";
}

TEST(BoneRace, AFinishedTrackPaysAndPromisesNoMoreButThePetStillGainsTime) {
    SmallQuarry game({.level = 3});
    bringPet(game);
    const auto newsOfAGate = [&] {
        RewardResultsList won;
        publish(PreActivationFromUiEvent{.ObjectType = ActivationObjectTypes::Checkpoint, .Won = won});
        const auto& news = dynamic_cast<PetRaceBoneUncoveredResults&>(*won.back()).News;
        return std::tuple(won.size() > 1, news, game.service<PetWumbleActivation>().Rival().IsSeen());
    };
    savedBoneRace(game).JubbleBonesCollected = 6;
    EXPECT_EQ(newsOfAGate(), std::tuple(true, PetRaceNews::NewBone, true));
    EXPECT_EQ(newsOfAGate(), std::tuple(true, PetRaceNews::AllBonesFound, false)) << "nobody guards what is not there";
    EXPECT_EQ(newsOfAGate(), std::tuple(false, PetRaceNews::AllBonesFound, false));
    EXPECT_EQ(savedBoneRace(game).JubbleBonesCollected, 8);
    EXPECT_NEAR(petHoursLeft(game), 96, 0.01);
    publish(UIShowVudOdudaRewardsPopupEvent());
    EXPECT_EQ(game.text(POPUP_PETWUMBLEREWARDS, "PetOut/Text"), "All bones found!");
    game.backToLevel();
    EXPECT_TRUE(game.sees(HUD, "BoneRace/Done"));
    EXPECT_FALSE(game.sees(HUD, "BoneRace/Next"));
    game.service<BoneRaceCycle>().End();
    EXPECT_TRUE(game.service<PetWumbleActivation>().Rival().IsSeen()) << "the next race has bones";
}

TEST(BoneRace, BeginsWithoutTheBonesWhosePrizesOperatorsTakeAwayOrMistake) {
    Driver game({.level = 9, .prepare = [](Scope&) {
                     ApplyChangesFromJson(R"({"bonerace/BoneRace": [{"Key": "RewardPool", "NestedChanges": [
                        {"Key": "0", "NestedChanges": [{"Key": "RewardOptions", "Value": null}]},
                        {"Key": "1", "NestedChanges": [{"Key": "RemakeList_RewardOptions", "NestedChanges":
                            [{"Value": "races/rewards/RaceTeamGems"}]}]}]}]})");
                 }});
    game.expectError("each pool needs options");
    beginBoneCycle(game);
    EXPECT_EQ(savedBoneRace(game).RaceRewards.size(), 6u);
}

TEST(BoneRace, ATrackThatCannotBeReadIsDrawnAnew) {
    SmallQuarry game({.level = 3});
    savedBoneRace(game).RaceRewards.at(2).RewardData.clear();
    game.expectError("it has no");
    game.restart();
    EXPECT_EQ(game.service<BoneRaceRewardTrack>().Rewards().size(), 8u);
}

TEST(BoneRace, EveryRewardOfItsPoolsCanBePaidAndPresented) {
    Driver game({.level = 3});
    const std::vector<RewardPool> pools = boneRaceSettings(game).RewardPool;
    for (size_t option = 0; option < 3; ++option) {
        for (size_t i = 0; i < pools.size(); ++i) {
            const auto& options = pools[i].RewardOptions;
            boneRaceSettings(game).RewardPool[i].RewardOptions = {options.at(std::min(option, options.size() - 1))};
        }
        beginBoneCycle(game);
        std::vector<FinalOfferReward> all;
        for (const auto& reward : game.service<BoneRaceRewardTrack>().Rewards())
            all.push_back({reward, int(all.size())});
        game.service<BoneRaceRewardTrack>().GrantFinalRewards(all);
        tapThroughRewards(game);
    }
}

TEST(BoneRace, HasTimersForEveryLevelAndOneMore) {
    const Game game;
    const Asset<JubbleBoneRaceSettings> settings("settings/events/bonerace/BoneRace");
    for (int town = 1; town <= Asset<LevelLayoutSet>("levels/MainLevels")->TotalLevels() + 1; ++town) {
        const TownTimers* timers = settings->FindTown(town);
        ASSERT_TRUE(timers) << town;
        for (const int hours : timers->TimeRequired) EXPECT_GE(hours, 12) << "it would sleep at every visit";
    }
}

TEST(BoneRace, ItsPageKeepsTheCountersInRange) {
    constexpr const char* page = "Pet Wumble Options";
    Tester game({.level = 3});
    for (const auto& [typed, bones, gates] : {std::tuple{"99", "7", "1"}, {"-4", "0", "0"}}) {
        game.write(page, "BonesCollected", typed);
        game.write(page, "GatesOpened", typed);
        EXPECT_EQ(game.read(page, "BonesCollected"), bones);
        EXPECT_EQ(game.read(page, "GatesOpened"), gates);
    }
    const std::string text = game.printed(page, "PrintRaceSettingsToConsole");
    EXPECT_TRUE(text.find("Gem Cost For Final Bone Offer 3: 45 Gems\nBone 1 Rewards: RaceElixirSmall OR ") != text.npos)
        << text;
}
