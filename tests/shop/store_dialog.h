#pragma once
#include <string_view>

class Driver;

// What a player does in the payment dialog of the store or of the web shop. Each waits for the dialog, and then until
// the progress popup has gone.
void payAtStore(Driver& game);
void cancelAtStore(Driver& game);
void failAtStore(Driver& game);

// Taps a button of the MockPlatformDialog, counted from 0, once a dialog is shown.
void pressOnDialog(Driver& game, int button);
// Buys without the shop's screen; the name is that of an IAPData.
void buyProduct(Driver& game, std::string_view name);
