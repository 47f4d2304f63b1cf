#pragma once
#include "engine/data/content.h"

// A settings asset and its class, by which ConfigService finds it. An asset that is given by its address is loaded on
// first use.
class ConfigAsset {
public:
    template <class T>
    ConfigAsset(const Asset<T>& asset) : Type(typeName<T>()), _entry(asset.entry()) {}
    ConfigAsset(const Asset<AssetObject>& asset);  // reads the class from the file
    template <class T>
        requires std::is_base_of_v<AssetObject, T>
    ConfigAsset(T& asset) : Type(typeName<T>()), _object(&asset) {}

    const char* Type;
    bool HasReference() const { return _entry || _object; }
    AssetObject* Instance() const { return _entry ? _entry->load() : _object; }  // null when it cannot be read

private:
    AssetEntry* _entry = nullptr;
    AssetObject* _object = nullptr;
};
