#pragma once
#include "engine/base/log.h"
#include "engine/base/ref.h"

// The log functions of the backend client. They prefix each message with the package and class that logged it:
//   Log(*this, "Initialising.");     [Nolberg.PlayFab.ServerService] Initialising.

void LogAs(LogLevel level, const char* package, const char* className, const std::string& text,
           SourceLocation location = SourceLocation::here());

// Returns the package name that the log shows for a class: its `LogPackage` constant if it has one, otherwise
// "PlayFab".
template <class Caller>
const char* LogPackageOf() {
    if constexpr (requires { Caller::LogPackage; }) return Caller::LogPackage;
    return "PlayFab";
}

template <class Caller, class... Args>
void Log(const Caller&, LocatedText text, const Args&... args) {
    LogAs(LogLevel::Info, LogPackageOf<Caller>(), typeName<Caller>(), format(text.text, args...), text.place);
}
template <class Caller, class... Args>
void LogWarning(const Caller&, LocatedText text, const Args&... args) {
    LogAs(LogLevel::Warning, LogPackageOf<Caller>(), typeName<Caller>(), format(text.text, args...), text.place);
}
template <class Caller, class... Args>
void LogError(const Caller&, LocatedText text, const Args&... args) {
    LogAs(LogLevel::Error, LogPackageOf<Caller>(), typeName<Caller>(), format(text.text, args...), text.place);
}
