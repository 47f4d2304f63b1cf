#pragma once

class Driver;

// After the tap on a violet button. Each waits for the film, and returns when that has gone.
void watchAd(Driver& game);
void closeAdEarly(Driver& game);

void removeAds(Driver& game);  // as their purchase does
