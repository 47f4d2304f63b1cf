#pragma once

// Sells for real money.
class IBilling {
public:
    virtual bool Available() const = 0;

protected:
    ~IBilling() = default;
};
