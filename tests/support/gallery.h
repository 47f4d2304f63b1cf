#pragma once
#include "support/driver.h"

// A sample of a panel in one state, for the gallery. Each panel has at least one, in its feature's test folder:
//
//     static const GallerySample unclaimedRace({.panel = POPUP_UNCLAIMEDREWARDS, .state = "Race", .show = [](Driver&) {
//         publish(UIShowUnclaimedRewardsPopupEvent{.HasCoopRaceActive = true});
//     }});
//
// This sample becomes the test Gallery.Popups_UnclaimedRewards_Race. It checks that the panel opens and closes cleanly,
// and that its texts are complete and fit in all languages. tools/gallery draws the sample.
struct GallerySample {
    struct Description {
        PanelID panel;
        std::string state;  // names the sample if the panel has several
        Player player;
        std::function<void(Driver& game)> show;  // opens the panel with representative data; need not wait for it
        double after = 1;                        // seconds between the panel's opening and the picture
        bool stays = false;                      // whether the panel, by design, does not lead back to the level
    };
    explicit GallerySample(Description description);

    static bool existsFor(PanelID panel);
    static const std::map<std::string, std::shared_ptr<const Description>>& all();  // by name
};
