#include "rewards/ui/RewardLook.h"

#include "core/application/ServiceUtilities.h"
#include "core/config/ConfigService.h"
#include "core/save/IPlayerDataService.h"
#include "core/text/DurationText.h"
#include "core/text/NumberText.h"
#include "rewards/api/RewardResults.h"
#include "rewards/cards/CardSettings.h"
#include "rewards/chests/ChestSettings.h"
#include "rewards/inventory/ItemDisplayService.h"
#include "rewards/inventory/TestGroupVariantScalerService.h"
#include "ui/settings/UICardsSettings.h"
#include "ui/settings/UICurrencySettings.h"
#include "ui/settings/UISettings.h"

namespace {
// Finds the icons in the settings of the moment.
class RewardIcons {
public:
    explicit RewardIcons(std::string_view campaign = "") : _campaign(campaign) {}

    std::string OfKind(RewardTypes kind) const {
        const auto found = Shared().RewardIcons.find(kind);
        return found == Shared().RewardIcons.end() ? Shared().AnyRewardIcon : found->second;
    }
    std::string OfCurrency(CurrencyTypes currency, double amount) const {
        const auto& looks = Own<UICurrencySettings>();
        if (currency == CurrencyTypes::Gem) return Shared().GetGemIcon(amount);
        if (currency == CurrencyTypes::Elixir) return looks.GetElixirIcon(amount);
        if (currency == CurrencyTypes::Syrup) return looks.GetSyrupIcon(amount);
        return looks.GetCurrency(currency).CurrencySpriteId;
    }
    std::string OfRarity(CardRarityTypes rarity) const {
        return Own<UICardsSettings>().GetCardRarity(rarity).CardIconSpriteId;
    }
    std::string OfCard(std::string_view id) const {  // an event may give those of the main campaign
        for (const char* campaign : {"", ConfigService::DEFAULT_ID}) {
            const auto* cards = _config.GetDynamicConfig<CardSettings>(campaign);
            if (const CardData* card = cards ? cards->TryGetCard(id) : nullptr) return card->CardIconAddress;
        }
        return Own<UICardsSettings>().GenericCardIconAddress;
    }
    std::string OfChest(ChestTypes chest) const {
        return Own<AllChestSettings>().GetChestSettings(chest).GetChestIconAddress();
    }
    const UISettings& Shared() const { return _config.GetGlobalConfig<UISettings>(); }

private:
    template <class Settings>
    const Settings& Own() const {
        const Settings* own = _config.GetDynamicConfig<Settings>(_campaign);
        return own ? *own : _config.NeedDynamicConfig<Settings>();
    }

    ConfigService& _config = ServiceUtilities::GetServiceItem<ConfigService>();
    std::string_view _campaign;
};

template <class Kind>
const Kind& RewardOf(const RewardData& reward) {
    return *RewardAs<Kind>(&reward);
}

std::string CountText(int count) { return format("x{}", count); }

std::string MinutesText(double minutes) { return CountdownText(minutes * 60); }

RewardLook CurrencyLook(CurrencyTypes currency, double amount, const RewardIcons& icons = RewardIcons()) {
    return {icons.OfCurrency(currency, amount),
            currency == CurrencyTypes::Gem ? ToNormalSeparatorString(amount) : ToAbbreviatedString(amount)};
}

double AtPresentStage(const RewardStageScaling& scaling) {
    return scaling.GetScaling(ServiceUtilities::GetServiceItem<IPlayerDataService>().CurrentRewardProgressionLevel());
}

std::string RangeText(const RewardStageRange& range) {
    const std::string least = ToAbbreviatedString(AtPresentStage(range.MinRewardStageScaling));
    const std::string most = ToAbbreviatedString(AtPresentStage(range.MaxRewardStageScaling));
    return least == most ? least : least + "-" + most;
}

RewardLook ItemLook(ElementId variant, int count) {
    const DisplayValues item = ServiceUtilities::GetServiceItem<ItemDisplayService>().GetDisplayValues(variant, count);
    return {item.IsValid ? item.Icon : RewardIcons().OfKind(RewardTypes::Consumable), item.DisplayText()};
}
}  // namespace

RewardLook LookOf(const RewardData& reward, std::string_view campaign) {
    const RewardIcons icons(campaign);
    const std::string ofKind = icons.OfKind(reward.RewardType());
    switch (reward.RewardType()) {
        case RewardTypes::DirectCurrency: {
            const auto& currency = RewardOf<RewardCurrency>(reward);
            return CurrencyLook(currency.CurrencyType, currency.Amount, icons);
        }
        case RewardTypes::CurrencyInSeconds: {
            const auto& income = RewardOf<RewardCurrencyInSeconds>(reward);
            return {icons.OfCurrency(income.CurrencyType, 0), MinutesText(income.SecondsOfIncome / 60)};
        }
        case RewardTypes::CurrencyRewardWithStageScaling: {
            const auto& range = RewardOf<RewardCurrencyWithStageScaling>(reward);
            return {icons.OfCurrency(range.CurrencyType, AtPresentStage(range.MinRewardStageScaling)),
                    RangeText(range)};
        }
        case RewardTypes::MiniGameCurrencyScaled: {
            const auto& scaled = RewardOf<RewardMiniGameScaledCurrency>(reward);
            return CurrencyLook(scaled.CurrencyType, AtPresentStage(scaled.RewardStageScaling), icons);
        }
        case RewardTypes::Chest: {
            const auto& chest = RewardOf<RewardChest>(reward);
            return {icons.OfChest(chest.ChestType), CountText(chest.Amount)};
        }
        case RewardTypes::Card: {
            const auto& cards = RewardOf<RewardCard>(reward);
            return {icons.OfRarity(cards.CardType), CountText(cards.CardAmount)};
        }
        case RewardTypes::SpecificCard: {
            const auto& cards = RewardOf<RewardSpecificCard>(reward);
            return {icons.OfCard(cards.CardID), CountText(cards.CardAmount)};
        }
        case RewardTypes::CardRewardWithStageScaling: {
            const auto& range = RewardOf<RewardCardWithStageScaling>(reward);
            return {icons.OfRarity(range.CardRarityTypes), "x" + RangeText(range)};
        }
        case RewardTypes::MiniGameCardScaled:
            return {ofKind, CountText(int(AtPresentStage(RewardOf<RewardScaledCard>(reward).RewardStageScaling)))};
        case RewardTypes::SpecificMetaWumble:
            return {ofKind, CountText(RewardOf<RewardSpecificMetaWumble>(reward).Amount)};
        case RewardTypes::Consumable: {
            const auto& items = RewardOf<RewardConsumable>(reward);
            return ItemLook(items.VariantId, items.Count);
        }
        case RewardTypes::TimeSkip: {
            const float minutes = RewardOf<RewardTimeSkip>(reward).TimeToSkipInMin;
            return {icons.Shared().GetTimeSkipIcon(int(minutes)), MinutesText(minutes)};
        }
        case RewardTypes::VizeDozid:
            return {icons.Shared().VizeDozidIcon, MinutesText(RewardOf<RewardVizeDozid>(reward).MinsToReward)};
        case RewardTypes::DareDiriReduction:
            return {ofKind, "-" + MinutesText(RewardOf<RewardDareDiriReduction>(reward).MinsToReward)};
        default: return {ofKind, ""};
    }
}

RewardLook LookOf(const RewardResults& results) {
    if (const auto* plain = dynamic_cast<const CurrencyRewardResults*>(&results)) {
        if (const auto* given = dynamic_cast<const RewardCurrency*>(results.RewardGiven.get()))
            return CurrencyLook(given->CurrencyType, plain->Amount);
    }
    if (const auto* income = dynamic_cast<const CurrencyRewardInSecondsResults*>(&results))
        return CurrencyLook(CurrencyTypes::Gold, income->GoldEarned);
    if (const auto* drawn = dynamic_cast<const CurrencyRewardWithStageScalingResults*>(&results)) {
        if (const auto* given = dynamic_cast<const RewardCurrencyWithStageScaling*>(results.RewardGiven.get()))
            return CurrencyLook(given->CurrencyType, drawn->CurrencyEarned);
    }
    if (const auto* chest = dynamic_cast<const ChestRewardResults*>(&results))
        return {RewardIcons().OfChest(chest->ChestType), CountText(1)};
    if (const auto* cards = dynamic_cast<const CardRewardResults*>(&results); cards && !cards->CardID.empty())
        return {RewardIcons().OfCard(cards->CardID), CountText(cards->CardAmount)};
    if (const auto* items = dynamic_cast<const ConsumableRewardResults*>(&results);
        items && items->VariantIds.size() == 1)
        return ItemLook(items->VariantIds.front(), items->Quantities.at(0));
    return results.RewardGiven ? LookOf(*results.RewardGiven) : RewardLook{RewardIcons().Shared().AnyRewardIcon, ""};
}

DisplayValues ScaledItemsOf(const RewardConsumable& items) {
    VariantSet scaled;
    ServiceUtilities::GetServiceItem<TestGroupVariantScalerService>().TryScale(items.VariantId, items.Count, scaled);
    return ServiceUtilities::GetServiceItem<ItemDisplayService>().GetDisplayValues(scaled);
}
