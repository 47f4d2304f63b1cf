#pragma once
#include <string>

// Finds an advertisement among several networks.
class IAdMediation {
public:
    virtual bool Initialized() const = 0;
    virtual void SetUserId(const std::string& playerId) = 0;

protected:
    ~IAdMediation() = default;
};
