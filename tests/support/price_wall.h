#pragma once
#include "support/driver.h"

// An invisible buy button that fills the screen behind all popups. It counts the clicks that reach it by mistake, such
// as the second half of a double click that closes a popup.
class PriceWall : public LivingObject {
public:
    static Player in(Player player);  // adds the wall's prefab to the player's content
    explicit PriceWall(const Driver& game);
    ~PriceWall() override { end(); }
    int Sold = 0;
    SceneObject* Price;
};
