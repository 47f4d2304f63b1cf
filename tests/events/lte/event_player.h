#pragma once
#include "events/lte/LTECampaignSwitcher.h"
#include "events/lte/LTERewardPayout.h"
#include "events/lte/LTEService.h"
#include "support/driver.h"

// When the three events open for early entry in March 2026. A Player's usual date lies in the carousel's regular
// window.
inline const DateTime carouselOpens = DateTime::Of(2026, 3, 2, 12), sorbetOpens = DateTime::Of(2026, 3, 6, 12),
                      liquoriceOpens = DateTime::Of(2026, 3, 10, 12);

inline Player eventPlayer(DateTime opening = carouselOpens, double hoursLater = 1) {
    return {.level = 6, .date = opening + TimeSpan::FromHours(hoursLater)};
}

// By touches, from a level to a level. Whatever greets the player there is still on the screen.
void openEventTab(Driver& game);
void enterEvent(Driver& game);
void leaveEvent(Driver& game);
void waitForCampaign(Driver& game, bool ofEvent);

// Plays a little of the open event, and comes home once it is over and the flags are paid.
void finishEvent(Driver& game, int flags, int trophies);
void skipTo(Driver& game, DateTime date);  // minimised until then
