#pragma once
#include "engine/scene/scene.h"

class CardInstance;

// What the next level of a card brings and costs, with the button that buys it (widgets/rewards/CardUpgradeDetails).
// So far it is an empty place.
class CardUpgradeDetailsUI : public Component {
public:
    void SetCardData(CardInstance&, const std::string& /*source*/, const std::string& /*configOverride*/ = "",
                     bool /*hideUpgradeOption*/ = false) {}
    void RemoveMissingResourcesPurchased() {}
    Callback<> OnUpgraded;
};
