#include "rewards/cards/CardService.h"

#include <algorithm>
#include <cmath>

#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/PlayerCurrencies.h"
#include "core/save/SaveHolds.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/CardSaveData.h"
#include "core/unlocks/SystemsUpdatedEvent.h"
#include "core/util/EnumValues.h"
#include "core/util/Numbers.h"
#include "core/util/Random.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "presentation/assets/AddressableFactory.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/StatMessages.h"
#include "rewards/cards/CampaignCardInstances.h"

static constexpr CardStatTypes GOLDEN_SHOVEL = CardStatTypes::GlobalChanceOfLegendaryChestFromBasicObstacles;

template <class Condition>
static std::vector<CardInstance*> cardsWhere(const CampaignCardInstances& instances, Condition condition) {
    std::vector<CardInstance*> cards;
    std::ranges::copy_if(instances.All(), std::back_inserter(cards), condition);
    return cards;
}

static CardInstance& knownCard(const CampaignCardInstances& instances, std::string_view cardId) {
    if (CardInstance* card = instances.Find(cardId)) return *card;
    throw Error("There is no card '{}'", cardId);
}

CardService::CardService() {
    const Inject<ConfigService> config;
    _active = std::make_unique<CampaignCardInstances>(config->GetDynamicConfigOrEmpty<CardSettings>());
    _main = std::make_unique<CampaignCardInstances>(
        config->GetDynamicConfigOrEmpty<CardSettings>(ConfigService::DEFAULT_ID));
    on(&CardService::BindSaveData);
    on([this](const SaveDataLoadedEvent&) {
        OpenCollection();
        publish(CardsUpdatedEvent());
        publish(CardStatesUpdatedEvent());
    });
    on(&CardService::GrantCards);
    on(&CardService::UpgradeCard);
    on(&CardService::ManuallyUnlockCard);
    for (const Asset<CardData>& card : _active->Settings().AllCardsData)
        AddressableFactory::PreLoadSprite(card->CardIconAddress);
}

CardService::~CardService() { end(); }

// While the main campaign is played, `_main` holds the same cards as `_active`, but only `_active` is updated with
// newly found ones.
const CampaignCardInstances& CardService::InstancesFor(bool forceMainGame) const {
    return forceMainGame && _activeCampaign->IsEvent() ? *_main : *_active;
}

AllCardSaveData& CardService::MainRecords() const { return *_playerDataService->MainSection<AllCardSaveData>(); }

void CardService::BindSaveData(const GetSaveDataEvent& sections) {
    _saveData = sections.GetSaveData<AllCardSaveData>();
    for (CardInstance* card : _main->All()) card->SetCollection(_playerDataService->MainSection<AllCardSaveData>());
    for (CardInstance* card : _active->All()) card->SetCollection(_saveData);
    bool renamed = false;
    for (const Record<CardSaveData>& record : MainRecords().CardSaveDataList) {
        if (CardInstance* card = _main->Find(record->CardID))
            card->SetSaveData(record);
        else if (!_main->Settings().TryGetCard(record->CardID) && BindRenamedCard(*_main, record))
            renamed = true;
    }
    for (const Record<CardSaveData>& record : _saveData->CardSaveDataList) {
        if (CardInstance* card = _active->Find(record->CardID))
            card->SetSaveData(record);
        else if (_active->Settings().TryGetCard(record->CardID))
            continue;  // the card is disabled, but may be enabled again later
        else if (BindRenamedCard(*_active, record))
            renamed = true;
        else
            logError("Player has Card Save Data but not ID matches Card {}", record->CardID);
    }
    if (renamed) publish(SaveGameEvent());
}

bool CardService::BindRenamedCard(const CampaignCardInstances& instances, const Saved<CardSaveData>& record) {
    const CardData* data = instances.Settings().TryGetSavedCard(record->CardID);
    if (!data) return false;
    record->CardID = data->name();
    if (CardInstance* card = instances.Find(record->CardID)) card->SetSaveData(record);  // null if it is disabled
    return true;
}

std::optional<double> CardService::TryGetStatCardValue(CardStatTypes stat, bool forceMainCampaign) const {
    const CardInstance* card = InstancesFor(forceMainCampaign).FirstOwned(stat);
    return card ? std::optional(card->GetCurrentValueModifier()) : std::nullopt;
}

std::optional<double> CardService::TryGetCardValue(std::string_view cardId) const {
    const CardInstance* card = _active->Find(cardId);
    return card && card->OwnsCard() ? std::optional(card->GetCurrentValueModifier()) : std::nullopt;
}

CardInstance* CardService::GetCardInstance(std::string_view cardId, bool forceMainGame) const {
    return InstancesFor(forceMainGame).Find(cardId);
}

const std::vector<CardInstance*>& CardService::GetAllCards() const { return _active->All(); }

int CardService::GetTotalOwnedCards() const {
    return int(std::ranges::count_if(GetAllCards(), &CardInstance::OwnsCard));
}

std::vector<CardInstance*> CardService::GetUpgradableCards() const {
    return cardsWhere(*_active, &CardInstance::CanUpgrade);
}

bool CardService::CanGetNewCardsFromNextLevel() const {
    const int nextLevel = _campaignProgress->CurrentLevelIndex() + 2;
    return std::ranges::count(GetAllCards(), nextLevel, &CardInstance::UnlockLevel) > 0;
}

std::vector<CardInstance*> CardService::GetNewCards() const { return cardsWhere(*_active, &CardInstance::IsNewCard); }

bool CardService::ShouldShowNewCardsHUDBadge() const {
    const auto count = std::ranges::count_if(GetAllCards(), &CardInstance::IsNewCard);
    return count > 0 && count != _saveData->LastNewCardsSeenAmount;
}

void CardService::RefreshLastSeenNewCards() { _saveData->LastNewCardsSeenAmount = int(GetNewCards().size()); }

std::vector<std::string> CardService::GetAllUnlockedCardsOfRarity(CardRarityTypes rarity, bool forceMainGame) const {
    const CampaignCardInstances& instances = InstancesFor(forceMainGame);
    const int level = 1 + (forceMainGame ? _campaignProgress->MainGameRewardProgressionLevel()
                                         : _campaignProgress->CurrentLevelIndex());
    std::vector<std::string> ids;
    for (const CardInstance* card : instances.All()) {
        if (card->CardRarity() == rarity && !card->IsManuallyUnlocked() && level >= card->UnlockLevel())
            ids.push_back(card->CardID());
    }
    for (const Record<CardSaveData>& record : (forceMainGame ? MainRecords() : *_saveData).CardSaveDataList) {
        const CardInstance* card = instances.Find(record->CardID);
        if (card && card->CardRarity() == rarity && std::ranges::count(ids, card->CardID()) == 0)
            ids.push_back(card->CardID());
    }
    // Cards at their maximum level need no more copies, so skip them unless there are no others.
    const auto isFull = [&](const std::string& id) { return instances.Find(id)->IsMaxLevel(); };
    if (!std::ranges::all_of(ids, isFull)) std::erase_if(ids, isFull);
    return ids;
}

std::string CardService::GetRandomCardReward(CardRarityTypes rarity, bool forceMainGame) const {
    if (rarity < CardRarityTypes::Common || rarity > CardRarityTypes::Special) rarity = CardRarityTypes::Common;
    for (int tried = int(rarity); tried >= 0; --tried) {
        const std::vector<std::string> ids = GetAllUnlockedCardsOfRarity(CardRarityTypes(tried), forceMainGame);
        if (!ids.empty()) return ids[GameRandom->NextInt(int(ids.size()))];
    }
    return "";
}

std::string CardService::GrantRandomCardReward(CardRarityTypes rarity, int amount, bool forceMainGame) {
    std::string id = GetRandomCardReward(rarity, forceMainGame);
    if (!id.empty()) GrantCards({.AllCardsToGrant = {{id, amount}}, .ForceMainGame = forceMainGame});
    return id;
}

void CardService::GrantCards(const GrantCardsEvent& grant) {
    bool foundOne = false;
    for (const CardCopies& copies : grant.AllCardsToGrant) {
        CardInstance* card = _active->Find(copies.Id);
        const bool isSwitchedOff = !card && _active->Settings().TryGetCard(copies.Id);
        if (_activeCampaign->IsEvent() ? grant.ForceMainGame : isSwitchedOff) {
            GrantToMainCampaign(copies);
        } else if (card) {
            if (card->OwnsCard()) {
                card->AddCards(copies.Amount);
            } else if (copies.Amount >= 0) {
                Own(*card, copies.Amount);
                foundOne = true;
            }
            publish(CardUpdatedEvent{copies.Id});
        }
    }
    if (foundOne) OpenCollection();
    publish(SaveGameEvent{.HasPlayed = true, .Source = "GrantCardCallBack"});
    publish(CardsUpdatedEvent());
    if (foundOne) publish(CardStatesUpdatedEvent());
}

// Adds the copies to the main campaign's save without touching the active cards. Used for main-campaign cards granted
// during an event, and for disabled cards, which may be enabled again later.
void CardService::GrantToMainCampaign(const CardCopies& copies) {
    Records<CardSaveData>& records = MainRecords().CardSaveDataList;
    const auto record = std::ranges::find_if(records, [&](const auto& each) { return each->CardID == copies.Id; });
    if (record != records.end()) {
        (*record)->CardAmount = std::max(0, Truncate<int>(double((*record)->CardAmount) + copies.Amount));
        return MainRecords().EndNewness(**record);
    }
    if (copies.Amount < 0) return;
    const auto& added = records.emplace_back(CardSaveData{.CardID = copies.Id, .CardAmount = copies.Amount});
    CardInstance* card = _main->Find(copies.Id);
    if (!card) return;
    card->SetSaveData(added);
    if (card->CardStatType() == GOLDEN_SHOVEL) StartGoldenShovel(*card, true);
}

void CardService::Own(CardInstance& card, int copies) {
    card.SetSaveData(
        _saveData->CardSaveDataList.emplace_back(CardSaveData{.CardID = card.CardID(), .CardAmount = copies}));
    if (card.CardStatType() == GOLDEN_SHOVEL) StartGoldenShovel(card);
}

// Unlocks the Cards tab if the player owns a card of the active campaign.
void CardService::OpenCollection() const {
    if (GetTotalOwnedCards() > 0) publish(UnlockSystemEvent{SystemUnlockingTypes::CardsScreen});
}

void CardService::UpgradeCard(const UpgradeCardEvent& upgrade) {
    CardInstance& card = knownCard(*_active, upgrade.CardID);
    if (!card.CanUpgrade()) return;
    const SaveTransaction save("UpgradeCardCallBack " + card.CardID());
    const int oldLevel = card.CardLevel();
    card.RemoveCards(card.GetNextUpgradeCostCards());
    _playerCurrencies->Purchase(card.CurrencyToUpgrade(), card.GetNextUpgradeCostCurrency());
    card.IncreaseCardLevel();
    if (card.CardStatType() == GOLDEN_SHOVEL) AdjustGoldenShovel(card);
    publish(CardUpgradedEvent{.CardID = card.CardID(), .OldLevel = oldLevel, .NewLevel = card.CardLevel()});
    card.CardSeen();
    publish(CardsUpdatedEvent());
    publish(CardUpdatedEvent{card.CardID()});
}

void CardService::ManuallyUnlockCard(const ManualUnlockCardEvent& unlock) {
    CardInstance* card = _active->Find(unlock.CardToUnlock);
    if (!card || card->OwnsCard()) return;
    Own(*card, 0);
    OpenCollection();
    publish(CardUpdatedEvent{card->CardID()});
    publish(CardsUpdatedEvent());
    publish(CardStatesUpdatedEvent());
    publish(SaveGameEvent{.Source = "ManuallyUnlockCard"});
}

// These functions are for the golden shovel card. It finds a chest after a certain number of broken obstacles, not by a
// random chance per obstacle.

int CardService::CalculateObstaclesThresholdForGoldenShovel(bool forceMainGame) const {
    const std::optional<double> chance = TryGetStatCardValue(GOLDEN_SHOVEL, forceMainGame);
    if (!chance) return 1;
    const double modifier =
        InstancesFor(forceMainGame).Settings().GlobalChanceOfLegendaryChestFromBasicObstaclesModifier;
    if (modifier > 0) return Truncate<int>(std::ceil(float(modifier / *chance)));
    logError(
        "GlobalChanceOfLegendaryChestFromBasicObstaclesModifier is less than or equal to 0. This should not be "
        "possible.");
    return 1;
}

void CardService::StartGoldenShovel(const CardInstance& shovel, bool forceMainGame) {
    if (shovel.GetCurrentValueModifier() <= 0)
        return logError("Golden Shovel CardModifier is less than or equal to 0. This should not be possible.");
    _playerDataService->MainSection<CampaignData>()->TotalDestroyedBaseObstacles =
        GameRandom->NextInt(CalculateObstaclesThresholdForGoldenShovel(forceMainGame));
}

// Rescales the count of broken obstacles after an upgrade, so that the player keeps the same percentage of progress
// towards the next chest.
void CardService::AdjustGoldenShovel(const CardInstance& shovel) {
    const double before = shovel.GetPreviousValueModifier(), value = shovel.GetCurrentValueModifier();
    if (value < before) {
        return logError(
            "Golden Shovel CardModifier for card level {} is less than the previous level. This should not be "
            "possible.",
            shovel.CardLevel());
    }
    double& counter = _playerDataService->MainSection<CampaignData>()->TotalDestroyedBaseObstacles;
    if (before > 0) counter = RoundHalfEven(counter * before / value);
}
