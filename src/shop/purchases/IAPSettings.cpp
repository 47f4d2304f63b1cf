#include "shop/purchases/IAPSettings.h"

#include <algorithm>
#include <map>

#include "core/config/GlobalElementRegister.h"
#include "engine/base/format.h"

CONTENT(IAPSettings, IAPCatalogue, AllGemIAPsData, DefaultRemoveAdsIAPData, RemoveAdsSubIAPData, AllAdFreeIAPToShow,
        AllAdFreeIAPs, AllDareDiriIAPsData, SubscriptionPayoutRewards, UseAlternateUI, PurchasableRemoveAdsType)

std::optional<int> IAPSettings::AdFreeIndexOf(std::string_view name) const {
    const auto found = std::ranges::find(AllAdFreeIAPs, name, &Asset<IAPData>::name);
    if (found == AllAdFreeIAPs.end()) return std::nullopt;
    return int(found - AllAdFreeIAPs.begin());
}

bool IAPSettings::IsGemPack(const IAPData& product) const {
    return std::ranges::any_of(AllGemIAPsData, [&](const IAPGemData& pack) { return pack.Data.get() == &product; });
}

std::vector<std::shared_ptr<const RewardData>> IAPSettings::CompileSubscriptionRewards(int count) const {
    std::vector<std::shared_ptr<const RewardData>> rewards;
    if (count < 1) return rewards;
    for (const Asset<Reward>& payout : SubscriptionPayoutRewards) {
        const std::shared_ptr<const RewardData> reward = payout ? payout->RewardHolder.RewardData : nullptr;
        if (const auto* currency = dynamic_cast<const RewardCurrency*>(reward.get())) {
            rewards.push_back(std::make_shared<RewardCurrency>(currency->CurrencyType, currency->Amount * count));
        } else if (const auto* income = dynamic_cast<const RewardCurrencyInSeconds*>(reward.get())) {
            const auto multiplied = std::make_shared<RewardCurrencyInSeconds>(*income);
            multiplied->SecondsOfIncome *= count;
            rewards.push_back(multiplied);
        } else {
            rewards.insert(rewards.end(), size_t(count), reward);
        }
    }
    return rewards;
}

static bool isGemReward(const RewardHolder& reward) {
    return reward.RewardType == RewardTypes::DirectCurrency && reward.RewardData &&
           reward.GetRewardType<RewardCurrency>()->CurrencyType == CurrencyTypes::Gem;
}

static bool beginsWith(const Asset<IAPData>& pack, bool (*isRight)(const RewardHolder&)) {
    return pack && !pack->IsEmpty() && isRight(pack->AllRewards[0]) &&
           isRight(pack->GetRewards(OfferPurchaseTypes::Xsolla)[0]);
}

static void findProductMistakes(const IAPSettings& settings, std::vector<std::string>& mistakes) {
    std::map<std::string, std::string> sellers;  // keyed by store product id
    for (const IAPData* data : GlobalElementRegister::AllAssetsOfType<IAPData>()) {
        for (const Asset<IAPProduct>& product : {data->IAPProduct, data->XsollaProduct}) {
            if (product && !std::ranges::count(settings.IAPCatalogue->products, product))
                mistakes.push_back(format("{} of {} is missing from the catalogue", product.name(), data->name()));
        }
        if (data->IAPProduct) {
            const auto [first, isNew] = sellers.emplace(data->ProductId(), data->name());
            if (!isNew) mistakes.push_back(format("{} and {} share {}", first->second, data->name(), first->first));
        }
        if (data->Gives(RewardTypes::RemoveAds) && !settings.AdFreeIndexOf(data->name()))
            mistakes.push_back(format("{} is missing from AllAdFreeIAPs", data->name()));
    }
}

static void findShelfMistakes(const IAPSettings& settings, std::vector<std::string>& mistakes) {
    for (const IAPGemData& pack : settings.AllGemIAPsData) {
        if (!beginsWith(pack.Data, isGemReward))
            mistakes.push_back(format("the gem pack {} does not begin with gems", pack.Data.name()));
    }
    const auto isMinutes = [](const RewardHolder& first) { return first.RewardType == RewardTypes::DareDiriReduction; };
    for (const IAPDareDiriData& pack : settings.AllDareDiriIAPsData) {
        if (!beginsWith(pack.Data, isMinutes))
            mistakes.push_back(format("the dare diri pack {} does not begin with minutes", pack.Data.name()));
    }
    for (const Asset<IAPData>& standard : {settings.DefaultRemoveAdsIAPData, settings.RemoveAdsSubIAPData}) {
        if (!standard || !std::ranges::count(settings.AllAdFreeIAPToShow, standard, &AdFreeOffer::OfferData))
            mistakes.push_back(format("the standard product '{}' is missing from AllAdFreeIAPToShow", standard.name()));
    }
    if (settings.AllAdFreeIAPs.size() > 31) mistakes.push_back("a save has room for 31 of AllAdFreeIAPs");
    const auto paysGems = [](const Asset<Reward>& payout) { return payout && isGemReward(payout->RewardHolder); };
    if (std::ranges::none_of(settings.SubscriptionPayoutRewards, paysGems))
        mistakes.push_back("SubscriptionPayoutRewards needs gems");
}

void IAPSettings::Loaded(const Json& json, FieldReader& reader) {
    if (!IAPCatalogue) return reader.error(json, "it needs an IAPCatalogue");
    std::vector<std::string> mistakes;
    findProductMistakes(*this, mistakes);
    findShelfMistakes(*this, mistakes);
    for (const std::string& mistake : mistakes) reader.error(json, mistake);
    std::erase_if(AllGemIAPsData, [](const IAPGemData& pack) { return !pack.Data; });
    std::erase_if(AllDareDiriIAPsData, [](const IAPDareDiriData& pack) { return !pack.Data; });
}
