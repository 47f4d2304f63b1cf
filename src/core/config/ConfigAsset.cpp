#include "core/config/ConfigAsset.h"

ConfigAsset::ConfigAsset(const Asset<AssetObject>& asset) : Type(""), _entry(asset.entry()) {
    Json json;
    if (!_entry || !ContentFiles::readJson(_entry->address, json)) return;
    if (const ContentClass* content = ContentClass::find(json["type"].asText())) Type = content->fullName;
}
