#pragma once
#include <typeinfo>

#include "engine/data/content.h"

// A value and the description of its type. The functions lead to parts of the value by names and indices, and return an
// empty pointer where there is no such part.
struct TypedPointer {
    const Type* type = nullptr;
    void* value = nullptr;

    static TypedPointer of(LivingObject& object);  // the object and its fields; empty if its class is not registered
    explicit operator bool() const { return value; }

    TypedPointer held() const;                        // the value in an optional or a pointer; any other value itself
    TypedPointer field(std::string_view name) const;  // a field of a record or of one of its bases
    TypedPointer element(size_t index) const;         // an element of a list
    TypedPointer entry(std::string_view key) const;   // the value of a key in a map; a missing key is added
    bool isAssetReference() const { return std::string_view(type->name).starts_with("Asset<"); }
    std::string referencedClass() const;  // returns the T of an Asset<T>
};

// Whether a class has this full name, or derives from the class that has it.
bool isOfClass(const std::type_info& type, std::string_view name);

// Call this when the fields of an asset were changed: it checks them again, and updates the values that the asset works
// out from them.
void assetChanged(AssetObject& asset);
