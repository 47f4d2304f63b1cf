#pragma once
#include "core/config/SerializedType.h"
#include "engine/base/scope.h"

// Creates an object of a class that is named in a content file. The object gets its services from the scope, which also
// owns it. Returns null if no class is set, or if the class does not derive from T.
template <class T>
T* MakeInScope(const SerializedType& type, Scope& scope) {
    const Scope::Injecting injecting(scope);
    T* object = type.TryCreateInstance<T>();
    if (object) scope.own(object);
    return object;
}
