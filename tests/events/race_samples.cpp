#include "events/api/CoopRaceMessages.h"
#include "events/api/EventsPanelIds.h"
#include "events/race_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/ActivationMessages.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "support/gallery.h"

using namespace TollmarkPanelIds;

static void findBones(Driver& game, int count) {
    beginBoneCycle(game);
    savedBoneRace(game).JubbleBonesCollected = count;
    bringPet(game);
}
static void findThreeBones(Driver& game) { findBones(game, 3); }

static void showStepOfFirstGate(size_t step) {
    RewardResultsList won;
    publish(PreActivationFromUiEvent{.ObjectType = ActivationObjectTypes::Checkpoint, .Won = won});
    publish(UIShowMultiRewardPopupEvent{.AllResults = {won.at(step)}});
}

static void raceFor(Driver& game, double share, int points) {
    savedCoopRace(game).PlayerRacePoints = points;
    game.restart(TimeSpan::FromSeconds(coopRaceOf(game).GetSecondsRemaining() * share));
    game.backToLevel();
}

static const GallerySample raceSamples[] = {
    GallerySample({.panel = HUD, .state = "Races", .player = {.level = 9}, .show = findThreeBones}),
    GallerySample({.panel = POPUP_PETWUMBLEREWARDS,
                   .player = {.level = 9},
                   .show =
                       [](Driver& game) {
                           findThreeBones(game);
                           publish(UIShowVudOdudaRewardsPopupEvent());
                       }}),
    GallerySample({.panel = POPUP_PETWUMBLEREWARDS,
                   .state = "AllFound",
                   .player = {.level = 9},
                   .show =
                       [](Driver& game) {
                           findBones(game, 8);
                           publish(UIShowVudOdudaRewardsPopupEvent());
                       }}),
    GallerySample({.panel = POPUP_PETWUMBLEREWARDS,
                   .state = "PetAway",
                   .player = {.level = 4, .seed = 5},
                   .show =
                       [](Driver& game) {
                           beginBoneCycle(game);
                           savedBoneRace(game).GatesActivated = 1;
                           savedBoneRace(game).RequiredGatesToActivated = 2;
                           game.tap(HUD, "BoneRace");
                           game.tap(POPUP_PETWUMBLEREWARDS, "Scene/Pet");
                       }}),
    GallerySample({.panel = POPUP_PET_WUMBLEGONE,
                   .player = {.level = 4},
                   .show = [](Driver& game) { boneRaceOf(game).DeactivatePet(); }}),
    GallerySample({.panel = POPUP_PET_WUMBLEFINALOFFER,
                   .player = {.level = 8},
                   .show =
                       [](Driver& game) {
                           findThreeBones(game);
                           game.service<BoneRaceCycle>().End();
                       }}),
    GallerySample({.panel = POPUP_PET_WUMBLEEVILBONEINFO,
                   .player = {.level = 4},
                   .show = [](Driver&) { publish(UIShowEvilBoneInfoPopupEvent()); }}),
    GallerySample({.panel = POPUP_MULTIREWARDS,
                   .state = "GateCleared",
                   .player = {.level = 4},
                   .show = [](Driver&) { showStepOfFirstGate(0); }}),
    GallerySample({.panel = POPUP_MULTIREWARDS,
                   .state = "BoneUncovered",
                   .player = {.level = 4},
                   .show = [](Driver&) { showStepOfFirstGate(1); }}),
    GallerySample({.panel = POPUP_MULTIREWARDS,
                   .state = "AllBonesFound",
                   .player = {.level = 9},
                   .show =
                       [](Driver& game) {
                           findBones(game, 8);
                           showStepOfFirstGate(0);
                       }}),
    GallerySample({.panel = POPUP_COOP_RACE,
                   .player = {.level = 9},
                   .show =
                       [](Driver& game) {
                           raceFor(game, 0.5, 34);
                           publish(UIShowCoopRacePopupEvent());
                       }}),
    GallerySample({.panel = POPUP_COOP_RACE,
                   .state = "Ended",
                   .player = {.level = 9},
                   .show =
                       [](Driver& game) {
                           raceFor(game, 1.1, 80);
                           publish(UIShowCoopRacePopupEvent());
                       }}),
    GallerySample({.panel = POPUP_MULTIREWARDS,
                   .state = "RaceGroup",
                   .player = {.level = 9},
                   .show =
                       [](Driver& game) {
                           raceFor(game, 1.1, 99);
                           coopRaceOf(game).ClaimRaceRewards();
                       }}),
};
