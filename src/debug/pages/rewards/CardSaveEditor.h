#pragma once
#include "core/save/data/CardSaveData.h"
#include "rewards/cards/CardService.h"

// Edits the cards in a campaign's save directly, bypassing the game's rules.
struct CardSaveEditor {
    AllCardSaveData& Data;
    CardService& Cards;

    CardSaveData* Find(std::string_view id) const {
        for (const auto& record : Data.CardSaveDataList) {
            if (record->CardID == id) return record.get();
        }
        return nullptr;
    }
    void ChangeLevel(CardSaveData& record, int level) const;   // also publishes the change
    void SetCardLevel(const CardData& card, int level) const;  // grants the card first if it is missing, and saves
    void Remove(std::string_view id) const {
        if (CardInstance* card = Cards.GetCardInstance(id)) card->SetSaveData({});
        std::erase_if(Data.CardSaveDataList, [&](const auto& record) { return record->CardID == id; });
    }
};
