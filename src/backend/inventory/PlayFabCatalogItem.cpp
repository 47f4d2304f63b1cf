#include "backend/inventory/PlayFabCatalogItem.h"

#include <algorithm>

#include "backend/client/util/JsonHelper.h"
#include "backend/client/util/StringExtensions.h"
#include "engine/base/error.h"

PlayFabCatalogItem::PlayFabCatalogItem(const CatalogItem& item)
    : ItemId(item.ItemId), ItemClass(item.ItemClass), DisplayName(item.DisplayName), Stacks(item.IsStackable) {
    if (const auto& use = item.Consumable) {
        Consumable = use->UsagePeriod.value_or(0) != 0 || use->UsageCount.value_or(0) != 0;
        UsagePeriodGroup = use->UsagePeriodGroup;
    }
    if (item.Bundle) {
        for (const std::string& id : item.Bundle->BundledItems) {
            const auto known = std::ranges::find(BundleItems, id, &BundledItem::Id);
            ++(known == BundleItems.end() ? BundleItems.emplace_back(BundledItem{id}) : *known).Quantity;
        }
        for (const auto& [code, amount] : item.Bundle->BundledVirtualCurrencies)
            BundleCurrencies.push_back({code, int(amount)});
    }

    Json data = item.CustomData;
    std::string problem = "it is no object";
    if (data.isText() && Trimmed(data.asText()).empty()) return;
    const bool isRead = !data.isText() || Json::parse(item.CustomData.asText(), data, problem);
    if (!isRead || !(data.isObject() || data.isNull())) throw Error("The custom data of '{}': {}", ItemId, problem);
    if (data.isObject()) _originalCustomData = std::move(data);
}

void PlayFabCatalogItem::OverwriteCustomData(std::string_view key, const Json& value) {
    if (!_overriddenCustomData) _overriddenCustomData.emplace(_originalCustomData);
    if (value.isNull())
        _overriddenCustomData->remove(key);
    else
        _overriddenCustomData->set(key, value);
}

bool PlayFabCatalogItem::IsHidden() const { return JsonHelper::IsJTokenTrue(CustomData()["hidden"]); }
