#pragma once
#include "core/types/CurrencyTypes.h"
#include "engine/scene/scene.h"

class Label;

// A button that says what it costs (widget PriceButton), in the colour of its currency. A price that the player cannot
// pay is red on grey; it can still be pressed, so that its owner can say what is missing.
class PriceButton : public Component {
public:
    void Show(CurrencyTypes currency, double amount, bool isAffordable);

protected:
    void Awake() override;

    Ref<Label> _price;
};
