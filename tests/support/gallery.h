#pragma once
#include "support/driver.h"

// One state of a panel, as the gallery shows it. Each panel has at least one, in its feature's folder of tests:
//
//     static const GallerySample unclaimedRace({.panel = POPUP_UNCLAIMEDREWARDS, .state = "Race", .show = [](Driver&) {
//         publish(UIShowUnclaimedRewardsPopupEvent{.HasCoopRaceActive = true});
//     }});
//
// It becomes the test Gallery.Popups_UnclaimedRewards_Race: the panel opens and closes cleanly, and in all languages
// its texts are filled in and have room. tools/gallery draws it.
struct GallerySample {
    struct Description {
        PanelID panel;
        std::string state;  // where the panel has several samples
        Player player;
        std::function<void(Driver& game)> show;  // opens the panel with telling data; need not wait for it
        double after = 1;                        // seconds from when it has opened to the picture
        bool stays = false;                      // the player is not meant to get back to the level
    };
    explicit GallerySample(Description description);

    static bool existsFor(PanelID panel);
    static const std::map<std::string, std::shared_ptr<const Description>>& all();  // by their names
};
