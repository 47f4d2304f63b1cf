#pragma once
#include "support/driver.h"

void openShop(Driver& game);
void setGems(Driver& game, double gems);

// The players of tests have turned down every offer to remove the ads. With this as Player::save they have not.
void meetsAdFreeOffers(AccountData& account);
