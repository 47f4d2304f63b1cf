#pragma once
#include "engine/scene/scene.h"

class AddressableImage;
class CardInstance;

// The tile of a card (widgets/rewards/CardTile). So far it shows only its picture.
class CardUI : public Component {
public:
    void SetCardData(CardInstance& card, bool forceLockedState = false, const std::string& configOverride = "",
                     bool hideLockState = false);

protected:
    Ref<AddressableImage> picture;
};
