#pragma once
#include <string_view>

// Checks which cards multiply the income of the level's buildings.
class IBuildingCardUsage {
public:
    // Returns whether the card can boost a building that is earning income, whether or not the player owns the card.
    virtual bool HasCardActive(std::string_view cardID) const = 0;
    // Returns whether the card can boost any building in the level, even one that is not earning yet.
    virtual bool HasCardRequiredForGenerator(std::string_view cardID) const = 0;

protected:
    ~IBuildingCardUsage() = default;
};
