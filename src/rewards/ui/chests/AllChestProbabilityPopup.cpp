#include "rewards/ui/chests/AllChestProbabilityPopup.h"

#include <algorithm>

#include "collections/api/IMetaWumbleInfo.h"
#include "core/config/ConfigService.h"
#include "core/text/NumberText.h"
#include "core/text/TypeLocIds.h"
#include "engine/canvas/scroll_view.h"
#include "engine/scene/template.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/cards/CardService.h"
#include "rewards/chests/ChestFactory.h"
#include "rewards/chests/ChestSettings.h"
#include "rewards/ui/cards/CardInText.h"
#include "rewards/ui/chests/ChestContentsPreviewUI.h"
#include "ui/lists/PooledItems.h"
#include "ui/panels/OpenedBy.h"
#include "ui/settings/UICardsSettings.h"
#include "ui/settings/UICurrencySettings.h"
#include "ui/settings/UIMetaWumbleSettings.h"

CONTENT(ChestProbabilityItem, ItemNameText, ItemProbabilityText)
CONTENT(ChestProbabilityType, TypeGroupNameText, AmountToGetText, RewardTypeText, notes, rows)
CONTENT(AllChestProbabilityPopup, BASE(UIPanel_Popup), groups, scrollView)
OPENED_BY(AllChestProbabilityPopup, POPUP_CHESTPROBABILITIES, UIShowAllChestProbabilitiesPopupEvent)

static std::string Percentage(float share) { return ForPlayers(ToPatternString(share * 100, "0.##")) + "%"; }

void ChestProbabilityType::ShowCurrencies() {
    TypeGroupNameText->Set(LocID("Odds_Currencies"));
    notes->setActive(false);
    rows->Clear();
}

void ChestProbabilityType::ShowRarity(LocStruct heading, LocID kind, const std::vector<LocStruct>& names,
                                      size_t different) {
    TypeGroupNameText->Set(std::move(heading));
    notes->setActive(true);
    RewardTypeText->Set(kind);
    AmountToGetText->Set({LocID("Odds_Kinds"), {std::to_string(std::min(different, names.size()))}});
    rows->Clear();
    for (const LocStruct& each : names) AddRow(each, Percentage(1 / float(names.size())));
}

void ChestProbabilityType::ShowChance(float chance) {
    AmountToGetText->Set({LocID("Odds_Chance"), {Percentage(chance)}});
}

void ChestProbabilityType::AddRow(LocStruct name, std::string_view value) {
    auto& row = rows->Add<ChestProbabilityItem>();
    row.ItemNameText->Set(std::move(name));
    row.ItemProbabilityText->SetTextDirectly(value);
}

struct AllChestProbabilityPopup::Trial {
    const UIShowAllChestProbabilitiesPopupEvent& chest;
    ChestRewardContents roll;
    ChestRewardPreview preview;
    const ChestRewardOverrideSettings* fixed;

    std::string_view LooksID() const { return chest.ForceMainGame ? ConfigService::DEFAULT_ID : ""; }
};

template <class Id>
static std::string TotalOf(const std::vector<Copies<Id>>& all) {
    int total = 0;
    for (const Copies<Id>& each : all) total += each.Amount;
    return std::to_string(total);
}

void AllChestProbabilityPopup::OnShowPopup(const UIShowAllChestProbabilitiesPopupEvent& chest) {
    if (!_chestFactory) return;
    const Trial trial{
        .chest = chest,
        .roll = _chestFactory->RollChestContents({.chestType = chest.ChestType,
                                                  .levelProgression = chest.ProgressionLevel,
                                                  .fixedContents = chest.FixedContents,
                                                  .forceMainGame = chest.ForceMainGame}),
        .preview = _chestFactory->GetChestRewardPreview(chest.ChestType, chest.ProgressionLevel, chest.FixedContents,
                                                        chest.ConfigID, chest.ForceMainGame),
        .fixed = chest.FixedContents.get()};
    groups->Clear();
    AddCurrencies(trial);
    AddCards(trial);
    AddWumbles(trial);
    ShowPopup();
    object().rectangle()->layOut();
    scrollView->setVelocity({});
    scrollView->setVerticalPosition(1);
}

void AllChestProbabilityPopup::AddCurrencies(const Trial& trial) {
    auto amounts = trial.preview.CurrencyRewardsRanges;
    for (const auto& [currency, amount] : trial.chest.AdditionalCurrencies) amounts[currency] += amount;
    if (std::ranges::all_of(amounts, [](const auto& each) { return each.second == 0; })) return;
    const auto& looks = _configService->NeedDynamicConfig<UICurrencySettings>(trial.LooksID());
    auto& group = groups->Add<ChestProbabilityType>();
    group.ShowCurrencies();
    for (const auto& [currency, amount] : amounts) {
        if (amount > 0)
            group.AddRow(looks.GetCurrency(currency).CurrencyDisplayName, ChestAmountText(currency, amount));
    }
}

static std::vector<LocStruct> namesOf(const OrderedMap<LocID, float>& chances) {
    std::vector<LocStruct> names;
    for (const auto& each : chances) names.push_back(each.first);
    return names;
}

std::vector<LocStruct> AllChestProbabilityPopup::CardsInText(const OrderedMap<LocID, float>& chances,
                                                             CardRarityTypes rarity, const Trial& trial) const {
    std::vector<LocStruct> names = namesOf(chances);
    const auto mention = [&](const CardData& card) {
        const auto name = std::ranges::find(names, LocStruct(card.CardDisplayName));
        if (name != names.end()) *name = CardInText(card);
    };
    if (trial.fixed) {
        for (const auto& each : trial.fixed->AllChestCardOverrides) mention(*each.CardToReward);
        return names;
    }
    for (const std::string& id : _cardService->GetAllUnlockedCardsOfRarity(rarity, trial.chest.ForceMainGame))
        mention(_cardService->GetCardInstance(id, trial.chest.ForceMainGame)->CardData());
    return names;
}

void AllChestProbabilityPopup::AddCards(const Trial& trial) {
    auto available = _cardService->GetAllAvailableProbabilities(trial.chest.ForceMainGame);
    auto counts = trial.preview.CardRewards;
    if (trial.fixed) {
        available.clear();
        counts.clear();
        for (const auto& each : trial.fixed->AllChestCardOverrides) {
            counts[each.CardToReward->RarityType] += each.AmountToReward;
            available[each.CardToReward->RarityType][each.CardToReward->CardDisplayName] = 100;
        }
    }
    const auto& looks = _configService->NeedDynamicConfig<UICardsSettings>(trial.LooksID());
    for (const auto& [rarity, count] : counts) {
        const auto* rolled = trial.roll.CardRewards.Find(rarity);
        if (count < 1 || !rolled || rolled->empty()) continue;
        groups->Add<ChestProbabilityType>().ShowRarity(
            {NumCardRarityLocIds(rarity), {looks.GetCardRarity(rarity).RarityTextAtlasName, TotalOf(*rolled)}},
            LocID("CardStat_Cards"), CardsInText(available[rarity], rarity, trial), rolled->size());
    }
}

void AllChestProbabilityPopup::AddWumbles(const Trial& trial) {
    auto available = _metaWumbles->GetAllAvailableProbabilities(trial.chest.ConfigID);
    auto counts = trial.preview.MetaWumbleRewards;
    if (trial.fixed) {
        available.clear();
        counts.clear();
        for (const auto& each : trial.fixed->AllChestMetaWumbleOverrides) {
            counts[each.MetaWumbleToReward->RarityType] += each.AmountToReward;
            available[each.MetaWumbleToReward->RarityType][each.MetaWumbleToReward->DisplayName] = 100;
        }
    }
    const auto& looks = _configService->NeedDynamicConfig<UIMetaWumbleSettings>(trial.chest.ConfigID);
    const ChestSettings& chest = _chestFactory->GetChestSettings(trial.chest.ChestType, trial.chest.ConfigID);
    for (const auto& [rarity, count] : counts) {
        const auto* promise = chest.GetRewardSettingsForRarity(rarity);
        if (count < 1 && promise && promise->ChanceOfOneMore > 0 && !available[rarity].empty()) {
            auto& group = groups->Add<ChestProbabilityType>();
            group.ShowRarity(
                {NumMetaWumbleRarityLocIds(rarity), {looks.GetRarityGroup(rarity).RarityTextAtlasName, "1"}},
                LocID("Odds_Shards"), namesOf(available[rarity]), 1);
            group.ShowChance(promise->ChanceOfOneMore);
            continue;
        }
        const auto* rolled = trial.roll.MetaWumbleRewards.Find(rarity);
        if (count < 1 || !rolled) continue;
        groups->Add<ChestProbabilityType>().ShowRarity(
            {NumMetaWumbleRarityLocIds(rarity), {looks.GetRarityGroup(rarity).RarityTextAtlasName, TotalOf(*rolled)}},
            LocID("Odds_Shards"), namesOf(available[rarity]), rolled->size());
    }
}
