#pragma once
#include "engine/base/error.h"
#include "engine/base/ref.h"

// What was looked for, where it must be there: CanvasGroup& group = need(object().get<CanvasGroup>());
template <class T>
T& need(T* found, SourcePlace place = SourcePlace::here()) {
    if (!found) throw Error(format("There is no {}", typeName<T>()), place);
    return *found;
}
