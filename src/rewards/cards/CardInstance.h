#pragma once
#include "core/save/data/Record.h"
#include "engine/base/scope.h"
#include "rewards/cards/CardSettings.h"

class PlayerCurrencies;
class PlayerLevels;
struct AllCardSaveData;
struct CardSaveData;

// One card as the player has it, or has yet to find it. It ends with its level or mini-game: panels hold a Ref.
class CardInstance : public Living {
public:
    CardInstance(const struct CardData& card, const CardCostData& costs, int index);
    ~CardInstance() override { end(); }

    const struct CardData& CardData() const { return _card; }
    const std::string& CardID() const { return _id; }
    int CardDataIndex() const { return _index; }  // among the enabled cards of its campaign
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
    bool Locked() const;  // neither owned nor to be found yet
    int CardLevel() const;
    int CardAmount() const;  // spare copies
    bool IsNewCard() const;
    int MaxLevel() const { return _card.StatValueDefinition.MaxLevel(); }
    bool IsMaxLevel() const { return _record && CardLevel() >= MaxLevel(); }

    // Its value. One that is not owned answers as at level 1; beyond its first and last level there is 0.
    double GetCurrentValueModifier() const;
    double GetNextValueModifier() const;
    double GetPreviousValueModifier() const;

    // The next upgrade; it costs 0 at the highest level.
    int GetNextUpgradeCostCards() const;
    int GetNextUpgradeCostCurrency() const;
    bool HasEnoughCardsToUpgrade() const { return CardAmount() >= GetNextUpgradeCostCards(); }
    bool HasEnoughCurrencyToUpgrade() const;
    bool CanUpgrade() const;  // owned, below its highest level, and both can be paid
    int GetMissingCardsToUpgrade() const;
    int GetMissingCurrencyToUpgrade() const;

    // Several upgrades: from the present level, or between two.
    int GetTotalUpgradeCostCards(int desiredLevel, bool ignoreOwnedState) const;
    int GetTotalUpgradeCostCards(int fromLevel, int toLevel) const;
    int GetTotalUpgradeCostPotions(int desiredLevel) const;
    int GetTotalUpgradeCostPotions(int fromLevel, int toLevel) const;

    void CardSeen();  // it is new no longer

    // For CardService and testers; the game sends GrantCardsEvent and UpgradeCardEvent.
    void SetCollection(Saved<AllCardSaveData> collection) { _collection = std::move(collection); }
    void SetSaveData(Saved<CardSaveData> record) { _record = std::move(record); }
    bool IncreaseCardLevel();
    void AddCards(int count);
    void RemoveCards(int count);

    // Marks in the collection: it works in this level, or it is the one to upgrade.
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
    const ValueLines &_copyCosts, &_currencyCosts;
    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<PlayerLevels> _playerLevels;
    const int _index;
    Saved<AllCardSaveData> _collection;  // of its campaign
    Saved<CardSaveData> _record;         // none until it is owned
    bool _active = false, _recommended = false;
};
