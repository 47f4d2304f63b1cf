#pragma once

// A level object that reacts visibly when a worker hits it.
class IHitable {
public:
    virtual void OnHit() = 0;

protected:
    ~IHitable() = default;
};
