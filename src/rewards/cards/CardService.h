#pragma once
#include <memory>

#include "engine/base/scope.h"
#include "rewards/api/Copies.h"
#include "rewards/cards/CardInstance.h"
#include "rewards/cards/ICardInfo.h"

class ActiveCampaign;
class CampaignCardInstances;
class CampaignProgress;
class GetSaveDataEvent;
class IPlayerDataService;
class PlayerCurrencies;
struct AllCardSaveData;
struct GrantCardsEvent;
struct ManualUnlockCardEvent;
struct UpgradeCardEvent;

// Manages the player's cards in the current campaign and in the main campaign. Grants, unlocks and upgrades cards in
// response to messages. Each level and mini-game has its own CardService.
class CardService : public LivingObject, public ICardInfo {
public:
    CardService();
    ~CardService() override;

    std::optional<double> TryGetStatCardValue(CardStatTypes stat, bool forceMainCampaign = false) const override;
    std::optional<double> TryGetCardValue(std::string_view cardId) const override;

    // Returns null if the card is unknown or disabled.
    CardInstance* GetCardInstance(std::string_view cardId, bool forceMainGame = false) const;
    const std::vector<CardInstance*>& GetAllCards() const;
    int GetTotalOwnedCards() const;
    int GetTotalAvailableCards() const { return int(GetAllCards().size()); }
    std::vector<CardInstance*> GetUpgradableCards() const;
    bool CanGetNewCardsFromNextLevel() const;

    // These functions are about new cards, which the player has not looked at yet.
    std::vector<CardInstance*> GetNewCards() const;
    bool ShouldShowNewCardsHUDBadge() const;
    void RefreshLastSeenNewCards();

    // Returns the IDs of the cards that chests can contain: first those that the player's progress has unlocked, then
    // the other cards that the player owns. Skips cards at their maximum level unless there are no others.
    std::vector<std::string> GetAllUnlockedCardsOfRarity(CardRarityTypes rarity, bool forceMainGame = false) const;
    // Picks a random card of this rarity. If there is none, tries the next lower rarity, and so on. Returns an empty ID
    // if it finds no card.
    std::string GetRandomCardReward(CardRarityTypes rarity, bool forceMainGame = false) const;
    std::string GrantRandomCardReward(CardRarityTypes rarity, int amount, bool forceMainGame = false);

    // Returns how many plain obstacles must be broken before the golden shovel card can find a legendary chest.
    int CalculateObstaclesThresholdForGoldenShovel(bool forceMainGame = false) const;

private:
    const CampaignCardInstances& InstancesFor(bool forceMainGame) const;
    AllCardSaveData& MainRecords() const;
    void BindSaveData(const GetSaveDataEvent& sections);
    static bool BindRenamedCard(const CampaignCardInstances& instances, const Saved<CardSaveData>& record);
    void GrantCards(const GrantCardsEvent& grant);
    void GrantToMainCampaign(const CardCopies& copies);
    void Own(CardInstance& card, int copies);
    void OpenCollection() const;
    void UpgradeCard(const UpgradeCardEvent& upgrade);
    void ManuallyUnlockCard(const ManualUnlockCardEvent& unlock);
    void StartGoldenShovel(const CardInstance& shovel, bool forceMainGame = false);
    void AdjustGoldenShovel(const CardInstance& shovel);

    Inject<IPlayerDataService> _playerDataService;
    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<CampaignProgress> _campaignProgress;
    Inject<ActiveCampaign> _activeCampaign;
    std::unique_ptr<CampaignCardInstances> _active, _main;
    Saved<AllCardSaveData> _saveData;  // the saved cards of the active campaign
};
