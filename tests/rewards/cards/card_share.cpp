#include <algorithm>

#include "core/config/CampaignSettings.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/CardSaveData.h"
#include "rewards/cards/CardSettings.h"
#include "support/driver.h"

// Adds the cards that a player would have at this level. Rarer cards are found later and upgraded more slowly.
static const PlayerShare cardShare([](AccountData& account, int level) {
    for (const Asset<CardData>& card :
         Asset<CampaignSettings>("settings/app/MainCampaign")->CardSettings->AllCardsData) {
        const int rarity = int(card->RarityType);
        const int levelsOwned = level - card->CardUnlockLevel - 2 * rarity;
        if (levelsOwned <= 0 || card->ManualUnlock || !card->Enabled) continue;
        account.MainCampaignData->AllCardData->CardSaveDataList.emplace_back(CardSaveData{
            .CardID = card.name(),
            .CardLevel = std::min(1 + levelsOwned / (3 + 2 * rarity), card->StatValueDefinition.MaxLevel()),
            .CardAmount = levelsOwned % 3,
            .IsNewCard = false});
    }
});
