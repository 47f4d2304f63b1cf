#pragma once
#include <string_view>

class Driver;

// What a player does on the page of the store or of the web shop. Each waits for the page, and then until the progress
// popup has gone.
void payAtStore(Driver& game);
void cancelAtStore(Driver& game);
void failAtStore(Driver& game);

// Taps a button of the plain sheet, from 0, once that is shown.
void pressOnSheet(Driver& game, int button);
// Buys without the shop's screen; the name is that of an IAPData.
void buyProduct(Driver& game, std::string_view name);
