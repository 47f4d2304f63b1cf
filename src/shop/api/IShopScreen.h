#pragma once
#include "core/types/OfferTypes.h"
#include "engine/base/task.h"

// The screen of the shop. Other rooms can let it scroll to one of its sections.
class IShopScreen {
public:
    virtual Task<> ScrollToGroup(ShopGroups group) = 0;
    virtual Task<> ScrollToGroupOverTime(ShopGroups group, float seconds, float offset) = 0;

protected:
    ~IShopScreen() = default;
};
