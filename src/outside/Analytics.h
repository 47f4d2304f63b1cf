#pragma once
#include <string>

class Json;

// Collects, with the player's consent, how the game is played. Any call may throw.
class IAnalytics {
public:
    virtual void StartDataCollection() = 0;
    virtual void StopDataCollection() = 0;
    virtual void Flush() = 0;                // sends the events that wait
    virtual void RequestDataDeletion() = 0;  // deletes all data of this player, and stops collecting
    // The parameters are numbers and texts. While data collection is stopped, nothing is recorded.
    virtual void RecordEvent(std::string name, Json parameters) = 0;

protected:
    ~IAnalytics() = default;
};
