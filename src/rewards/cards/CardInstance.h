#pragma once
#include "core/save/data/Record.h"
#include "engine/base/scope.h"
#include "rewards/cards/CardSettings.h"

class CampaignProgress;
class PlayerCurrencies;
struct AllCardSaveData;
struct CardSaveData;

// One card of a campaign, whether or not the player owns it. Cards are destroyed with their level or mini-game, so
// panels hold a Ref to them.
class CardInstance : public LivingObject {
public:
    CardInstance(const struct CardData& card, const CardCostData& costs, int index);
    ~CardInstance() override { end(); }

    const struct CardData& CardData() const { return _card; }
    const std::string& CardID() const { return _id; }
    int CardDataIndex() const { return _index; }  // index among the campaign's enabled cards
    CardRarityTypes CardRarity() const { return _card.RarityType; }
    CardStatTypes CardStatType() const { return _card.StatType; }
    int UnlockLevel() const { return _card.CardUnlockLevel; }
    bool IsManuallyUnlocked() const { return _card.ManualUnlock; }
    CurrencyTypes CurrencyToUpgrade() const { return _card.CurrencyToUpgrade; }
    bool CanResourceBridge() const { return _card.CanResourceBridge; }
    bool CanResourceBridgeCards() const { return _card.CanResourceBridgeCards; }
    LocID ManuallyUnlockMessage() const { return _card.ManualUnlockMessage; }
    LocID HowToUnlockMessage() const { return _card.HowToUnlockMessage; }

    bool OwnsCard() const { return bool(_record); }
    bool Locked() const;  // true if the player does not own the card and cannot find it yet
    int CardLevel() const;
    int CardAmount() const;  // spare copies
    bool IsNewCard() const;
    int MaxLevel() const { return _card.StatValueDefinition.MaxLevel(); }
    bool IsMaxLevel() const { return _record && CardLevel() >= MaxLevel(); }

    // These functions return the card's value at its current, next and previous level, or 0 if there is no such level.
    // A card that is not owned counts as level 1.
    double GetCurrentValueModifier() const;
    double GetNextValueModifier() const;
    double GetPreviousValueModifier() const;

    // These functions are about the next upgrade. At the maximum level, its cost is 0.
    int GetNextUpgradeCostCards() const;
    int GetNextUpgradeCostCurrency() const;
    bool HasEnoughCardsToUpgrade() const { return CardAmount() >= GetNextUpgradeCostCards(); }
    bool HasEnoughCurrencyToUpgrade() const;
    // Returns whether the card is owned and below its maximum level, and the player can afford the upgrade.
    bool CanUpgrade() const;
    int GetMissingCardsToUpgrade() const;
    int GetMissingCurrencyToUpgrade() const;

    // These functions return the total cost of all upgrades up to a level. Without `fromLevel`, they start at the
    // card's current level, and return 0 if the player does not own the card, unless `ignoreOwnedState` is set.
    int GetTotalUpgradeCostCards(int desiredLevel, bool ignoreOwnedState) const;
    int GetTotalUpgradeCostCards(int fromLevel, int toLevel) const;
    int GetTotalUpgradeCostPotions(int desiredLevel) const;
    int GetTotalUpgradeCostPotions(int fromLevel, int toLevel) const;

    void CardSeen();  // marks the card as no longer new

    // These functions are for CardService and debug tools. Other code sends GrantCardsEvent or UpgradeCardEvent.
    void SetCollection(Saved<AllCardSaveData> collection) { _collection = std::move(collection); }
    void SetSaveData(Saved<CardSaveData> record) { _record = std::move(record); }
    bool IncreaseCardLevel();
    void AddCards(int count);
    void RemoveCards(int count);

    // These functions are about the card's badge in the collection. An active card boosts a building in this level. The
    // recommended card is the best one to upgrade next; its badge replaces the active badge.
    void SetActiveBadge(bool active);
    void SetRecommendedBadge(bool recommended);
    bool IsActiveBadge() const { return _active && !_recommended; }
    bool IsRecommendedBadge() const { return _recommended; }
    std::vector<std::string> GetBadgingTags() const;
    Event<> BadgesUpdated;

private:
    int LevelIndex() const { return OwnsCard() ? CardLevel() - 1 : 0; }

    const struct CardData& _card;
    const std::string _id;
    const ValuesPerLevel &_copyCosts, &_currencyCosts;
    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<CampaignProgress> _campaignProgress;
    const int _index;
    Saved<AllCardSaveData> _collection;  // all saved cards of this card's campaign
    Saved<CardSaveData> _record;         // empty until the card is owned
    bool _active = false, _recommended = false;
};
