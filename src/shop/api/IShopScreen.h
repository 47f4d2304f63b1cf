#pragma once
#include "core/types/OfferTypes.h"
#include "engine/base/task.h"

// Interface for scrolling the shop screen to one of its sections.
class IShopScreen {
public:
    virtual Task<> ScrollToGroup(ShopGroups group) = 0;
    virtual Task<> ScrollToGroupOverTime(ShopGroups group, float seconds, float offset) = 0;

protected:
    ~IShopScreen() = default;
};
