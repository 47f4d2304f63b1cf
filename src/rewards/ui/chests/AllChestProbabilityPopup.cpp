#include "rewards/ui/chests/AllChestProbabilityPopup.h"

#include <algorithm>

#include "collections/api/IMetaWumbleInfo.h"
#include "core/config/ConfigService.h"
#include "core/text/NumberText.h"
#include "core/text/TypeLocIds.h"
#include "engine/canvas/scroll_view.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/cards/CardService.h"
#include "rewards/chests/ChestFactory.h"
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

static std::string Percentage(float share) { return ForPlayers(ToPatternString(share * 100, "0.#")) + "%"; }

void ChestProbabilityType::ShowCurrencies() {
    TypeGroupNameText->Set(LocID("Odds_Currencies"));
    notes->setActive(false);
    rows->Clear();
}

template <class Id, class NameOf>
void ChestProbabilityType::ShowRarity(LocStruct heading, LocID kind, const ChestRarityPool<Id>& pool, NameOf nameOf) {
    TypeGroupNameText->Set(std::move(heading));
    notes->setActive(true);
    RewardTypeText->Set(kind);
    if (pool.Chance < 1)
        AmountToGetText->Set({LocID("Odds_Chance"), {Percentage(pool.Chance)}});
    else
        AmountToGetText->Set({LocID("Odds_Kinds"), {std::to_string(int(pool.Certain.size()) + pool.Kinds)}});
    rows->Clear();
    for (const auto& [id, chance] : pool.Odds()) AddRow(nameOf(id), Percentage(chance));
}

void ChestProbabilityType::AddRow(LocStruct name, std::string_view value) {
    auto& row = rows->Add<ChestProbabilityItem>();
    row.ItemNameText->Set(std::move(name));
    row.ItemProbabilityText->SetTextDirectly(value);
}

void AllChestProbabilityPopup::OnShowPopup(const UIShowAllChestProbabilitiesPopupEvent& chest) {
    if (!_chestFactory) return;
    const ChestRewardPreview preview = _chestFactory->GetChestRewardPreview(chest);
    groups->Clear();
    AddCurrencies(chest, preview);
    AddCards(chest, preview);
    AddWumbles(chest, preview);
    ShowPopup();
    object().rectangle()->layOut();
    scrollView->setVelocity({});
    scrollView->setVerticalPosition(1);
}

void AllChestProbabilityPopup::AddCurrencies(const UIShowAllChestProbabilitiesPopupEvent& chest,
                                             const ChestRewardPreview& preview) {
    // An amount granted in addition to the chest is shown separately: "2,860 + 10" means that 10 are in the chest.
    OrderedMap<CurrencyTypes, std::string> amounts;
    for (const auto* part : {&chest.AdditionalCurrencies, &preview.CurrencyRewardsRanges}) {
        for (const auto& [currency, amount] : *part) {
            if (amount <= 0) continue;
            std::string& text = amounts[currency];
            text += (text.empty() ? "" : " + ") + ChestAmountText(currency, amount);
        }
    }
    if (amounts.empty()) return;
    const auto& looks = _configService->NeedDynamicConfig<UICurrencySettings>(chest.ConfigID());
    auto& group = groups->Add<ChestProbabilityType>();
    group.ShowCurrencies();
    for (const auto& [currency, text] : amounts) group.AddRow(looks.GetCurrency(currency).CurrencyDisplayName, text);
}

void AllChestProbabilityPopup::AddCards(const ChestParameters& chest, const ChestRewardPreview& preview) {
    const auto& looks = _configService->NeedDynamicConfig<UICardsSettings>(chest.ConfigID());
    const auto nameOf = [&](const std::string& id) {
        return CardInText(_cardService->GetCardInstance(id, chest.ForceMainGame)->CardData());
    };
    for (const auto& [rarity, each] : preview.CardRewards) {
        const std::string& icon = looks.GetCardRarity(rarity).RarityTextAtlasName;
        if (each.Total() > 0)
            groups->Add<ChestProbabilityType>().ShowRarity(
                {NumCardRarityLocIds(rarity), {icon, std::to_string(each.Total())}}, LocID("CardStat_Cards"), each,
                nameOf);
    }
}

void AllChestProbabilityPopup::AddWumbles(const ChestParameters& chest, const ChestRewardPreview& preview) {
    const auto& looks = _configService->NeedDynamicConfig<UIMetaWumbleSettings>(chest.ConfigID());
    const auto nameOf = [&](ElementId id) { return _metaWumbles->TryGetHolding(id, chest.ConfigID()).value().Name; };
    for (const auto& [rarity, each] : preview.MetaWumbleRewards) {
        const std::string& icon = looks.GetRarityGroup(rarity).RarityTextAtlasName;
        if (each.Total() > 0)
            groups->Add<ChestProbabilityType>().ShowRarity(
                {NumMetaWumbleRarityLocIds(rarity), {icon, std::to_string(each.Total())}}, LocID("Tab_Wumbles"), each,
                nameOf);
    }
}
