#pragma once
#include "support/driver.h"

// Fills the screen behind all popups, so that whatever a click uncovers is for sale.
class PriceWall : public LivingObject {
public:
    static Player in(Player player);  // adds the wall's prefab to the player's content
    explicit PriceWall(const Driver& game);
    ~PriceWall() override { end(); }
    int Sold = 0;
    SceneObject* Price;
};
