#pragma once
#include <typeinfo>

#include "engine/data/content.h"

// A pointer to a value, with the Type of the value. Its functions return parts of the value by name or index, or an
// empty pointer if there is no such part.
struct TypedPointer {
    const Type* type = nullptr;
    void* value = nullptr;

    static TypedPointer of(LivingObject& object);  // a pointer to the object; empty if its class is not registered
    explicit operator bool() const { return value; }

    TypedPointer held() const;                        // the value inside an optional or pointer; otherwise this value
    TypedPointer field(std::string_view name) const;  // a field of a record or of one of its bases
    TypedPointer element(size_t index) const;         // an element of a list
    TypedPointer entry(std::string_view key) const;   // the value of a key in a map; a missing key is added
    bool isAssetReference() const { return std::string_view(type->name).starts_with("Asset<"); }
    std::string referencedClass() const;  // returns the T of an Asset<T>
};

// Returns whether a class or one of its base classes has this full name.
bool isOfClass(const std::type_info& type, std::string_view name);

// Call this after changing the fields of an asset, to validate them again and update the values that are derived from
// them.
void assetChanged(AssetObject& asset);
