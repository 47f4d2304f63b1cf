#pragma once
#include <string>

#include "engine/base/task.h"

// A startup step, such as the initialisation of a third-party service, has started or completed.
struct SDKInitialisationAnalyticEvent {
    enum class StatusTypes { Started, Completed };
    std::string SDKName, SDKVersion;
    StatusTypes Status = StatusTypes::Started;
    std::string Category = "2nd Party";
    int SequenceNum = 0;  // the same in the Started and Completed events of one step
};

// Reports to analytics when startup steps start and complete.
class SDKLauncher : public LivingObject {
public:
    // Reports that the step has started, awaits `start`, and reports that the step has completed. If `start` throws,
    // completion is not reported and the exception propagates to the caller.
    Task<> InitialiseSDK(std::string sdkName, std::string sdkVersion, Task<> start);

private:
    int _sdkSequenceNum = 0;
};
