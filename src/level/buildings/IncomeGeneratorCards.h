#pragma once
#include <vector>

#include "engine/base/scope.h"

class CardInstance;
class PlayerCurrencies;
struct CardData;
struct IncomeGeneratorGridObject;
struct IncomeGeneratorSettings;

// The cards linked to one building: the card that automates it, and all cards that multiply its income.
class IncomeGeneratorCards {
public:
    IncomeGeneratorCards(const IncomeGeneratorSettings& settings, const IncomeGeneratorGridObject& levelData)
        : _settings(settings), _levelData(levelData) {}

    // Returns the card that automates the building: the linked card of the rarity that the level requires.
    const CardData& AutomationCardData() const;
    // Returns the player's instance of the automation card, or null if the card is disabled.
    CardInstance* GetAutomationCard() const;
    // Returns whether the player's automation card has the required level, or can be upgraded to it now.
    bool CanBeAutomated() const;

    // These functions return the linked cards that can be upgraded now, those that lack only currency, and those that
    // lack copies. The rarest card comes first.

    std::vector<const CardData*> CanUpgradeAnyLinkedCards() const;
    std::vector<const CardData*> HasEnoughCardsToUpgradeAnyLinkedCards() const;
    std::vector<const CardData*> HasNotEnoughCardsToUpgradeAnyLinkedCards() const;

    bool HasAny() const;  // Returns whether any linked card is enabled.

    // Returns an owned card: preferably one that can be upgraded now, otherwise one that lacks only currency. If no
    // owned card has an upgrade left, returns the first enabled card. Call this only if HasAny() is true.
    const CardData& NearestToUpgrade() const;

private:
    std::vector<const CardData*> LinkedCards(bool (*matches)(const CardInstance&)) const;

    const IncomeGeneratorSettings& _settings;
    const IncomeGeneratorGridObject& _levelData;
    Inject<Scope> _scope;
    Inject<PlayerCurrencies> _playerCurrencies;
};
