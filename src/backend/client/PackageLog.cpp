#include "backend/client/PackageLog.h"

void LogAs(LogLevel level, const char* className, const std::string& text, SourcePlace place) {
    logLine(level, format("[Nolberg.PlayFab.{}] {}", className, text), place);
}
