#pragma once
#include <algorithm>
#include <utility>

#include "core/save/data/Record.h"
#include "engine/data/fields.h"

struct CardSaveData {
    std::string CardID;
    int CardLevel = 1;
    int CardAmount = 0;     // copies collected towards the next level
    bool IsNewCard = true;  // true until the player looks at the card or gets another copy
    FIELDS("A", CardID, "B", CardLevel, "C", CardAmount, "D", IsNewCard)
};

struct AllCardSaveData {
    Records<CardSaveData> CardSaveDataList;
    int LastNewCardsSeenAmount = 0;  // how many cards were new when the player last viewed them
    FIELDS("A", CardSaveDataList, "B", LastNewCardsSeenAmount)

    // Marks the card as seen. The tab only shows its badge if the number of new cards differs from
    // LastNewCardsSeenAmount, so both are reduced together.
    void EndNewness(CardSaveData& card) {
        if (std::exchange(card.IsNewCard, false)) LastNewCardsSeenAmount = std::max(0, LastNewCardsSeenAmount - 1);
    }
};
