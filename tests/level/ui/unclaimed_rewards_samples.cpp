/*
 * Offers four states of the popup to the gallery, each shown by publishing a message with its own
 * flags and icons.
 */
#include "level/api/ActivationMessages.h"
#include "level/api/LevelPanelIds.h"
#include "support/gallery.h"

static GallerySample unclaimedSample(const char* state, UIShowUnclaimedRewardsPopupEvent message) {
    // The lambda runs after this function has returned, so [=] gives it its own copy of the
    // message.
    return GallerySample({.panel = TollmarkPanelIds::POPUP_UNCLAIMEDREWARDS, .state = state, .show = [=](Driver&) {
                              publish(message);
                          }});
}

static const GallerySample unclaimedSamples[] = {
    unclaimedSample("Rewards", {.HasUnclaimedRewards = true, .UnclaimedIcons = {"gift"}}),
    unclaimedSample(
        "Hidden",
        {.HasUnclaimedRewards = true, .MustBeDugOut = true, .UnclaimedIcons = {"chest_wooden", "gem", "elixir"}}),
    unclaimedSample("Race", {.HasCoopRaceActive = true}),
    unclaimedSample("Both", {.HasUnclaimedRewards = true, .HasCoopRaceActive = true, .UnclaimedIcons = {"gift"}})};
