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

    CardInstance* GetAutomationCard() const;  // the one of the rarity that its level asks for
    bool CanBeAutomated() const;              // that card is high enough, or the player can make it so

    // The rarest first: those that can be upgraded, that lack only elixir, and that lack copies.
    std::vector<const CardData*> CanUpgradeAnyLinkedCards() const;
    std::vector<const CardData*> HasEnoughCardsToUpgradeAnyLinkedCards() const;
    std::vector<const CardData*> HasNotEnoughCardsToUpgradeAnyLinkedCards() const;

    const CardData& NearestToUpgrade() const;  // of those that the player has

private:
    std::vector<const CardData*> LinkedCards(bool (*matches)(const CardInstance&)) const;

    const IncomeGeneratorSettings& _settings;
    const IncomeGeneratorGridObject& _levelData;
    Inject<Scope> _scope;
    Inject<PlayerCurrencies> _playerCurrencies;
};
