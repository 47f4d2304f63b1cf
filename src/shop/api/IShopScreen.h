#pragma once
#include "core/types/OfferTypes.h"
#include "engine/base/task.h"

// The shop's tab screen can bring one of its sections to the top.
class IShopScreen {
public:
    virtual Task<> ScrollToGroup(ShopGroups group) = 0;
    virtual Task<> ScrollToGroupOverTime(ShopGroups group, float seconds, float offset) = 0;

protected:
    ~IShopScreen() = default;
};
