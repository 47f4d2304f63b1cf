#pragma once
#include "core/types/CurrencyTypes.h"
#include "engine/scene/scene.h"

class Label;

// A button that shows a price (widget PriceButton). It is pink for gems, and green for other currencies. If the player
// cannot afford it, the price is red on grey. The button can still be pressed, so that its owner can explain what is
// missing.
class PriceButton : public Component {
public:
    void Show(CurrencyTypes currency, double amount, bool isAffordable);

protected:
    void Awake() override;

    Ref<Label> _price;
};
