#pragma once
#include <optional>

#include "core/config/IdentifiedAsset.h"
#include "core/text/LocID.h"

ENUM(ItemArchetype, None, TimeSkip)
ENUM(ItemMetric, None, Minutes)

// A kind of item in the player's inventory, such as a time skip of an hour.
struct BaseItemVariant : IdentifiedAsset {
    LocID Title, Description;
    std::string Icon;
    bool CanBridgeUse = true;  // whether the player can pay gems to use more items than they own

    virtual ItemArchetype Archetype() const = 0;
    virtual int MaxUsageCount() const = 0;  // how many can be used at once
    virtual ItemMetric Metric() const = 0;
    virtual int CompareTo(const BaseItemVariant& other) const;  // negative if this item is listed before `other`
    std::string ToString() const override;                      // "TimeSkip (7)"
};

struct TimeSkipItemVariant : BaseItemVariant {
    float SkipAmountMin = 60;
    int _maxUsageCount = 1;

    ItemArchetype Archetype() const override { return ItemArchetype::TimeSkip; }
    int MaxUsageCount() const override { return _maxUsageCount; }
    ItemMetric Metric() const override { return ItemMetric::Minutes; }
    int CompareTo(const BaseItemVariant& other) const override;  // lists longer time skips first

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
