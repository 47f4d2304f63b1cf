#pragma once
#include <string>

class Json;

// The analytics service, which records gameplay events. Start data collection only with the player's consent. Any call
// may throw.
class IAnalytics {
public:
    virtual void StartDataCollection() = 0;
    virtual void StopDataCollection() = 0;
    virtual void Flush() = 0;                // sends all queued events
    virtual void RequestDataDeletion() = 0;  // deletes the player's data, and stops data collection
    // Does nothing while data collection is stopped. Parameter values are numbers or strings.
    virtual void RecordEvent(std::string name, Json parameters) = 0;

protected:
    ~IAnalytics() = default;
};
