#pragma once

class FieldReader;
class Json;

// Checks the operators' orders by the rules of the game, which the backend does not know. So a mistake is named where
// it was written, before any player meets it.
class IOrderCheck {
public:
    virtual void Check(const Json& orders, FieldReader& mistakes) const = 0;

protected:
    ~IOrderCheck() = default;
};
