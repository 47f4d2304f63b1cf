#include "backend/client/PackageLog.h"

void LogAs(LogLevel level, const char* package, const char* className, const std::string& text,
           SourceLocation location) {
    logLine(level, format("[Nolberg.{}.{}] {}", package, className, text), location);
}
