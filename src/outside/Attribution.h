#pragma once
#include <string>

// Knows by which road a player found the game.
class IAttribution {
public:
    virtual bool Launched() const = 0;
    virtual void SetGlobalParameter(const std::string& name, const std::string& value) = 0;  // goes with all events
    virtual void TrackEvent(const std::string& name) = 0;

protected:
    ~IAttribution() = default;
};
