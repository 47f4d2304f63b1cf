#pragma once
#include "engine/data/content.h"

// A class that a content file names, for objects that are made later: "Processor": "SplashProcessor".
class SerializedType {
public:
    const ContentClass* Type = nullptr;

    explicit operator bool() const { return Type; }
    std::string ToString() const { return Type ? Type->name : "[Null]"; }

    // Makes a new object, which the caller owns. Returns null when the class is no T or no class is named.
    template <class T>
    T* TryCreateInstance() const {
        LivingObject* object = Type && Type->make ? Type->make() : nullptr;
        T* wanted = dynamic_cast<T*>(object);
        if (!wanted) delete object;
        return wanted;
    }
};
JSON_CONVERTER(SerializedType)
