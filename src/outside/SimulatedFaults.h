#pragma once
#include <map>

#include "engine/base/task.h"

// Simulates faults in the stand-ins for external services, for tests and debugging. Faults are set by operation name:
//     faults.Of["CheckAndFixDependencies"] = SimulatedFaults::Silent;
class SimulatedFaults : public LivingObject {
public:
    enum Kind { Fails, Throws, Silent };
    std::map<std::string, Kind, std::less<>> Of;

    // The stand-ins call these functions. Both return whether the operation succeeds, and throw an Error if its fault
    // is Throws.
    bool Works(std::string_view operation) const;
    Task<bool> Answers(std::string operation);  // waits while the operation's fault is Silent
};
