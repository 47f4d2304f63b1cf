#pragma once
#include "core/config/IdentifiedAsset.h"

// Finds the elements that designers author by their ids: all identified assets in content/GameData and content/wumbles.
class GlobalElementRegister : public Living {
public:
    GlobalElementRegister();

    // All assets of a class in these folders, with or without an id, in the order of their files.
    template <class T>
    static std::vector<T*> AllAssetsOfType() {
        std::vector<T*> assets;
        for (const std::string& address : AssetAddresses()) {
            if (T* asset = Asset<T>(address).get()) assets.push_back(asset);
        }
        return assets;
    }

    // Takes the place of another one with the same id, which is a mistake.
    void RegisterAsset(IdentifiedAsset& asset);

    // By class or by interface; null when there is none.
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
    std::string GetElementName(ElementId id) const;  // the number when there is none

private:
    struct Entry {
        ElementId id;
        IdentifiedAsset* asset;
    };
    IdentifiedAsset* find(ElementId id) const;
    static std::vector<std::string> AssetAddresses();

    std::vector<Entry> _entries;  // in the order of their files
};
