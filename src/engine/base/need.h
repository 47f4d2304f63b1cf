#pragma once
#include "engine/base/error.h"
#include "engine/base/ref.h"

// Returns the object that `found` points to, or throws if it is null:
//     CanvasGroup& group = need(object().get<CanvasGroup>());
template <class T>
T& need(T* found, SourceLocation place = SourceLocation::here()) {
    if (!found) throw Error(format("There is no {}", typeName<T>()), place);
    return *found;
}
