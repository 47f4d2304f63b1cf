#pragma once
#include "support/driver.h"

void openShop(Driver& game);
void setGems(Driver& game, double gems);

// For Player::save: the player can still get offers to remove the ads. By default, test players have turned them all
// down.
void meetsAdFreeOffers(AccountData& account);
