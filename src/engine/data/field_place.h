#pragma once
#include <typeinfo>

#include "engine/data/content.h"

// A value and its description: where a walk by names and indices has come to. Each step gives an empty place where
// there is nothing.
struct FieldPlace {
    const Type* type = nullptr;
    void* value = nullptr;

    static FieldPlace of(Living& object);  // with the fields of its own class, if that is registered
    explicit operator bool() const { return value; }

    FieldPlace held() const;                        // what an optional or a pointer holds; anything else itself
    FieldPlace field(std::string_view name) const;  // of a record or one of its bases
    FieldPlace element(size_t index) const;         // of a list
    FieldPlace entry(std::string_view key) const;   // of a map; one that is missing is added
    bool isAssetReference() const { return std::string_view(type->name).starts_with("Asset<"); }
    std::string referencedClass() const;  // the T of an Asset<T>
};

// Whether a class is the one of that full name or derives from it.
bool isOfClass(const std::type_info& type, std::string_view name);

// After fields of an asset were changed: lets it check them again, and derive again what follows from them.
void assetChanged(AssetObject& asset);
