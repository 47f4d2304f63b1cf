#pragma once
#include <string>

#include "engine/base/task.h"

// An outside service, or a phase of the start, begins or is done.
struct SDKInitialisationAnalyticEvent {
    enum class StatusTypes { Started, Completed };
    std::string SDKName, SDKVersion;
    StatusTypes Status = StatusTypes::Started;
    std::string Category = "2nd Party";
    int SequenceNum = 0;  // the reports of a beginning and of its end have the same number
};

// Tells analytics how long the parts of the start take.
class SDKLauncher : public LivingObject {
public:
    // Reports the beginning of `start`, waits for it and reports its end. If it fails, no end is reported and the
    // caller gets the error.
    Task<> InitialiseSDK(std::string sdkName, std::string sdkVersion, Task<> start);

private:
    int _sdkSequenceNum = 0;
};
