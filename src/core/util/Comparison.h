#pragma once
#include "engine/base/error.h"
#include "engine/data/fields.h"

// A comparison operator that designers can choose.
ENUM(Comparison, LessThan, LessThanOrEqual, Equal, GreaterThanOrEqual, GreaterThan)

template <class T>
bool Compare(const T& left, Comparison comparator, const T& right) {
    switch (comparator) {
        case Comparison::LessThan: return left < right;
        case Comparison::LessThanOrEqual: return left <= right;
        case Comparison::Equal: return left == right;
        case Comparison::GreaterThanOrEqual: return left >= right;
        case Comparison::GreaterThan: return left > right;
    }
    throw Error("Invalid comparison value '{}'", comparator);
}
