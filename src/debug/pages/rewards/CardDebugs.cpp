#include <algorithm>

#include "core/save/SaveMessages.h"
#include "core/save/data/CampaignData.h"
#include "core/text/LetterCase.h"
#include "debug/pages/PrintoutWords.h"
#include "debug/pages/level/BaseLevelDebugOptions.h"
#include "debug/pages/rewards/CardSaveEditor.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/StatMessages.h"
#include "rewards/cards/CardSettings.h"

static void PrintCard(const CardData& card) {
    PrintoutBuilder out;
    out.row("Card Data For", TextOr(card.CardDisplayName))
        .rule(53)
        .row("Card Display Name", TextOr(card.CardDisplayName))
        .row("Card Description", TextOr(card.CardDescription))
        .row("Card Value Name", TextOr(card.CardValueName))
        .row("Card Stat Type", TextOr(card.CardStatTypeName))
        .row("Card Target", TextOr(card.CardStatTargetName))
        .line("Manually Unlocked? {}", card.ManualUnlock)
        .row("Card Rarity", card.RarityType)
        .row("Town Unlock Level", card.CardUnlockLevel)
        .row("Can Gem Bridge Currency", card.CanResourceBridge)
        .row("Can Gem Bridge Cards", card.CanResourceBridgeCards)
        .row("Upgrade Currency", card.CurrencyToUpgrade)
        .row("Upgrade Value Definitions", card.name())
        .line("Card Effect Values:");
    int level = 0;
    for (const double value : card.StatValueDefinition.Values) out.line("Level {}: {}", ++level, value);
    out.print();
}

static void PrintCardCosts(const CardCostData* costs) {
    if (!costs) return logInfo("CardCostData is null.");
    std::vector<CardRarityTypes> rarities;
    for (const CostData* table : {&costs->CardCost, &costs->PotionCost}) {
        for (const CostRarityData& each : table->AllRarityValues) {
            if (!std::ranges::count(rarities, each.CardRarityType)) rarities.push_back(each.CardRarityType);
        }
    }
    for (const CardRarityTypes rarity : rarities) {
        const auto stepsIn = [rarity](const CostData& table) {
            const auto found = std::ranges::find(table.AllRarityValues, rarity, &CostRarityData::CardRarityType);
            return found == table.AllRarityValues.end() ? std::vector<double>() : found->CostValuesDefinitions.Values;
        };
        std::vector<double> copies = stepsIn(costs->CardCost), currency = stepsIn(costs->PotionCost);
        copies.resize(std::max(copies.size(), currency.size()));
        currency.resize(copies.size());
        PrintoutBuilder out;
        out.row("Rarity Upgrade Costs", rarity).rule(54);
        for (size_t i = 0; i < copies.size(); ++i)
            out.line("Level {}: {} Cards and {} {}", i + 2, copies[i], currency[i],
                     rarity == CardRarityTypes::Special ? "Syrup" : "Elixir");
        out.print();
    }
}

// Debug page that grants, levels up and removes cards. With a search text, only matching cards are affected.
class CardDebugs : public BaseLevelDebugOptions {
public:
    CardDebugs();

private:
    using Card = Asset<CardData>;
    CardSaveEditor Editor() const { return {*_playerDataService->Section<AllCardSaveData>(), *_cardService}; }
    std::vector<Card> Found() const;
    CardSaveData* SelectedRecord() const { return Editor().Find(_cards.SelectedName("")); }
    void UnlockAllCards();
    void Remove(const std::vector<Card>& cards);
    void SetSelectedLevel(int level);
    double SelectedEffect() const;

    int _allCardsLevel = 1;
    std::string _search;
    ListCursor<Card> _cards{[this] { return Found(); }, [](const Card& card) { return card.name(); }};
    Inject<CardService> _cardService;
};
DEBUG_PAGE(CardDebugs, Level)

CardDebugs::CardDebugs() {
    category("Card Options");
    field("AllCardsLevel", _allCardsLevel).range(1, 20);
    button("UnlockAllCards", &CardDebugs::UnlockAllCards);
    button("RemoveAllCards", [this] { Remove(Found()); });
    field(
        "SearchForCard", [this] { return _search; },
        [this](const std::string& text) {
            _search = text;
            _cards.Select(0);
        });
    value("SelectedCard", [this] { return _cards.Numbered(); });
    button("NextCard", [this] { _cards.Step(1); });
    button("PreviousCard", [this] { _cards.Step(-1); });
    field(
        "GrantAmount", [this] { return SelectedRecord() ? SelectedRecord()->CardAmount : -1; },
        [this](int amount) {
            if (CardSaveData* record = SelectedRecord()) record->CardAmount = amount;
        })
        .range(0, 1e6);
    button("GrantSelectedCard", [this] {
        if (const auto card = _cards.Selected()) publish(GrantCardsEvent{.AllCardsToGrant = {{card->name(), 1}}});
    });
    button("RemoveSelectedCard", [this] {
        if (SelectedRecord()) Remove({*_cards.Selected()});
    });
    field(
        "SelectedCardLevel", [this] { return SelectedRecord() ? SelectedRecord()->CardLevel : -1; },
        &CardDebugs::SetSelectedLevel);
    value("SelectedCardEffectValue", &CardDebugs::SelectedEffect);
    button("PrintAllCardsData", [this] {
        for (const Card& card : Settings<CardSettings>().AllCardsData) PrintCard(*card);
    });
    button("PrintAllCardUpgradeData", [this] { PrintCardCosts(Settings<CardSettings>().CardCostData.get()); });
    value("GoldenShovelIndexTrigger", [this] { return _cardService->CalculateObstaclesThresholdForGoldenShovel(); });
    field(
        "CurrentGoldenShovelIndex",
        [this] { return _playerDataService->MainSection<CampaignData>()->TotalDestroyedBaseObstacles; },
        [this](double count) { _playerDataService->MainSection<CampaignData>()->TotalDestroyedBaseObstacles = count; })
        .range(0, 1e9);
}

std::vector<CardDebugs::Card> CardDebugs::Found() const {
    std::vector<Card> cards = Settings<CardSettings>().AllCardsData;
    std::erase_if(cards, [this](const Card& card) { return !card || !ContainsIgnoringCase(card.name(), _search); });
    return cards;
}

void CardDebugs::UnlockAllCards() {
    const std::vector<Card> cards = Found();
    if (cards.empty()) return;
    GrantCardsEvent missing;
    for (const Card& card : cards) {
        if (!Editor().Find(card.name()) && card->Enabled) missing.AllCardsToGrant.push_back({card.name(), 1});
    }
    publish(missing);
    for (const Card& card : cards) {
        if (CardSaveData* record = Editor().Find(card.name()))
            Editor().ChangeLevel(*record, std::min(card->StatValueDefinition.MaxLevel(), _allCardsLevel));
    }
    publish(CardsUpdatedEvent());
    publish(SaveGameEvent{.Source = "Debug All Card Upgrade"});
}

void CardDebugs::Remove(const std::vector<Card>& cards) {
    for (const Card& card : cards) Editor().Remove(card.name());
    publish(CardsUpdatedEvent());
    publish(CardStatesUpdatedEvent());
}

void CardDebugs::SetSelectedLevel(int level) {
    CardSaveData* record = SelectedRecord();
    if (!record) return;
    record->CardLevel = std::clamp(level, 1, (*_cards.Selected())->StatValueDefinition.MaxLevel());
    publish(CardsUpdatedEvent());
}

double CardDebugs::SelectedEffect() const {
    const CardSaveData* record = SelectedRecord();
    return record ? (*_cards.Selected())->StatValueDefinition.GetValues(record->CardLevel - 1) : -1;
}
