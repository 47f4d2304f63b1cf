#pragma once
#include <string>

#include "core/config/ElementId.h"

// So many copies of one thing that is collected.
template <class IdType>
struct Copies {
    IdType Id{};
    int Amount = 0;
    friend bool operator==(const Copies&, const Copies&) = default;
};
using CardCopies = Copies<std::string>;
using MetaWumbleCopies = Copies<ElementId>;
