#include "analytics/api/SDKLauncher.h"

Task<> SDKLauncher::InitialiseSDK(std::string sdkName, std::string sdkVersion, Task<> start) {
    SDKInitialisationAnalyticEvent event{
        .SDKName = sdkName, .SDKVersion = sdkVersion, .SequenceNum = _sdkSequenceNum++};
    publish(event);
    co_await start;
    event.Status = SDKInitialisationAnalyticEvent::StatusTypes::Completed;
    publish(event);
}
