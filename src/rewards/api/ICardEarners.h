#pragma once
#include <string_view>

// The buildings of a level, as far as cards multiply their income.
class ICardEarners {
public:
    virtual bool HasCardActive(std::string_view cardID) const = 0;                // for one that earns
    virtual bool HasCardRequiredForGenerator(std::string_view cardID) const = 0;  // for any

protected:
    ~ICardEarners() = default;
};
