#pragma once
#include "events/battlepass/BattlePassService.h"
#include "support/driver.h"

// A Driver's player is in a season that lasts for years: points drop, but none of the pass's popups comes by itself.
// With Player{.save = meetsThePass} the calendar's seasons come, as they do for everybody.
void meetsThePass(AccountData& account);
void knowsThePass(AccountData& account);  // the same after its tutorial: a new season opens the screen

// A Player's usual date is the third day of this Honey Harvest; Berry Comet follows.
inline const DateTime honeyBegins = DateTime::Of(2026, 3, 2), berryBegins = DateTime::Of(2026, 3, 30);

// A player at level 6 in one of those two seasons, with these points, who has seen the screen and all tiers that the
// points reach. The discount has passed.
struct PassPlayer {
    double points = 0;
    bool isPremium = false, isBerry = false;
    std::function<void(BattlePassSaveData& pass)> change;

    operator Player() const;
};

// Every obstacle drops 5 points at half its health and 10 when it breaks.
extern const ContentTexts pointsAtEachThreshold;

inline BattlePassService& passOf(Driver& game) { return game.service<BattlePassService>(); }
void openPass(Driver& game);   // by its side button
void endSeason(Driver& game);  // its last moment is past; nothing else has aged
