#pragma once

class Driver;

// Call these after tapping a violet button, which starts an ad. They wait for the ad, and return once it has closed.
void watchAd(Driver& game);
void closeAdEarly(Driver& game);

void removeAds(Driver& game);  // as if the player had paid to remove ads
