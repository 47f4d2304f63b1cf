#pragma once
#include "engine/data/content.h"

// A settings asset with its class, which is its key in ConfigService. An asset given by its address is loaded on
// demand.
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
    AssetObject* Instance() const { return _entry ? _entry->load() : _object; }  // null if it cannot be loaded

private:
    AssetEntry* _entry = nullptr;
    AssetObject* _object = nullptr;
};
