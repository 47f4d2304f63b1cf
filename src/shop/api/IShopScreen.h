#pragma once
#include "core/types/OfferTypes.h"
#include "engine/base/task.h"

// The shop's screen, which other code can scroll to one of the shop's sections.
class IShopScreen {
public:
    virtual Task<> ScrollToGroup(ShopGroups group) = 0;
    virtual Task<> ScrollToGroupOverTime(ShopGroups group, float seconds, float offset) = 0;

protected:
    ~IShopScreen() = default;
};
