#pragma once

class FieldReader;
class Json;

// Checks the orders that the game's operators give the backend, by rules that only the game knows. So a mistake is
// reported before a player meets it.
class IOperatorOrderCheck {
public:
    virtual void Check(const Json& orders, FieldReader& mistakes) const = 0;

protected:
    ~IOperatorOrderCheck() = default;
};
