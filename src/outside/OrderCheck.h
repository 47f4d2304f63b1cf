#pragma once

class FieldReader;
class Json;

// Knows what the game will make of the operators' orders, which the backend only passes on. So a mistake is named where
// it was written, before anybody meets it.
class IOrderCheck {
public:
    virtual void Check(const Json& orders, FieldReader& mistakes) const = 0;

protected:
    ~IOrderCheck() = default;
};
