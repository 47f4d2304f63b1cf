#pragma once
#include "core/config/SerializedType.h"
#include "engine/base/scope.h"

// An object of a class that content names. It gets its services from the scope, which also owns it. Null when the
// class is no T.
template <class T>
T* MakeInScope(const SerializedType& type, Scope& scope) {
    const Scope::Injecting injecting(scope);
    T* object = type.TryCreateInstance<T>();
    if (object) scope.own(object);
    return object;
}
