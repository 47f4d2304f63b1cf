#include "core/config/ConfigAsset.h"

ConfigAsset::ConfigAsset(const Asset<AssetObject>& asset) : Type(""), _place(asset.place()) {
    Json json;
    if (!_place || !ContentFiles::readJson(_place->address, json)) return;
    if (const ContentClass* content = ContentClass::find(json["type"].asText())) Type = content->fullName;
}
