#pragma once
#include <string_view>

class Driver;

// These functions answer the payment dialog of the store or the web shop. They wait for the dialog, and return once the
// progress popup has closed.

void payAtStore(Driver& game);
void cancelAtStore(Driver& game);
void failAtStore(Driver& game);

// Waits for a platform dialog, such as the payment dialog, and taps its button with this index, from 0.
void pressOnDialog(Driver& game, int button);
// Buys a product and pays for it, without using the shop screen. `name` is the name of an IAPData.
void buyProduct(Driver& game, std::string_view name);
