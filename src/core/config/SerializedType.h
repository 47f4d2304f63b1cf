#pragma once
#include "engine/data/content.h"

// A class that a content file refers to by name, as in "Processor": "SplashProcessor". TryCreateInstance creates
// objects of this class.
class SerializedType {
public:
    const ContentClass* Type = nullptr;

    explicit operator bool() const { return Type; }
    std::string ToString() const { return Type ? Type->name : "[Null]"; }

    // Creates an object, which the caller owns. Returns null if no class is set, or if the class is not a T.
    template <class T>
    T* TryCreateInstance() const {
        LivingObject* object = Type && Type->make ? Type->make() : nullptr;
        T* wanted = dynamic_cast<T*>(object);
        if (!wanted) delete object;
        return wanted;
    }
};
JSON_CONVERTER(SerializedType)
