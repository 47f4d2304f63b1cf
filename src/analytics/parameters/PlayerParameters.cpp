#include "analytics/parameters/PlayerParameters.h"

#include "analytics/parameters/AnalyticText.h"
#include "analytics/parameters/RaceAnalyticsData.h"
#include "collections/outfits/PetOutfitSettings.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/PlayerCurrencies.h"
#include "core/save/data/AnalyticsSaveData.h"
#include "core/save/data/CardSaveData.h"
#include "core/save/data/PetOutfitSaveData.h"
#include "core/save/data/SaveVersion.h"
#include "core/text/DateText.h"
#include "core/util/EnumValues.h"
#include "level/api/LevelLayoutSet.h"
#include "rewards/cards/CardService.h"
#include "rewards/inventory/InventoryService.h"
#include "rewards/inventory/ItemCatalog.h"

Json PlayerParameters::GetPlayerWalletParams() const {
    using enum CurrencyTypes;
    Json wallet = Json::object();
    if (!_playerDataService->GetSaveData()) return wallet;
    const bool isInEvent = _activeCampaign->IsEvent();
    const std::string prefix = isInEvent ? "LTE_" : "";
    for (const CurrencyTypes currency : enumValues<CurrencyTypes>()) {
        if (!isInEvent && (currency == Flag || currency == Trophy)) continue;
        const double balance = _playerCurrencies->GetCurrency(currency);
        wallet.set(currency == Gem ? "gem" : prefix + LowerCaseName(currency),
                   currency == Gold ? ToScientificNotation(balance) : ToGeneralString(balance));
    }
    if (const auto race = CoopRaceAnalyticsData::OfLevel()) {
        wallet.set("featureScr", std::to_string(race->PlayerPoints));
        wallet.set("featurePos", std::to_string(race->PlayerPosition));
    }
    if (const auto bones = BoneRaceAnalyticsData::OfLevel())
        wallet.set(prefix + "bones", std::to_string(bones->BonesCollected));
    return wallet;
}

Json PlayerParameters::GetPlayerProgressionSummary() const {
    Json summary = Json::object();
    const auto add = [&](const char* key, auto number) { summary.set(key, std::to_string(number)); };
    if (!_playerDataService->GetSaveData()) return summary;
    add("townsCompleted", _campaignProgress->CurrentMainLevelIndex());

    const auto* levels = _configService->GetDynamicConfig<LevelLayoutSet>(ConfigService::DEFAULT_ID);
    if (!levels) return summary;
    add("townsAvailable", levels->TotalLevels());
    const auto& events = _playerDataService->MainSection<AnalyticsSaveDataStruct>()->lteAnalyticsTracking;
    add("lteSeen", events.totalEventsSeen);
    add("lteParticipated", events.totalEventsEntered);
    add("cardsCollected", _playerDataService->MainSection<AllCardSaveData>()->CardSaveDataList.size());

    const auto* cards = _configService->GetDynamicConfig<CardSettings>(ConfigService::DEFAULT_ID);
    if (!cards) return summary;
    add("cardsAvailable", cards->AllCardsData.size());
    if (_cardService) add("cardsUpgradable", _cardService->GetUpgradableCards().size());

    size_t ownedOutfits = 0, allOutfits = 0;
    for (const auto& group : _playerDataService->Section<PetOutfitSaveData>()->UnlockedOutfits)
        ownedOutfits += group->Outfits.size();
    for (const auto& group : _configService->GetGlobalConfig<PetOutfitSettings>().AllPetGroups)
        allOutfits += group->AllPetOutfits.size();
    add("petsCollected", ownedOutfits);
    add("petsAvailable", allOutfits);

    add("wumblesSeen", _playerDataService->Section<AnalyticsSaveDataStruct>()->WorkerProgression.maxLevel);
    if (const auto* workers = _configService->GetDynamicConfig<AllCharacterVisuals>(ConfigService::DEFAULT_ID))
        add("wumblesAvailable", workers->CharacterVisualElements.size());
    return summary;
}

Json PlayerParameters::GetConsumableWallet() const {
    Json wallet = Json::object();
    if (!_catalogProvider || !_inventoryService || !_inventoryService->GetPlayerInventory()) return wallet;
    for (const BaseItemVariant* item : _catalogProvider->Catalog().Variants())
        wallet.set(item->name(), std::to_string(_inventoryService->CountOf(item->Id)));
    return wallet;
}

Json PlayerParameters::GetSessionParameters() const {
    const auto version = _playerDataService->Section<SaveVersion>();
    if (!version) return nullptr;
    return JsonObject("SaveCount", version->SaveCount, "PlayfabUpdatedCount", version->PlayfabUpdatedCount,
                      "suspendedCount", version->suspendedCount, "LoadedGameCount", version->LoadedGameCount,
                      "UniqueGameId", version->UniqueGameId, "LastSaved", ToUnixTimeStampString(version->LastSaved),
                      "SaveGameSource", version->SaveGameSource);
}
