#include "analytics/handlers/TransactionReport.h"

#include <algorithm>

#include "ads/api/VizeDozidReward.h"
#include "analytics/parameters/AnalyticText.h"
#include "collections/api/MetaWumbleRewards.h"
#include "collections/wumbles/MetaWumbleService.h"
#include "core/application/InjectFromLevel.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/config/GlobalElementRegister.h"
#include "core/save/CampaignProgress.h"
#include "core/util/EnumValues.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "events/api/DareDiriReductionReward.h"
#include "rewards/api/RewardResults.h"
#include "rewards/cards/CardService.h"
#include "rewards/inventory/InventorySettings.h"
#include "rewards/kinds/RewardKind.h"
#include "shop/purchases/IAPData.h"

using TransactionClasses = TransactionClassificationTypes;

bool TransactionReport::IsOnlyGold(const TransactionAnalyticEvent& transaction) {
    const auto* amounts = std::get_if<CurrencyAmounts>(&transaction.ProductDetails.ProductRef);
    if (!amounts || !int(transaction.TransactionClassification & TransactionClasses::CurrencyGranterClassification))
        return false;
    return std::ranges::all_of(enumValues<CurrencyTypes>(), [&](CurrencyTypes currency) {
        return currency == CurrencyTypes::Gold || (*amounts)[currency] == 0;
    });
}

TransactionReport::TransactionReport(const TransactionAnalyticEvent& transaction, const ActiveCampaign& campaign,
                                     const CampaignProgress& progress, const GlobalElementRegister& elements)
    : _transaction(transaction), _campaign(campaign), _progress(progress), _elements(elements) {
    DescribePrice();
    if (Is(TransactionClasses::FromIAP | TransactionClasses::FromXsolla)) {
        const IAPData& product = StoreProduct();
        const bool hasTwoWays = product.OfferPurchaseType == OfferPurchaseTypes::IAPOrXsolla;
        const auto way = hasTwoWays ? transaction.ProductDetails.ForcedPurchaseType : product.OfferPurchaseType;
        for (const RewardHolder& reward : product.GetRewards(way)) {
            if (reward.RewardData) Deliver(GetRewardParams(*reward.RewardData));
        }
    }
    DescribeProduct();
}

const IAPData& TransactionReport::StoreProduct() const {
    const auto* product = dynamic_cast<const IAPData*>(_transaction.ProductDetails.IAPData);
    if (!product) throw Error("The purchase names no product");
    return *product;
}

void TransactionReport::DescribePrice() {
    if (_transaction.TransactionClassification == TransactionClasses::FromIAP || Is(TransactionClasses::FromXsolla)) {
        const IAPData& product = StoreProduct();
        // Products sold only in the web shop have no IAPProduct.
        const IAPProduct* sold = product.IAPProduct ? product.IAPProduct.get() : product.XsollaProduct.get();
        if (!sold) throw Error("No store sells {}", product.name());
        const float price = sold->GetOverridableMetaData().price;
        Parameters.currency = _transaction.ProductDetails.PriceCurrencyCode;
        Parameters.transactionReceipt = _transaction.ProductDetails.ReceiptOrderID;
        Parameters.pricePaid = ToPatternString(price, "0.0000");
        Parameters.priceActual = ToPatternString(price, "0.00");
        Parameters.priceDiscount = "0.00";
        Parameters.transactionSDKVersion = "Qonversion_4.3.2";
    } else if (const auto& price = _transaction.PricePaid) {
        std::string& text = Parameters.pricePaid = "";
        for (const CurrencyTypes currency : enumValues<CurrencyTypes>()) {
            if (const double amount = (*price)[currency])
                text += format("{}{}: {}", text.empty() ? "" : ", ", enumName(currency), FourDecimals(amount));
        }
    }
}

// Stores the currency and the amount of the price in separate parameters. Call this only for NamedAmounts products,
// whose price is in a single currency.
void TransactionReport::DescribeSinglePrice() {
    if (!_transaction.PricePaid) return;
    for (const CurrencyTypes currency : enumValues<CurrencyTypes>()) {
        if (const double amount = (*_transaction.PricePaid)[currency]) {
            Parameters.currency = enumName(currency);
            Parameters.pricePaid = FourDecimals(amount);
            return;
        }
    }
}

static Json GetRewardResultsParams(const RewardResults* results) {
    if (const auto* worker = dynamic_cast<const WorkerRewardResults*>(results))
        return JsonObject("id", "Worker", "Level", std::to_string(worker->WorkerLevelIndex + 1));
    if (results && results->RewardGiven)
        logError("Missing type for analytics {}", RewardKind::NameOf(results->RewardGiven->RewardType()));
    return Json::object();
}

void TransactionReport::DescribeProduct() {
    using enum TransactionClassificationTypes;
    using enum CurrencyTypes;
    const TransactionProduct& product = _transaction.ProductDetails.ProductRef;
    if (Is(CurrencyGranterClassification)) {
        for (const CurrencyTypes currency : enumValues<CurrencyTypes>()) {
            const bool isOfEvent = _campaign.IsEvent() && (currency == Gold || currency == Elixir || currency == Flag);
            if (const double amount = std::get<CurrencyAmounts>(product)[currency])
                DeliverCurrency(currency, (isOfEvent ? "LTE_" : "") + LowerCaseName(currency), amount);
        }
    } else if (Is(FromChest)) {
        const ChestRewardContents& chest = *std::get<std::shared_ptr<const ChestRewardContents>>(product);
        for (const auto& [currency, amount] : chest.CurrencyRewards) {
            if (amount > 0) DeliverCurrency(currency, LowerCaseName(currency), amount);
        }
        DeliverChest(chest.ChestType);
    } else if (Is(FromBridging)) {
        for (const auto& [name, amount] : std::get<NamedAmounts>(product)) DeliverBridged(name, amount);
        DescribeSinglePrice();
    } else if (Is(FromBoneRaceFinalRewards)) {
        for (const BoughtBoneReward& bone : std::get<std::vector<BoughtBoneReward>>(product)) {
            Json entry = GetRewardParams(*bone.Reward);
            entry.set("Bones", bone.BoneNumber + 1);
            Deliver(std::move(entry));
        }
    } else if (Is(FromBonusBoxGemPurchases | FromXsolla | FromDerizurodoruExtension)) {
        const auto* results = std::get_if<std::shared_ptr<const RewardResults>>(&product);
        Deliver(GetRewardResultsParams(results ? results->get() : nullptr));
    } else if (const auto* reward = std::get_if<std::shared_ptr<const RewardData>>(&product); reward && *reward) {
        DeliverReward(**reward);
    } else if (const auto* chest = std::get_if<ChestTypes>(&product)) {
        DeliverChest(*chest);
    } else if (const auto* items = std::get_if<NamedAmounts>(&product)) {
        for (const auto& [name, amount] : *items) DeliverItem(name, amount);
        DescribeSinglePrice();
    }
}

void TransactionReport::Deliver(Json entry) { Delivered.set(format("i{}", Delivered.size() + 1), std::move(entry)); }

void TransactionReport::DeliverCurrency(CurrencyTypes currency, const std::string& name, double amount) {
    Parameters.currency = name;
    Deliver(JsonObject("id", name, "currency", name, "value", AmountOf(currency, amount)));
}

void TransactionReport::DeliverChest(ChestTypes type) {
    const std::string name = enumName(type);
    Deliver(JsonObject("id", name + "_Chest", "name", name + " Chest", "rarity", name, "value", 1));
}

// Adds a resource that the player was short of and bought with gems: a currency, a card, a Wumble or an item.
void TransactionReport::DeliverBridged(const std::string& name, double amount) {
    const InjectFromLevel<CardService> cards;
    const InjectFromLevel<MetaWumbleService> wumbles;
    if (!cards || !wumbles) return;
    const std::string value = ToScientificNotation(amount);
    for (const CurrencyTypes currency : enumValues<CurrencyTypes>()) {
        if (enumName(currency) != name) continue;
        Parameters.currency = LowerCaseName(currency);
        return Deliver(JsonObject("id", Parameters.currency, "currency", Parameters.currency, "value", value));
    }
    if (const CardInstance* card = cards->GetCardInstance(name))
        return Deliver(JsonObject("id", name, "name", name, "rarity", enumName(card->CardRarity()), "value", value));
    for (const MetaWumbleInstance* wumble : wumbles->GetAllWumbleInstances()) {
        if (wumble->Data.name() != name) continue;
        return Deliver(JsonObject("id", std::to_string(int(wumble->Id())), "name", name, "rarity",
                                  enumName(wumble->Data.RarityType), "value", value));
    }
    DeliverItem(name, amount);
}

void TransactionReport::DeliverItem(const std::string& name, double amount) {
    auto& config = ServiceUtilities::GetServiceItem<ConfigService>();
    for (const auto& item : config.GetGlobalConfig<InventorySettings>().AllItems) {
        if (!item || item->name() != name) continue;
        return Deliver(
            JsonObject("id", std::to_string(int(item->Id)), "name", name, "value", ToScientificNotation(amount)));
    }
}

void TransactionReport::DeliverReward(const RewardData& reward) {
    Json entries = reward.GetRewardAnalytics(_progress.CurrentLevelIndex());
    for (auto& [key, entry] : entries.members()) {
        Json* value = entry.find("value");
        if (value && value->isNumber() && EqualsIgnoringCase(entry["currency"].asText(), "Gold"))
            *value = ToScientificNotation(value->asReal());
        Delivered.set(key, std::move(entry));
    }
}

Json TransactionReport::GetRewardParams(const RewardData& reward) const {
    const std::string type = RewardKind::NameOf(reward.RewardType());
    const auto counted = [&](const std::string& detail, int count) {
        return JsonObject("id", type + "|" + detail, "value", count);
    };
    const auto timed = [&](int minutes) { return JsonObject("id", type, "value", format("{}Mins", minutes)); };
    if (const auto* money = dynamic_cast<const RewardCurrency*>(&reward)) {
        const std::string currency = LowerCaseName(money->CurrencyType);
        return JsonObject("id", type + "|" + currency, "currency", currency, "value", money->Amount);
    }
    if (const auto* chest = dynamic_cast<const RewardChest*>(&reward))
        return counted(enumName(chest->ChestType), chest->Amount);
    if (const auto* card = dynamic_cast<const RewardSpecificCard*>(&reward))
        return counted(card->CardID, card->CardAmount);
    if (const auto* wumble = dynamic_cast<const RewardSpecificMetaWumble*>(&reward))
        return counted(_elements.GetElementName(wumble->MetaWumbleID), wumble->Amount);
    if (const auto* item = dynamic_cast<const RewardConsumable*>(&reward))
        return JsonObject("id", std::to_string(int(item->VariantId)), "value", item->Count);
    if (const auto* boost = dynamic_cast<const RewardVizeDozid*>(&reward)) return timed(boost->MinsToReward);
    if (const auto* cut = dynamic_cast<const RewardDareDiriReduction*>(&reward)) return timed(cut->MinsToReward);
    if (reward.RewardType() == RewardTypes::RemoveAds || reward.RewardType() == RewardTypes::PremiumBattlePass)
        return JsonObject("id", type);
    // Other kinds of rewards, such as outfits, are reported in the same form as in claim events.
    const Json entries = reward.GetRewardAnalytics(_progress.CurrentLevelIndex());
    return entries.size() ? entries.members().front().value : JsonObject("id", type);
}
