#pragma once
#include "core/config/IdentifiedAsset.h"

// Looks up assets by id. Contains all assets with an id in content/GameData and content/wumbles.
class GlobalElementRegister : public LivingObject {
public:
    GlobalElementRegister();

    // Returns all assets of class T in content/GameData and content/wumbles, including those without an id.
    template <class T>
    static std::vector<T*> AllAssetsOfType() {
        std::vector<T*> assets;
        for (const std::string& address : AssetAddresses()) {
            if (T* asset = Asset<T>(address).get()) assets.push_back(asset);
        }
        return assets;
    }

    // Adds an asset. If another asset has the same id, an error is logged, and the new asset replaces the old one.
    void RegisterAsset(IdentifiedAsset& asset);

    // Returns the asset with this id, or null if there is none or it is not a T. T can be a class or an interface.
    template <class T = IdentifiedAsset>
    T* TryGetElement(ElementId id) const {
        return dynamic_cast<T*>(find(id));
    }
    template <class T>
    std::vector<T*> ForRegisteredAssetsOfType() const {
        std::vector<T*> elements;
        for (const Entry& entry : _entries) {
            if (T* element = dynamic_cast<T*>(entry.asset)) elements.push_back(element);
        }
        return elements;
    }
    std::string GetElementName(ElementId id) const;  // the asset's name, or the id as text if there is no such asset

private:
    struct Entry {
        ElementId id;
        IdentifiedAsset* asset;
    };
    IdentifiedAsset* find(ElementId id) const;
    static std::vector<std::string> AssetAddresses();

    std::vector<Entry> _entries;  // in the order of AssetAddresses
};
