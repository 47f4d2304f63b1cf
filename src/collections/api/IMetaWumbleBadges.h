#pragma once
#include <string_view>

// Provides the state of the badges on the Wumbles tab: available upgrades and new Wumbles.
class IMetaWumbleBadges {
public:
    virtual int CountUpgradableWumbles() const = 0;
    virtual bool ShouldShowNewWumbleHUDBadge(std::string_view campaign = "") const = 0;

protected:
    ~IMetaWumbleBadges() = default;
};
