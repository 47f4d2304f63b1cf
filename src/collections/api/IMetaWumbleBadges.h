#pragma once
#include <string_view>

// What the Wumbles' tab calls the player for.
class IMetaWumbleBadges {
public:
    virtual int CountUpgradableWumbles() const = 0;
    virtual bool ShouldShowNewWumbleHUDBadge(std::string_view campaign = "") const = 0;

protected:
    ~IMetaWumbleBadges() = default;
};
