// Tests the bone race and the team race together with kills, long absences, events and purchases.
#include <gtest/gtest.h>

#include <filesystem>

#include "analytics/api/ClaimAnalyticEvent.h"
#include "app/api/AppPanelIds.h"
#include "core/save/data/SerializedRewardData.h"
#include "events/api/EventsPanelIds.h"
#include "events/api/PetRaceRewards.h"
#include "events/battlepass/pass_player.h"
#include "events/lte/event_player.h"
#include "events/race_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/LevelPanelIds.h"
#include "level/api/MarkerMessages.h"
#include "level/gates/GateFactory.h"
#include "level/gates/GateInstance.h"
#include "level/layout/LevelLayout.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/ui/floating_views.h"
#include "presentation/input/GameStateService.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/granting/Reward.h"
#include "rewards/granting/SerializedRewards.h"
#include "rewards/ui/screen/reward_screen.h"
#include "shop/offers/offers.h"
#include "shop/store_dialog.h"

using namespace TollmarkPanelIds;

namespace race_flow {
constexpr auto Gem = CurrencyTypes::Gem;

// Kills the game in the middle of a trade. Each trade is reported to analytics before it is complete. This function
// copies the data folder at each report, and the next start uses the latest copy.
void killHalfWay(Driver& game, PanelID popup, std::string_view button) {
    namespace fs = std::filesystem;
    const std::string left = game.dataFolder() + ".halfway";
    channel<ClaimAnalyticEvent>->add({Life::always(), [&game, &left](const ClaimAnalyticEvent&) {
                                          fs::remove_all(left);
                                          fs::copy(game.dataFolder(), left, fs::copy_options::recursive);
                                      }});
    game.tap(popup, button);
    game.kill();
    fs::remove_all(game.dataFolder());
    fs::rename(left, game.dataFolder());
    game.start();
}

TEST(Races, AKillInTheMiddleOfATradeLeavesNeitherSide) {
    Driver game({.level = 9});
    beginBoneCycle(game);
    savedBoneRace(game).JubbleBonesCollected = 1;
    game.restart(TimeSpan::FromHours(49));
    game.waitFor(POPUP_PET_WUMBLEFINALOFFER);
    const double gems = game.wallet(Gem), elixir = game.wallet(CurrencyTypes::Elixir);
    killHalfWay(game, POPUP_PET_WUMBLEFINALOFFER, "One/Buy");
    EXPECT_EQ(game.wallet(Gem), gems);

    game.backToLevel();
    game.tap(HUD, "CoopRace");
    killHalfWay(game, POPUP_COOP_RACE, "Claim");
    EXPECT_EQ(game.wallet(CurrencyTypes::Elixir), elixir);
    EXPECT_TRUE(coopRaceOf(game).RewardsClaimable());
}

TEST(Races, APetThatWasPaidForGetsTheBoneOfAGateThatIsOpenedAtOnce) {
    Driver game({.level = 7});
    bringPet(game);
    digToNextGate(game);
    game.pause(petTimeLeft(game));
    game.getTo(POPUP_PET_WUMBLEGONE);
    const GridVector gate = game.service<GateFactory>().NextGate()->IdPos();
    game.tap(POPUP_PET_WUMBLEGONE, "Wake");
    {
        // Marks the player as busy, so that the pet does not come yet.
        const auto finger = game.service<GameStateService>().GetInteractionStateHolder();
        tapThroughRewards(game);
        tapView(game, viewOverGate(game, gate, "Marker"));
        ASSERT_FALSE(boneRaceOf(game).PetActive());
        game.tap(POPUP_CHECKPOINT_ACTIVATE, "Activate");
    }
    game.backToLevel();
    game.waitUntil("the pet", [&] { return game.service<PetWumbleFactory>().IsPetWumbleActive(); });
    EXPECT_EQ(savedBoneRace(game).JubbleBonesCollected, 1);
    EXPECT_EQ(savedBoneRace(game).GatesActivated, 0);
    EXPECT_NEAR(petTimeLeft(game).TotalHours(), 48 + 24, 0.02);
}

TEST(Races, APetThatWasPaidForKeepsItsLevelThroughAKill) {
    Driver game({.level = 4});
    bringPet(game);
    game.service<PetWumbleFactory>().MainPetWumbleData()->LevelIndex = 6;
    game.restart(petTimeLeft(game));
    game.tap(POPUP_PET_WUMBLEGONE, "Wake");
    game.kill();
    game.start();
    game.waitUntil("the pet", [&] { return game.service<PetWumbleFactory>().IsPetWumbleActive(); });
    EXPECT_EQ(game.service<PetWumbleFactory>().MainPetWumbleData()->LevelIndex, 6);
}

TEST(Races, AfterAYearEverythingWaitsItsTurnAndPaysOnce) {
    Driver game({.level = 15, .save = knowsThePass});
    game.getTo(HUD);
    game.backToLevel();
    beginBoneCycle(game);
    setTrack(game, {500, 1000, 2000});
    savedBoneRace(game).JubbleBonesCollected = 1;
    bringPet(game);
    savedCoopRace(game).PlayerRacePoints = 200;
    game.pause(TimeSpan::FromDays(365));
    game.getTo(POPUP_PET_WUMBLEGONE);
    const double gems = game.wallet(Gem), price = boneRaceOf(game).GetGemCostForReactivating();
    game.tap(POPUP_PET_WUMBLEGONE, "Wake");
    game.getTo(POPUP_PET_WUMBLEFINALOFFER);
    game.tap(POPUP_PET_WUMBLEFINALOFFER, "Two/Buy");
    EXPECT_EQ(game.wallet(Gem), gems - price - 35 + 3000);
    game.backToLevel();
    EXPECT_TRUE(boneRaceOf(game).PetActive());
    EXPECT_NEAR(game.service<BoneRaceCycle>().TimeLeft().TotalHours(), 24, 0.5);

    game.tap(HUD, "CoopRace");
    game.tap(POPUP_COOP_RACE, "Claim");
    const double paid = game.wallet(Gem);
    EXPECT_GE(paid, gems - price - 35 + 3000 + 15);
    game.kill();
    game.start();
    EXPECT_EQ(game.wallet(Gem), paid);
    EXPECT_FALSE(coopRaceOf(game).HasRewardAvailable());
}

TEST(Races, StayAtHomeDuringAnEventAndEndThere) {
    Player player = eventPlayer();
    player.level = 9;
    Driver game(player);
    beginBoneCycle(game);
    bringPet(game);
    openNextGate(game);
    game.backToLevel();
    const int points = coopRaceOf(game).PlayerPoints();
    enterEvent(game);
    game.backToLevel();
    EXPECT_FALSE(game.sees(HUD, "BoneRace") || game.sees(HUD, "CoopRace"));
    const auto& shown = game.record<UIShowMultiRewardPopupEvent>();
    openNextGate(game);
    for (const auto& reward : shown.at(0).AllResults)
        EXPECT_FALSE(std::dynamic_pointer_cast<PetRaceBoneUncoveredResults>(reward)) << "the bone stays at home";
    game.backToLevel();
    EXPECT_EQ(savedBoneRace(game).JubbleBonesCollected, 1);
    EXPECT_EQ(savedCoopRace(game).PlayerRacePoints, points);

    game.restart(TimeSpan::FromHours(49));
    game.backToLevel();
    const auto& offers = game.record<UIShowVudOdudaFinalOfferPopupEvent>();
    leaveEvent(game);
    game.getTo(POPUP_PET_WUMBLEFINALOFFER);
    EXPECT_EQ(offers.at(0).AllRewardOptions.at(0).Rewards.at(0).BoneNumber, 1);
    game.backToLevel();
    EXPECT_TRUE(game.sees(HUD, "BoneRace/PetAway"));
    EXPECT_EQ(game.text(HUD, "CoopRace/Unlocked/Chip"), "Collect");
}

TEST(Races, AKillAtTheLastGateLeavesRaceAndBonePaidOnce) {
    const std::function<bool(Driver&)> moments[] = {
        [](Driver& game) { return game.shows(POPUP_MULTIREWARDS); },
        [](Driver& game) { return savedBoneRace(game).JubbleBonesCollected == 1; },
        [](Driver& game) { return game.shows(SPLASH_SCREEN); }};
    for (const auto& isReached : moments) {
        SCOPED_TRACE(&isReached - moments);
        Driver game({.level = 9, .prepare = [](Scope&) {
                         Asset<Reward>("GameData/events/races/rewards/RaceTeamGems")->RewardHolder =
                             RewardHolder(std::make_shared<RewardCurrency>(Gem, 10000));
                     }});
        openAllCheckpoints(game);
        setTrack(game, {1000, 2000});
        savedBoneRace(game).JubbleBonesCollected = 0;
        savedCoopRace(game).PlayerRacePoints = 500;
        game.restart();
        game.backToLevel();
        const GridVector last = game.service<GateFactory>().NextGate()->IdPos();
        openNextGate(game);
        const double gems = game.wallet(Gem), hours = savedBoneRace(game).PauseSeconds / 3600;
        game.tap(POPUP_UNCLAIMEDREWARDS, "Leave");
        for (int frames = 0; !isReached(game); ++frames) {
            ASSERT_LT(frames, 2000);
            game.shows(POPUP_MULTIREWARDS) ? tapRewardScreen(game) : game.frame();
        }
        game.kill();
        game.start();
        game.backToLevel();
        if (game.level() == 9) {
            tapView(game, viewOverGate(game, last, "Marker"));
            game.tap(POPUP_ENDLEVEL_ACTIVATE, "Activate");
            leaveThroughOpenedGate(game);
        }
        EXPECT_EQ(game.level(), 10);
        EXPECT_NEAR(game.wallet(Gem), gems + 10000 + 1000, 300) << "and what the chests hold";
        EXPECT_NEAR(boneRaceOf(game).GetPetSecondsRemaining() / 3600, hours + boneRaceOf(game).GetCheckpointHours(0),
                    0.05);
    }
}

TEST(Races, TheMiniGameShowsTheBoneOfTheLastGate) {
    Driver game({.level = 12,
                 .prepare = [](Scope&) { Asset<LevelLayout>("levels/main/Level12")->CoOpetitionRaceSettings = {}; }});
    openAllCheckpoints(game);
    savedBoneRace(game).RaceRewards = {SerializeReward(RewardChest(ChestTypes::Iron))};
    savedBoneRace(game).JubbleBonesCollected = 0;
    game.restart();
    game.backToLevel();
    openNextGate(game);
    const auto& screens = game.record<UIShowMultiRewardPopupEvent>();
    leaveThroughOpenedGate(game);
    EXPECT_EQ(screens.at(0).AllResults.back()->RewardGiven->RewardType(), RewardTypes::PetRaceBoneUncovered);
}

TEST(Races, ABoneOfferIsSoldInEveryCycleAlsoWhenThatEndsUnderTheStoresPage) {
    Driver game({.level = 5});
    beginBoneCycle(game);
    for (const bool endsMeanwhile : {false, true, false}) {
        game.restart(savedBoneRace(game).RaceExpireDateTime - game.now() - TimeSpan::FromHours(1));
        game.wait(1);
        game.backToLevel();
        ASSERT_EQ(liveOffer(game, OfferTypes::BoneRaceOffer), "LastBone");
        const double gems = game.wallet(Gem);
        buy(game, {.Offer = offersOf(game).AllActiveOffers.Find(OfferTypes::BoneRaceOffer)});
        game.wait(1);
        if (endsMeanwhile) savedBoneRace(game).RaceExpireDateTime = game.now();
        game.wait(1);
        payAtStore(game);
        game.backToLevel();
        EXPECT_GE(game.wallet(Gem), gems + 550);
        EXPECT_EQ(liveOffer(game, OfferTypes::BoneRaceOffer), "");
        if (!endsMeanwhile) game.restart(TimeSpan::FromHours(2));
        game.wait(1);
    }
}

TEST(Races, TheTeamRaceMayEndWhileThePlayerWatches) {
    Driver game({.level = 9});
    game.restart(coopRaceOf(game).EndEventDate() - game.now() - TimeSpan::FromSeconds(20));
    game.backToLevel();
    game.tap(HUD, "CoopRace");
    game.waitFor(POPUP_COOP_RACE);
    EXPECT_FALSE(game.sees(POPUP_COOP_RACE, "Claim"));
    game.wait(20);
    EXPECT_EQ(coopRaceOf(game).RaceProgression(), 1);
    game.tap(POPUP_COOP_RACE, "Claim");
    game.waitFor(POPUP_MULTIREWARDS);
}
}  // namespace race_flow
