#pragma once
#include <string_view>

// Says which cards multiply the income of the buildings in a level.
class IBuildingCardUsage {
public:
    virtual bool HasCardActive(std::string_view cardID) const = 0;                // a building that earns uses the card
    virtual bool HasCardRequiredForGenerator(std::string_view cardID) const = 0;  // any building uses the card

protected:
    ~IBuildingCardUsage() = default;
};
