#pragma once
#include <map>

#include "engine/base/task.h"

// Lets tests and testers make the stand-ins of partners and platforms misbehave, by the names of their operations:
//     faults.Of["CheckAndFixDependencies"] = SimulatedFaults::Silent;
class SimulatedFaults : public LivingObject {
public:
    enum Kind { Fails, Throws, Silent };
    std::map<std::string, Kind, std::less<>> Of;

    // For the stand-ins: both functions return whether the operation works, and throw an error if its fault is Throws.
    bool Works(std::string_view operation) const;
    Task<bool> Answers(std::string operation);  // answers in a later frame, or never
};
