#include "backend/client/PackageLog.h"

void LogAs(LogLevel level, const char* className, const std::string& text) {
    logLine(level, format("[Nolberg.PlayFab.{}] {}", className, text));
}
