#include "level/api/ActivationMessages.h"
#include "level/api/LevelPanelIds.h"
#include "support/gallery.h"

static GallerySample unclaimedSample(const char* state, UIShowUnclaimedRewardsPopupEvent message) {
    return GallerySample({.panel = TollmarkPanelIds::POPUP_UNCLAIMEDREWARDS, .state = state, .show = [=](Driver&) {
                              publish(message);
                          }});
}

static const GallerySample unclaimedSamples[] = {
    unclaimedSample("Rewards", {.HasUnclaimedRewards = true}),
    unclaimedSample("Hidden", {.HasUnclaimedRewards = true, .UnclaimedIcon = "gem", .MustBeDugOut = true}),
    unclaimedSample("Race", {.HasCoopRaceActive = true}),
    unclaimedSample("Both", {.HasUnclaimedRewards = true, .HasCoopRaceActive = true})};
