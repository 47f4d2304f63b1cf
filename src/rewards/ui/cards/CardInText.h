#pragma once
#include "localisation/LocStruct.h"
#include "rewards/cards/CardSettings.h"
#include "ui/settings/SpriteAssetTypes.h"

// Returns a card's icon and name for use in a sentence. Players know a card by its icon, because card tiles show no
// name.
inline LocStruct CardInText(const CardData& card) {
    return {LocID("Card_InText"), {SpriteAssetTypes::GetAtlasSprite(card.CardIconAddress), card.CardDisplayName}};
}
