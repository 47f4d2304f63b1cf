#pragma once
#include "localisation/LocStruct.h"
#include "rewards/cards/CardSettings.h"
#include "ui/settings/SpriteAssetTypes.h"

// How texts name a card: by its picture and its name. The picture is what players know it by, as the tile of a card
// shows no name.
inline LocStruct CardInText(const CardData& card) {
    return {LocID("Card_InText"), {SpriteAssetTypes::GetAtlasSprite(card.CardIconAddress), card.CardDisplayName}};
}
