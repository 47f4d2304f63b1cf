#include "backend/inventory/CatalogFilterService.h"

#include <algorithm>

#include "backend/client/PackageLog.h"
#include "backend/client/util/StringExtensions.h"
#include "backend/inventory/OverrideRequirement.h"
#include "backend/inventory/PlayFabInventory.h"
#include "core/text/LetterCase.h"
#include "engine/base/error.h"

static constexpr std::string_view overridePriorityKey = "ovpri", overrideRequirementsKey = "req";

std::optional<DateTime> ParseBackendTime(std::string_view text) {
    constexpr size_t dateLength = 10, withMinutes = 16;
    std::string iso(Trimmed(text));
    if (iso.size() == dateLength) iso += "T00:00";
    if (iso.size() < withMinutes) return std::nullopt;
    if (iso[dateLength] == ' ') iso[dateLength] = 'T';
    if (iso[withMinutes] != ':') iso.insert(withMinutes, ":00");
    DateTime time;
    if (!DateTime::FromIsoText(iso, time)) return std::nullopt;
    return time.ToUniversalTime();
}

void CatalogFilterService::SetOriginalCatalog(const std::vector<CatalogItem>& catalog) {
    _items.clear();
    _catalogItemsLookup.clear();
    _originalCatalog = std::vector<PlayFabCatalogItem>(catalog.begin(), catalog.end());
    _progress.assign(catalog.size(), Progress::Waiting);
}

void CatalogFilterService::ImportBundleViewTimes(const Json& timesById) {
    Log(*this, "Importing bundle view times.");
    for (const auto& [itemId, text] : timesById.members()) {
        if (const auto time = ParseBackendTime(text.asText())) _itemExtraData[itemId].LastViewedTime = *time;
    }
}

void CatalogFilterService::OverrideCatalog(const CatalogFilterContext& context) {
    Log(*this, "Overriding catalog.");
    for (PlayFabCatalogItem& item : _originalCatalog) item.ResetCustomDataOverrides();
    std::ranges::fill(_progress, Progress::Waiting);
    for (PlayFabCatalogItem& item : _originalCatalog) ApplyItemOverrides(item, context);

    _items.clear();
    _catalogItemsLookup.clear();
    std::string ids;
    for (const PlayFabCatalogItem& item : _originalCatalog) {
        if (item.IsHidden()) continue;
        StoreCatalogData(item);
        _items.push_back(&item);
        _catalogItemsLookup[item.ItemId] = &item;
        ids.append(ids.empty() ? "" : "\n").append(item.ItemId);
    }
    Log(*this, "Final filtered catalog items: {}", ids.empty() ? "None" : ids);
    OnCatalogFiltered();
}

void CatalogFilterService::ApplyItemOverrides(PlayFabCatalogItem& item, const CatalogFilterContext& context) {
    Progress& progress = _progress[size_t(&item - _originalCatalog.data())];
    if (progress == Progress::Done) return;
    if (progress == Progress::BeingOverridden)
        throw Error("Circular reference detected in catalog item requirements! {}", item.ItemId);
    progress = Progress::BeingOverridden;

    std::vector<const Json::Member*> overrides;
    for (const Json::Member& member : item.OriginalCustomData().members()) {
        if (member.name.starts_with("OV_") && member.value.find(overrideRequirementsKey)) overrides.push_back(&member);
    }
    std::ranges::sort(overrides, {},
                      [](auto* each) { return std::pair(each->value[overridePriorityKey].asReal(), each); });
    for (const Json::Member* each : overrides) {
        bool applies = true;
        for (const auto& alternatives : GetAndRequirements(each->value[overrideRequirementsKey], item.ItemId))
            applies &= std::ranges::any_of(alternatives, [&](auto& one) { return CheckRequirement(one, context); });
        if (!applies) continue;
        Log(*this, "Item '{}' override applied {}\n{}", item.ItemId, each->name, each->value.write());
        for (const auto& [key, value] : each->value.members()) {
            if (key != overridePriorityKey && key != overrideRequirementsKey) item.OverwriteCustomData(key, value);
        }
    }
    progress = Progress::Done;
}

bool CatalogFilterService::CheckRequirement(const OverrideRequirement& requirement,
                                            const CatalogFilterContext& context) {
    using enum RequirementTypes;
    const RequirementTypes type = requirement.Type;
    const bool needsInventory = type != None && type != AB && type != IsDev && type != Test && type != TestBool;
    if (needsInventory && !context.Inventory) throw Error("Inventory is null");

    // A bundle timer without a parameter refers to the item that contains the override.
    const bool isOwn = type != Bundle && Trimmed(requirement.Lhs).empty();
    const auto isMeant = [&](const std::string& id) {
        if (isOwn) return id == requirement.ItemID;
        return requirement.IsExact() ? id == requirement.Lhs : id.starts_with(requirement.Lhs);
    };
    const auto firstOwned = [&]() -> const PlayFabInventoryItem* {
        const auto found = std::ranges::find_if(context.Inventory->Items, isMeant, &PlayFabInventoryItem::ItemId);
        return found == context.Inventory->Items.end() ? nullptr : &*found;
    };
    const auto holdsSince = [&](::DateTime time) {
        return requirement.HoldsForNumber(time.Ticks() == 0 ? -1 : (context.Now - time).Ticks / TicksPerSecond);
    };
    const auto holdsSinceViewed = [&](auto isWanted) {
        const auto found = std::ranges::find_if(_itemExtraData, [&](auto& each) { return isWanted(each.first); });
        return holdsSince(found == _itemExtraData.end() ? ::DateTime() : found->second.LastViewedTime);
    };

    switch (type) {
        case None: break;
        case AB: {
            if (!requirement.AsksForEquality()) throw Error("Remote config requirement must use == or != operator");
            const auto found = context.RemoteValues.find(requirement.Lhs);
            const bool isEqual = requirement.Rhs == (found == context.RemoteValues.end() ? "" : found->second);
            return requirement.HoldsForOrder(isEqual, true);
        }
        case Bundle: return requirement.HoldsForBoolean(firstOwned());
        case BundleAny:
            return requirement.HoldsForBoolean(
                std::ranges::count(context.Inventory->Items, "bundle", &PlayFabInventoryItem::ItemClass) > 0);
        case BundleTimer: {
            const PlayFabInventoryItem* item = firstOwned();
            return holdsSince(item && item->CreationDate ? *item->CreationDate : ::DateTime());
        }
        case BundleHidden: return requirement.HoldsForBoolean(IsBundleHidden(requirement, context));
        case IsDev: return requirement.HoldsForBoolean(context.IsDeveloper);
        case DateTime:
            if (const auto time = ParseBackendTime(requirement.Rhs))
                return requirement.HoldsForOrder(context.Now.Ticks(), time->Ticks());
            LogError(*this, "Failed to parse custom data time");
            break;
        case Test:
            if (const auto number = ParseWholeNumber(requirement.Lhs)) return requirement.HoldsForNumber(*number);
            throw Error("Unable to parse int {}", requirement.Lhs);
        case TestBool:
            for (const bool value : {false, true}) {
                if (EqualsIgnoringCase(Trimmed(requirement.Lhs), value ? "true" : "false"))
                    return requirement.HoldsForBoolean(value);
            }
            throw Error("Unable to parse int {}", requirement.Lhs);
        case StoreFirstVisit: return holdsSinceViewed([](const std::string& id) { return id == StoreViewID; });
        case BundleVisibleTimer: return holdsSinceViewed(isMeant);
    }
    return false;
}

// Returns whether all items that match the requirement are hidden. Applies their overrides first, because an override
// can hide an item.
bool CatalogFilterService::IsBundleHidden(const OverrideRequirement& requirement, const CatalogFilterContext& context) {
    bool isHidden = true;
    for (PlayFabCatalogItem& item : _originalCatalog) {
        if (!item.Matches(Trimmed(requirement.Lhs), !requirement.IsExact())) continue;
        ApplyItemOverrides(item, context);
        isHidden &= item.IsHidden();
    }
    return isHidden;
}

void CatalogFilterService::StoreCatalogData(const PlayFabCatalogItem& item) {
    const auto store = [&](const char* key, DateTime ItemExtraData::* place, const char* what) {
        const Json& text = item.CustomData()[key];
        if (!text.isText()) return true;
        const std::optional<DateTime> time = ParseBackendTime(text.asText());
        if (time)
            _itemExtraData[item.ItemId].*place = *time;
        else
            LogError(*this, "Failed to parse {} time: {}", what, text.asText());
        return time.has_value();
    };
    if (store("expires", &ItemExtraData::ExpiryTime, "expire"))
        store("act", &ItemExtraData::AvailableTime, "activates");
}

const PlayFabCatalogItem* CatalogFilterService::GetCatalogItem(std::string_view itemId,
                                                               CatalogLookupOptions options) const {
    if (options.Trim) itemId = Trimmed(itemId);
    if (const auto found = _catalogItemsLookup.find(itemId); found != _catalogItemsLookup.end()) return found->second;
    for (const PlayFabCatalogItem* item : _items) {
        if (item->Matches(itemId, options.IncludeABVariants) && !(options.IgnoreHidden && item->IsHidden()))
            return item;
    }
    return nullptr;
}
