#pragma once
#include "core/save/data/CardSaveData.h"
#include "rewards/cards/CardService.h"

// The cards in a campaign's save, changed past all rules.
struct CardRecords {
    AllCardSaveData& Data;
    CardService& Cards;

    CardSaveData* Find(std::string_view id) const {
        for (const auto& record : Data.CardSaveDataList) {
            if (record->CardID == id) return record.get();
        }
        return nullptr;
    }
    void ChangeLevel(CardSaveData& record, int level) const;   // and tells of this card
    void SetCardLevel(const CardData& card, int level) const;  // grants it first if need be, and saves
    void Remove(std::string_view id) const {
        if (CardInstance* card = Cards.GetCardInstance(id)) card->SetSaveData({});
        std::erase_if(Data.CardSaveDataList, [&](const auto& record) { return record->CardID == id; });
    }
};
