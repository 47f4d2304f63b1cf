#pragma once

// Something in the level that shows when a worker hits it.
class IHitable {
public:
    virtual void OnHit() = 0;

protected:
    ~IHitable() = default;
};
