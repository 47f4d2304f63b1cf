#pragma once
#include "engine/data/content.h"

// A class that a content file names, for objects that are made later: "Processor": "SplashProcessor".
class SerializedType {
public:
    const ContentClass* Type = nullptr;

    explicit operator bool() const { return Type; }
    std::string ToString() const { return Type ? Type->name : "[Null]"; }

    // A new object, which is the caller's; null when the class is no T or none is named.
    template <class T>
    T* TryCreateInstance() const {
        Living* object = Type && Type->make ? Type->make() : nullptr;
        T* wanted = dynamic_cast<T*>(object);
        if (!wanted) delete object;
        return wanted;
    }
};
FIELD_FORM(SerializedType)
