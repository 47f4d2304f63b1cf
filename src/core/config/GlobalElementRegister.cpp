#include "core/config/GlobalElementRegister.h"

#include <algorithm>

#include "core/config/Tag.h"
#include "engine/base/log.h"

GlobalElementRegister::GlobalElementRegister() {
    for (IdentifiedAsset* element : AllAssetsOfType<IdentifiedAsset>()) RegisterAsset(*element);
    for (Tag* tag : ForRegisteredAssetsOfType<Tag>()) tag->CheckParent();
}

// Returns the addresses of the assets in GameData/ and wumbles/, without the prefabs and models in wumbles/. The assets
// in wumbles/ are sorted by name, not by folder, because abilities receive messages in this order.
std::vector<std::string> GlobalElementRegister::AssetAddresses() {
    std::vector<std::string> addresses = ContentFiles::addresses("GameData/");
    const size_t first = addresses.size();
    for (const std::string& address : ContentFiles::addresses("wumbles/")) {
        Json json;
        if (!address.ends_with("/Models") && ContentFiles::readJson(address, json) && json.find("type"))
            addresses.push_back(address);
    }
    std::ranges::sort(addresses.begin() + ptrdiff_t(first), addresses.end(), {}, nameIn);
    return addresses;
}

void GlobalElementRegister::RegisterAsset(IdentifiedAsset& asset) {
    for (Entry& entry : _entries) {
        if (entry.id != asset.Id) continue;
        if (entry.asset == &asset) return;
        logError(
            "[ElementRegister] Registering '{}' (ID: {}), has same ID as '{}'. New asset will be registered, but "
            "assets should have unique IDs!",
            asset.ToString(), asset.Id.ToString(), entry.asset->ToString());
        entry.asset = &asset;
        return;
    }
    _entries.push_back({asset.Id, &asset});
}

IdentifiedAsset* GlobalElementRegister::find(ElementId id) const {
    for (const Entry& entry : _entries) {
        if (entry.id == id) return entry.asset;
    }
    return nullptr;
}

std::string GlobalElementRegister::GetElementName(ElementId id) const {
    const IdentifiedAsset* element = find(id);
    return element ? element->name() : id.ToString();
}
