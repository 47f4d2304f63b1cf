#pragma once
#include <algorithm>
#include <utility>

#include "core/save/data/Record.h"
#include "engine/data/fields.h"

struct CardSaveData {
    std::string CardID;
    int CardLevel = 1;
    int CardAmount = 0;     // copies held towards the next level
    bool IsNewCard = true;  // its first copies have come, and the player has not looked at it
    FIELDS("A", CardID, "B", CardLevel, "C", CardAmount, "D", IsNewCard)
};

struct AllCardSaveData {
    Records<CardSaveData> CardSaveDataList;
    int LastNewCardsSeenAmount = 0;  // new cards when the player last looked
    FIELDS("A", CardSaveDataList, "B", LastNewCardsSeenAmount)

    // The tab's badge is not to come back because there is one new card fewer.
    void EndNewness(CardSaveData& card) {
        if (std::exchange(card.IsNewCard, false)) LastNewCardsSeenAmount = std::max(0, LastNewCardsSeenAmount - 1);
    }
};
