#pragma once

// Collects, with the player's consent, how the game is played.
class IAnalytics {
public:
    virtual bool Initialized() const = 0;  // others report nothing before
    virtual void StartDataCollection() = 0;
    virtual void StopDataCollection() = 0;

protected:
    ~IAnalytics() = default;
};
