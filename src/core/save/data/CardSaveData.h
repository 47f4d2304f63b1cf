#pragma once
#include "core/save/data/Record.h"
#include "engine/data/fields.h"

struct CardSaveData {
    std::string CardID;
    int CardLevel = 1;
    int CardAmount = 0;  // copies held towards the next level
    bool IsNewCard = true;
    FIELDS("A", CardID, "B", CardLevel, "C", CardAmount, "D", IsNewCard)
};

struct AllCardSaveData {
    Records<CardSaveData> CardSaveDataList;
    int LastNewCardsSeenAmount = 0;  // new cards when the player last looked
    FIELDS("A", CardSaveDataList, "B", LastNewCardsSeenAmount)
};
