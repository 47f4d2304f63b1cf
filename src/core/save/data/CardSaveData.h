#pragma once
#include <algorithm>
#include <utility>

#include "core/save/data/Record.h"
#include "engine/data/fields.h"

struct CardSaveData {
    std::string CardID;
    int CardLevel = 1;
    int CardAmount = 0;     // copies held towards the next level
    bool IsNewCard = true;  // the player has neither looked at the card nor got more copies since it was found
    FIELDS("A", CardID, "B", CardLevel, "C", CardAmount, "D", IsNewCard)
};

struct AllCardSaveData {
    Records<CardSaveData> CardSaveDataList;
    int LastNewCardsSeenAmount = 0;  // how many cards were new when the player last looked
    FIELDS("A", CardSaveDataList, "B", LastNewCardsSeenAmount)

    // Marks the card as seen. The tab shows its badge for new cards only if their number differs from
    // LastNewCardsSeenAmount, so both go down together.
    void EndNewness(CardSaveData& card) {
        if (std::exchange(card.IsNewCard, false)) LastNewCardsSeenAmount = std::max(0, LastNewCardsSeenAmount - 1);
    }
};
