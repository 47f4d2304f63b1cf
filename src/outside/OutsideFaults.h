#pragma once
#include <map>

#include "engine/base/task.h"

// How tests and testers make the stand-ins of partners and platforms misbehave, by the names of their operations:
//     faults.Of["CheckAndFixDependencies"] = OutsideFaults::Silent;
class OutsideFaults : public Living {
public:
    enum Kind { Fails, Throws, Silent };
    std::map<std::string, Kind, std::less<>> Of;

    // For the stand-ins: whether the operation works. Both throw an error where its fault is Throws.
    bool Works(std::string_view operation) const;
    Task<bool> Answers(std::string operation);  // in a later frame, or never
};
