#pragma once
#include "events/lte/LTECampaignSwitcher.h"
#include "events/lte/LTERewardPayout.h"
#include "events/lte/LTEService.h"
#include "support/driver.h"

// The dates in March 2026 on which early entry to the three events opens. By default, a Player's date is in the
// carousel's regular window.
inline const DateTime carouselOpens = DateTime::Of(2026, 3, 2, 12), sorbetOpens = DateTime::Of(2026, 3, 6, 12),
                      liquoriceOpens = DateTime::Of(2026, 3, 10, 12);

inline Player eventPlayer(DateTime opening = carouselOpens, double hoursLater = 1) {
    return {.level = 6, .date = opening + TimeSpan::FromHours(hoursLater)};
}

// These functions enter and leave the event through its tab. Afterwards, popups may still cover the level.

void openEventTab(Driver& game);
void enterEvent(Driver& game);
void leaveEvent(Driver& game);
void waitForCampaign(Driver& game, bool ofEvent);

// Enters the open event, grants this many flags and trophies, and returns home after the event has ended. By then, the
// rewards for the flags have been paid.
void finishEvent(Driver& game, int flags, int trophies);
void skipTo(Driver& game, DateTime date);  // minimises the game until this date
