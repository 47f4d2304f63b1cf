#include "rewards/kinds/RewardIcons.h"

#include "core/application/ServiceUtilities.h"
#include "core/save/CampaignProgress.h"
#include "core/text/DurationText.h"
#include "core/text/NumberText.h"
#include "rewards/cards/CardSettings.h"
#include "rewards/chests/ChestSettings.h"
#include "ui/settings/UICardsSettings.h"
#include "ui/settings/UICurrencySettings.h"
#include "ui/settings/UISettings.h"

RewardIcons::RewardIcons(std::string_view campaign)
    : _config(ServiceUtilities::GetServiceItem<ConfigService>()), _campaign(campaign) {}

const UISettings& RewardIcons::Shared() const { return _config.GetGlobalConfig<UISettings>(); }

template <class Settings>
const Settings& RewardIcons::Own() const {
    const Settings* own = _config.GetDynamicConfig<Settings>(_campaign);
    return own ? *own : _config.NeedDynamicConfig<Settings>();
}

std::string RewardIcons::OfKind(const std::string& name) const {
    const auto found = Shared().RewardIcons.find(name);
    return found == Shared().RewardIcons.end() ? Shared().AnyRewardIcon : found->second;
}

std::string RewardIcons::OfCurrency(CurrencyTypes currency, double amount) const {
    const auto& looks = Own<UICurrencySettings>();
    if (currency == CurrencyTypes::Gem) return Shared().GetGemIcon(amount);
    if (currency == CurrencyTypes::Elixir) return looks.GetElixirIcon(amount);
    if (currency == CurrencyTypes::Syrup) return looks.GetSyrupIcon(amount);
    return looks.GetCurrency(currency).CurrencySpriteId;
}

LocID RewardIcons::NameOf(CurrencyTypes currency) const {
    return Own<UICurrencySettings>().GetCurrency(currency).CurrencyDisplayName;
}

std::string RewardIcons::OfRarity(CardRarityTypes rarity) const {
    return Own<UICardsSettings>().GetCardRarity(rarity).CardIconSpriteId;
}

std::string RewardIcons::OfCard(std::string_view id) const {
    for (const char* campaign : {"", ConfigService::DEFAULT_ID}) {  // an event may give cards of the main campaign
        const auto* cards = _config.GetDynamicConfig<CardSettings>(campaign);
        if (const CardData* card = cards ? cards->TryGetCard(id) : nullptr) return card->CardIconAddress;
    }
    return Own<UICardsSettings>().GenericCardIconAddress;
}

std::string RewardIcons::OfChest(ChestTypes chest) const {
    return Own<AllChestSettings>().GetChestSettings(chest).GetChestIconAddress();
}

RewardLook RewardIcons::CurrencyLook(CurrencyTypes currency, double amount) const {
    return {OfCurrency(currency, amount),
            currency == CurrencyTypes::Gem ? ToNormalSeparatorString(amount) : ToAbbreviatedString(amount)};
}

std::string CountText(int count) { return format("x{}", count); }

LocStruct CountOf(const char* several, int count) {
    if (count == 1) return LocID("Event_OneItem");
    return {LocID(several), {std::to_string(count)}};
}

std::string MinutesText(double minutes) { return CountdownText(minutes * 60); }

double AtPresentStage(const RewardStageScaling& scaling) {
    return scaling.GetScaling(ServiceUtilities::GetServiceItem<CampaignProgress>().CurrentRewardProgressionLevel());
}

std::string RangeText(const RewardAmountRange& range) {
    const std::string least = ToAbbreviatedString(AtPresentStage(range.MinRewardStageScaling));
    const std::string most = ToAbbreviatedString(AtPresentStage(range.MaxRewardStageScaling));
    return least == most ? least : least + "-" + most;
}
