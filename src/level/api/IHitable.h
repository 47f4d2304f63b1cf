#pragma once

// What shows that a worker has hit it.
class IHitable {
public:
    virtual void OnHit() = 0;

protected:
    ~IHitable() = default;
};
