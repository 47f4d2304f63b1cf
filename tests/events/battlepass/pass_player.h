#pragma once
#include "events/battlepass/BattlePassService.h"
#include "support/driver.h"

// Use this function as Player::save to make seasons follow the calendar, as for real players. By default, a Driver's
// player is in a season that lasts for years: points drop, but no battle pass popup opens automatically.
void meetsThePass(AccountData& account);
// The same, but with the battle pass tutorial completed, so that a new season opens the screen.
void knowsThePass(AccountData& account);

// The start dates of two consecutive seasons, Honey Harvest and Berry Comet. By default, a Player's date is the third
// day of this Honey Harvest.
inline const DateTime honeyBegins = DateTime::Of(2026, 3, 2), berryBegins = DateTime::Of(2026, 3, 30);

// A player at level 6 in one of these two seasons, with these points. The player has already seen the screen and all
// tiers that the points reach, and the discount is over.
struct PassPlayer {
    double points = 0;
    bool isPremium = false, isBerry = false;
    std::function<void(BattlePassSaveData& pass)> change;

    operator Player() const;
};

// Content that makes every obstacle drop 5 points at half its health, and 10 when it breaks.
extern const ContentTexts pointsAtEachThreshold;

inline BattlePassService& passOf(Driver& game) { return game.service<BattlePassService>(); }
void openPass(Driver& game);   // taps the side button
void endSeason(Driver& game);  // sets the season's end to a minute ago; the clock does not change
