#pragma once
#include "localisation/LocStruct.h"
#include "rewards/cards/CardSettings.h"
#include "ui/settings/SpriteAssetTypes.h"

// How texts call a card: its picture and its name. The picture is what players know it by, as its face has no name.
inline LocStruct CardInText(const CardData& card) {
    return {LocID("Card_InText"), {SpriteAssetTypes::GetAtlasSprite(card.CardIconAddress), card.CardDisplayName}};
}
