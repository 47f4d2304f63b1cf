#pragma once

class FieldReader;
class Json;

// Validates the operators' live-ops orders with the game's own rules, so that errors are reported before they affect
// players.
class IOperatorOrderCheck {
public:
    virtual void Check(const Json& orders, FieldReader& mistakes) const = 0;

protected:
    ~IOperatorOrderCheck() = default;
};
