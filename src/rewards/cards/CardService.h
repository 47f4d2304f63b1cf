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

// Keeps the player's cards in the campaign that is being played, and those of the main campaign. The service grants,
// unlocks and upgrades cards when a message asks for it, and says what the cards do. Each level and mini-game has such
// a service.
class CardService : public LivingObject, public ICardInfo {
public:
    CardService();
    ~CardService() override;

    std::optional<double> TryGetStatCardValue(CardStatTypes stat, bool forceMainCampaign = false) const override;
    std::optional<double> TryGetCardValue(std::string_view cardId) const override;

    CardInstance* GetCardInstance(std::string_view cardId, bool forceMainGame = false) const;  // null for an unknown id
    const std::vector<CardInstance*>& GetAllCards() const;
    int GetTotalOwnedCards() const;
    int GetTotalAvailableCards() const { return int(GetAllCards().size()); }
    std::vector<CardInstance*> GetUpgradableCards() const;
    bool CanGetNewCardsFromNextLevel() const;

    // These functions are about cards that the player has not looked at.
    std::vector<CardInstance*> GetNewCards() const;
    bool ShouldShowNewCardsHUDBadge() const;
    void RefreshLastSeenNewCards();

    // Returns the cards that chests can give: those that the level has unlocked, then the others that the player owns.
    // Cards at their highest level are left out if there are others.
    std::vector<std::string> GetAllUnlockedCardsOfRarity(CardRarityTypes rarity, bool forceMainGame = false) const;
    // Draws a card of that rarity or, if none is unlocked, of the next lower rarity that has any. Returns an empty id
    // if there is no such card.
    std::string GetRandomCardReward(CardRarityTypes rarity, bool forceMainGame = false) const;
    std::string GrantRandomCardReward(CardRarityTypes rarity, int amount, bool forceMainGame = false);

    // Returns the number of broken plain obstacles after which the golden shovel finds a legendary chest.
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
