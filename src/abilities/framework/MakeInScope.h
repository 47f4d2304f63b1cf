#pragma once
#include "core/config/SerializedType.h"
#include "engine/base/scope.h"

// Makes an object of a class that content names. The object gets its services from the scope, which also owns it.
// Returns null when the class is no T.
template <class T>
T* MakeInScope(const SerializedType& type, Scope& scope) {
    const Scope::Injecting injecting(scope);
    T* object = type.TryCreateInstance<T>();
    if (object) scope.own(object);
    return object;
}
