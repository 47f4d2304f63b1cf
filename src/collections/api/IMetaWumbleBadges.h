#pragma once
#include <string_view>

// Says whether the Wumbles' tab needs a badge, for upgrades or for new Wumbles.
class IMetaWumbleBadges {
public:
    virtual int CountUpgradableWumbles() const = 0;
    virtual bool ShouldShowNewWumbleHUDBadge(std::string_view campaign = "") const = 0;

protected:
    ~IMetaWumbleBadges() = default;
};
