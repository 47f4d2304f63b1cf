#include "rewards/cards/CardSettings.h"

#include <algorithm>

#include "engine/base/error.h"

CONTENT(CardData, CardDisplayName, CardDescription, CardValueName, CardStatTypeName, CardStatTargetName, RarityType,
        StatType, CardUnlockLevel, ManualUnlock, Enabled, ManualUnlockMessage, HowToUnlockMessage,
        HowToUnlockIconAddress, ShowTreatScrollingBackground, CanResourceBridge, CanResourceBridgeCards,
        CurrencyToUpgrade, CardIconAddress, StatValueDefinition, BackupCardIDs)
CONTENT(CardCostData, CardCost, PotionCost)
CONTENT(CardSettings, CardCostData, AllCardsData, GlobalChanceOfLegendaryChestFromBasicObstaclesModifier,
        Recommendation)

void CardData::Loaded(const Json& json, FieldReader& reader) {
    if (StatValueDefinition.Values.empty()) reader.error(json, "StatValueDefinition needs a value for level 1");
}

const ValuesPerLevel& CostData::CurveOf(CardRarityTypes rarity) const {
    for (const CostRarityData& curve : AllRarityValues) {
        if (curve.CardRarityType == rarity) return curve.CostValuesDefinitions;
    }
    throw Error("CardCostData has no costs for {} cards", enumName(rarity));
}

const CardData* CardSettings::TryGetCard(std::string_view cardId) const {
    for (const Asset<CardData>& card : AllCardsData) {
        if (card.name() == cardId) return card.get();
    }
    return nullptr;
}

const CardData* CardSettings::TryGetSavedCard(std::string_view cardId) const {
    if (const CardData* card = TryGetCard(cardId)) return card;
    const CardData* disabled = nullptr;
    for (const Asset<CardData>& card : AllCardsData) {
        if (std::ranges::count(card->BackupCardIDs, cardId) == 0) continue;
        if (card->Enabled) return card.get();
        disabled = card.get();
    }
    return disabled;
}
