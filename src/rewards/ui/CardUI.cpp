#include "rewards/ui/CardUI.h"

#include "engine/scene/template.h"
#include "rewards/cards/CardInstance.h"
#include "ui/widgets/AddressableImage.h"

CONTENT(CardUI, picture)

void CardUI::SetCardData(CardInstance& card, bool, const std::string&, bool) {
    picture->SetSprite(card.CardData().CardIconAddress);
}
