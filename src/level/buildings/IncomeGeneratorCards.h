#pragma once
#include <vector>

#include "engine/base/scope.h"

class CardInstance;
class PlayerCurrencies;
struct CardData;
struct IncomeGeneratorGridObject;
struct IncomeGeneratorSettings;

// The cards of one building: the one that lets it work by itself, and all those that multiply its income.
class IncomeGeneratorCards {
public:
    IncomeGeneratorCards(const IncomeGeneratorSettings& settings, const IncomeGeneratorGridObject& levelData)
        : _settings(settings), _levelData(levelData) {}

    const CardData& AutomationCardData() const;  // the linked card of the rarity that the level's layout asks for
    CardInstance* GetAutomationCard() const;     // the same card of the player; null if it is switched off
    bool CanBeAutomated() const;  // Tells whether the card has the required level, or can be upgraded to it now.

    // These functions return the linked cards that can be upgraded now, those that lack only elixir, and those that
    // lack copies. Each list begins with the rarest card.

    std::vector<const CardData*> CanUpgradeAnyLinkedCards() const;
    std::vector<const CardData*> HasEnoughCardsToUpgradeAnyLinkedCards() const;
    std::vector<const CardData*> HasNotEnoughCardsToUpgradeAnyLinkedCards() const;

    bool HasAny() const;  // Tells whether any linked card is switched on.

    // Returns the owned card that is nearest to its upgrade, or the first linked card if there is none. Needs HasAny.
    const CardData& NearestToUpgrade() const;

private:
    std::vector<const CardData*> LinkedCards(bool (*matches)(const CardInstance&)) const;

    const IncomeGeneratorSettings& _settings;
    const IncomeGeneratorGridObject& _levelData;
    Inject<Scope> _scope;
    Inject<PlayerCurrencies> _playerCurrencies;
};
