#include "engine/scene/template.h"
#include "presentation/audio/OneShot.h"
#include "shop/api/OfferMessages.h"

// Missing items cannot be bought yet. On the bag, this declines with a sound.
class ItemPurchaseStandIn : public Component {
protected:
    void Awake() override {
        on([this](const UIShowNotEnoughConsumablesPopupEvent&) { OneShot{object()}.Play(_refusal); });
    }
    SoundId _refusal;
};
CONTENT(ItemPurchaseStandIn, _refusal)
